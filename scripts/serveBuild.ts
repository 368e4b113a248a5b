import { execFileSync } from 'node:child_process'
import type { AddressInfo, Socket } from 'node:net'
import { preview } from 'vite'

/** Tests and screenshots save no data and ignore the developer's own settings. */
const settings = {
  DATA_FILE: 'memory',
  SMS_CODE: '123456',
  VITE_SERVER_ORIGIN: '',
  VITE_SIMULATE: 'on',
  NODE_ENV: 'production',
  TZ: 'Asia/Shanghai',
}

/** Builds in a separate process, because Vite reads its mode from `NODE_ENV`, which is "test" in this one. */
export function build(root: string) {
  execFileSync(process.execPath, ['node_modules/vite/bin/vite.js', 'build', '--logLevel', 'warn'], {
    cwd: root,
    stdio: 'inherit',
    env: { ...process.env, ...settings },
  })
}

export function serveBuild(root = '.') {
  build(root)
  return serve(root)
}

/** Serves the built app with a fresh back end on a free port of this machine. */
export async function serve(root = '.', ownSettings: Partial<typeof settings> = {}) {
  Object.assign(process.env, { ...settings, ...ownSettings, NODE_ENV: process.env.NODE_ENV })
  const server = await preview({
    root,
    preview: { port: 0, strictPort: false, host: '127.0.0.1', open: false },
    logLevel: 'warn',
  })
  const sockets: Socket[] = []
  server.httpServer.on('connection', (socket: Socket) => sockets.push(socket))
  const { port } = server.httpServer.address() as AddressInfo
  return {
    address: `http://127.0.0.1:${port}`,
    bytesSent: () => sockets.reduce((sum, socket) => sum + socket.bytesWritten, 0),
    close: () => server.close(),
  }
}
