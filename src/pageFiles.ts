import type { Component } from 'vue'

export type PageFile = () => Promise<{ default: Component }>

/** Pages are the kebab-case files; their parts are in PascalCase. `start.ts` loads the first three pages itself. */
const files = import.meta.glob<{ default: Component }>([
  './pages/**/[a-z]*.vue',
  '!./pages/{splash/splash,index/index,login/login}.vue',
])
const placeholder: PageFile = () => import('./components/PagePlaceholder.vue')

export const fileOf = (path: string): PageFile => files[`./${path}.vue`] ?? placeholder
