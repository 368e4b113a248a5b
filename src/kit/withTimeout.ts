import { DeviceError } from './error'

/** Rejects when the work takes longer than `limit` milliseconds. */
export function withTimeout<Result>(work: Promise<Result>, limit: number): Promise<Result> {
  return new Promise((resolve, reject) => {
    setTimeout(reject, limit, new DeviceError('timeout'))
    work.then(resolve, reject)
  })
}
