import { readonly, shallowReactive, shallowRef } from 'vue'
import { DeviceError } from './error'
import { topPage } from './runtime'

export interface DialogOptions {
  title?: string
  text?: string
  confirm?: string
  /** `false` leaves one button. */
  cancel?: string | false
  confirmColor?: string
  /** `false` where both answers go on: then only a button ends the question. */
  dismissable?: boolean
  input?: { placeholder?: string; value?: string; maxlength?: number; inputmode?: 'text' | 'numeric' | 'decimal' }
}

export interface DialogAnswer {
  answer: 'confirm' | 'cancel' | 'dismissed'
  text: string
}

export type Notice =
  { kind: 'toast'; text: string; icon?: 'success' } | { kind: 'loading'; text: string; passTaps: boolean }

interface Asked<Answer> {
  id: number
  /** The page that was on top: its questions end with it. */
  page: number | undefined
  settle: (answer: Answer) => void
  refuse: (error: DeviceError) => void
}

export type Question =
  | ({ kind: 'dialog'; options: DialogOptions } & Asked<DialogAnswer>)
  | ({ kind: 'sheet'; items: readonly string[]; title: string } & Asked<number | undefined>)
  | ({ kind: 'pictures'; addresses: readonly string[]; start: number } & Asked<void>)

const shown = shallowRef<Notice>()
let ending: ReturnType<typeof setTimeout> | undefined

/** Toast or loading indicator: they share one place, and the latest wins. */
export const notice = readonly(shown)

function show(next: Notice | undefined) {
  clearTimeout(ending)
  shown.value = next
}

/** A short text stays 1.5 s, a long one as long as it takes to read. */
const readingTime = (text: string) => Math.min(Math.max(1500, text.length * 120), 6000)

export function toast(
  text: string,
  { icon, duration = readingTime(text) }: { icon?: 'success'; duration?: number } = {},
) {
  show({ kind: 'toast', text, icon })
  ending = setTimeout(show, duration, undefined)
}

export function showLoading(text = '', { passTaps = false }: { passTaps?: boolean } = {}) {
  show({ kind: 'loading', text, passTaps })
}

export function hideLoading() {
  if (shown.value?.kind === 'loading') show(undefined)
}

/** What draws them. Fetched ahead, it lets a question be asked without a network. */
export const questionCode = () => import('./QuestionLayer.vue')

/** Dialogs and action sheets in the order they were asked; the first one is on the screen. */
export const questions = shallowReactive<Question[]>([])

let lastId = 0

function ask<Answer>(add: (asked: Asked<Answer>) => void): Promise<Answer> {
  return new Promise((settle, refuse) => add({ id: ++lastId, page: topPage()?.key, settle, refuse }))
}

export function dialog(options: DialogOptions): Promise<DialogAnswer> {
  return ask(asked => questions.push({ kind: 'dialog', options, ...asked }))
}

/** For a yes or no: whether the person confirmed. */
export const confirmed = async (options: DialogOptions) => (await dialog(options)).answer === 'confirm'

/** Gives the index of the chosen item, or nothing. */
export function actionSheet(items: string[], { title = '' }: { title?: string } = {}): Promise<number | undefined> {
  return ask(asked => questions.push({ kind: 'sheet', items, title, ...asked }))
}

/** Shows pictures over the whole screen until the person closes them. */
export function previewImages(addresses: readonly string[], start = 0): Promise<void> {
  return ask(asked => questions.push({ kind: 'pictures', addresses, start, ...asked }))
}

/** Closes the questions of a page that has ended. Nobody is left to answer to, so their promises stay open. */
export function closeDialogsOf(pageKey: number) {
  const others = questions.filter(({ page }) => page !== pageKey)
  questions.splice(0, questions.length, ...others)
}

/** When the code that draws questions can't be fetched, those who asked learn it. */
export function refuseQuestions() {
  for (const { refuse } of questions.splice(0)) refuse(new DeviceError('dialog:fail code not available'))
}
