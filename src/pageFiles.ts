import type { Component } from 'vue'

export type PageFile = () => Promise<{ default: Component }>

/** Pages are the kebab-case files; their parts, in PascalCase, come with them. */
const files = import.meta.glob<{ default: Component }>(['./pages/**/[a-z]*.vue', '!./pages/splash/**'])
const standIn: PageFile = () => import('./components/PageStandIn.vue')

export const fileOf = (path: string): PageFile => files[`./${path}.vue`] ?? standIn
