import { execFileSync } from 'node:child_process'
import type { AddressInfo } from 'node:net'
import { preview } from 'vite'

/** Settings under which tests and pictures run: nothing is kept, nobody's own settings count. */
const settings = {
  DATA_FILE: 'memory',
  SMS_CODE: '123456',
  VITE_SERVER_ORIGIN: '',
  NODE_ENV: 'production',
  TZ: 'Asia/Shanghai',
}

/** Builds the app and serves it with a fresh back end on a free port of this machine. */
export async function serveBuild() {
  Object.assign(process.env, { ...settings, NODE_ENV: process.env.NODE_ENV })
  // A process of its own: the builder takes its mode from the environment, which belongs to the tests here.
  execFileSync(process.execPath, ['node_modules/vite/bin/vite.js', 'build', '--logLevel', 'warn'], {
    stdio: 'inherit',
    env: { ...process.env, ...settings },
  })
  const server = await preview({
    preview: { port: 0, strictPort: false, host: '127.0.0.1', open: false },
    logLevel: 'warn',
  })
  const { port } = server.httpServer.address() as AddressInfo
  return { address: `http://127.0.0.1:${port}`, close: () => server.close() }
}
