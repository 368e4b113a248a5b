/** A failure of the device or the network. Callers search `errMsg` for words such as "cancel". */
export class DeviceError extends Error {
  constructor(readonly errMsg: string) {
    super(errMsg)
    this.name = 'DeviceError'
  }
}
