import vue from '@vitejs/plugin-vue'
import { fileURLToPath } from 'node:url'
import { defineConfig, loadEnv, runnerImport } from 'vite'

const alias = { '@': fileURLToPath(new URL('src', import.meta.url)) }

// The back end and our own plugins are loaded as the app's code is, so that their imports are written the same way.
const own = await runnerImport<typeof import('./scripts/vite/plugins')>('./scripts/vite/plugins.ts', {
  resolve: { alias },
})

export default defineConfig(({ mode }) => {
  Object.assign(process.env, { ...loadEnv(mode, '.', ''), ...process.env })
  const port = Number(process.env.PORT) || 5173
  return {
    plugins: [
      vue(),
      ...own.module.plugins(),
      {
        name: 'restart-when-edited',
        configResolved: config => void config.configFileDependencies.push(...own.dependencies),
      },
    ],
    resolve: { alias },
    // Neither the app nor its widgets use components made of options; without them the first page is smaller.
    define: { __VUE_OPTIONS_API__: 'false' },
    // Found only when first used, they would reload the page and lose what was typed.
    optimizeDeps: { include: ['vant/es/date-picker', 'vant/es/image-preview', 'vant/es/pull-refresh'] },
    server: { port, strictPort: true },
    preview: { port, strictPort: true },
  }
})
