/** What the device or the network refused. `errMsg` is the text that callers search for words such as "cancel". */
export class DeviceError extends Error {
  constructor(readonly errMsg: string) {
    super(errMsg)
    this.name = 'DeviceError'
  }
}
