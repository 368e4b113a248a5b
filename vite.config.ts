import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig, loadEnv, runnerImport } from 'vite'

const alias = { '@': fileURLToPath(new URL('src', import.meta.url)) }

// Loaded through Vite, so that the back end and our plugins can use `@/` and imports without a file extension.
const ourPlugins = await runnerImport<typeof import('./scripts/vite/plugins')>('./scripts/vite/plugins.ts', {
  resolve: { alias },
})

export default defineConfig(({ mode }) => {
  Object.assign(process.env, { ...loadEnv(mode, '.', ''), ...process.env })
  const port = Number(process.env.PORT) || 5173
  return {
    plugins: [
      vue(),
      ...ourPlugins.module.plugins(),
      {
        name: 'restart-when-edited',
        configResolved: config => void config.configFileDependencies.push(...ourPlugins.dependencies),
      },
    ],
    resolve: { alias },
    // Neither the app nor Vant uses the Options API, and the start is smaller without it.
    define: { __VUE_OPTIONS_API__: 'false' },
    // Otherwise the development server reloads the page when these are first used, and typed text is lost.
    optimizeDeps: {
      include: [
        'vant/es/date-picker',
        'vant/es/image-preview',
        'vant/es/pull-refresh',
        '@capacitor/core',
        '@capacitor-community/bluetooth-le',
      ],
    },
    server: { port, strictPort: true },
    preview: { port, strictPort: true },
  }
})
