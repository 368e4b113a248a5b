import { createPinia } from 'pinia'
import { createApp, type Component } from 'vue'
import App from './App.vue'
import { whenIdle } from './kit/idle'
import { openFirstPage, prefetchPages } from './kit/navigator'
import { keepAppFiles } from './kit/offline'
import { questionCode, toast } from './kit/overlay'
import { setUpRuntime, type Route } from './kit/runtime'
import { openStorage } from './kit/storage'
import { dropStrayTaps } from './kit/strayTaps'
import type { PageFile } from './pageFiles'
import Splash from './pages/splash/splash.vue'
import { routes, tabs } from './routes'
import './styles/tokens.css'
import './styles/patterns.css'

/** The pages that follow the splash page. The table of all others grows with every page, so it is loaded later. */
const firstFiles = new Map<string, PageFile>([
  ['pages/index/index', () => import('./pages/index/index.vue')],
  ['pages/login/login', () => import('./pages/login/login.vue')],
])

async function load(path: string): Promise<Component> {
  if (path === routes[0]?.path) return Splash
  if (import.meta.env.DEV && path === 'dev') return (await import('./dev/dev.vue')).default
  const file = firstFiles.get(path) ?? (await import('./pageFiles')).fileOf(path)
  return (await file()).default
}

/** Shows the shared components and opens any page; only in development. */
const devRoutes: Route[] = import.meta.env.DEV ? [{ path: 'dev', title: '开发者' }] : []

const likelyNext = [
  ...tabs.map(({ path }) => `/${path}` as const),
  '/pages/login/login',
  '/pages/health-checkin/health-checkin',
] as const

/** Opens the device's storage, then the app in the given element. Returns a function that stops it. */
export async function startApp(root: string | Element): Promise<() => void> {
  await openStorage({ encrypted: ['_sec_token', '_sec_refreshToken'] })
  setUpRuntime({
    name: '沐禾健康',
    routes: [...routes, ...devRoutes],
    tabs,
    load,
    onLoadFailed: () => toast('网络异常，请稍后再试'),
  })
  const app = createApp(App).use(createPinia())
  app.mount(root)
  const stopWatchingTaps = dropStrayTaps()
  const stopNavigation = await openFirstPage()
  whenIdle(async () => {
    await questionCode().catch(() => undefined)
    await prefetchPages(likelyNext)
    keepAppFiles()
  })
  return () => {
    stopNavigation()
    stopWatchingTaps()
    app.unmount()
  }
}
