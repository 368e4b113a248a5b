import { getRequestListener } from '@hono/node-server'
import type { Plugin, PreviewServer, ViteDevServer } from 'vite'
import { createBackEnd } from './app'
import { addSamplePeople, howToSignIn } from './people'

/** Serves the back end beside the app, while it is developed and when it is built. */
export const backEnd = (): Plugin => ({
  name: 'back-end',
  // By itself the development server hands out every file of the project, people's data among them.
  config: () => ({ server: { fs: { allow: ['index.html', 'src', 'public', 'node_modules'] } } }),
  configureServer: serveBackEnd,
  configurePreviewServer: serveBackEnd,
})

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
