import { getRequestListener } from '@hono/node-server'
import { normalizePath, type Plugin, type PreviewServer, type ViteDevServer } from 'vite'
import { createBackEnd } from './app'
import { addSamplePeople, howToSignIn } from './people'

/** Serves the back end together with the app, in the development server and in the preview of a build. */
export const backEnd = (): Plugin => ({
  name: 'back-end',
  // By default the development server serves every file of the project, including the data file.
  config: () => ({ server: { fs: { allow: ['index.html', 'src', 'public', 'node_modules'] } } }),
  configureServer(server) {
    serveBackEnd(server)
    restartOnNewSubject(server)
  },
  configurePreviewServer: serveBackEnd,
})

/** Vite restarts by itself only for the files that it has already loaded. */
function restartOnNewSubject(server: ViteDevServer): void {
  const restartIfNew = (path: string) => {
    const file = normalizePath(path)
    const isSubject = /\/server\/subjects\/\w+(\/index)?\.ts$/.test(file)
    if (isSubject && !server.config.configFileDependencies.includes(file)) void server.restart()
  }
  server.watcher.on('add', restartIfNew).on('change', restartIfNew)
}

function serveBackEnd(server: ViteDevServer | PreviewServer): void {
  const { DATA_FILE, SMS_CODE } = process.env
  const print = (line: string) => server.config.logger.info(line)
  const { app, store } = createBackEnd({ dataFile: DATA_FILE || '.data/back-end.json', smsCode: SMS_CODE, print })
  if (store.isNew) addSamplePeople(store)
  print(howToSignIn)

  const listener = getRequestListener(app.fetch, { overrideGlobalObjects: false })
  server.middlewares.use((request, response, next) => {
    if (/^\/(api|images)\//.test(request.url ?? '')) void listener(request, response)
    else next()
  })
}
