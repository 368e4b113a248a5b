import { readonly, shallowReactive, shallowRef } from 'vue'
import { DeviceError } from './error'
import { topPage } from './runtime'

export interface DialogOptions {
  title?: string
  /** Lines above the text that must not be missed. */
  urgent?: string[]
  text?: string
  confirm?: string
  /** `false` hides the cancel button. */
  cancel?: string | false
  confirmColor?: string
  /** With `false`, only a button closes the dialog, not the back key. */
  dismissable?: boolean
  input?: { placeholder?: string; value?: string; maxlength?: number; inputmode?: 'text' | 'numeric' | 'decimal' }
}

export interface DialogAnswer {
  answer: 'confirm' | 'cancel' | 'dismissed'
  text: string
}

export type Notice =
  { kind: 'toast'; text: string; icon?: 'success' } | { kind: 'loading'; text: string; passTaps: boolean }

/** A picture's address, or a function that gets it when the picture is about to be shown. */
export type PictureSource = string | (() => Promise<string>)

interface PendingAnswer<Answer> {
  id: number
  /** The key of the page that was on top. The question is closed when that page unloads. */
  page: number | undefined
  resolve: (answer: Answer) => void
  reject: (error: DeviceError) => void
}

export type Question =
  | ({ kind: 'dialog'; options: DialogOptions } & PendingAnswer<DialogAnswer>)
  | ({ kind: 'sheet'; items: readonly string[]; title: string } & PendingAnswer<number | undefined>)
  | ({ kind: 'pictures'; pictures: readonly PictureSource[]; start: number } & PendingAnswer<void>)

const shown = shallowRef<Notice>()
let toastTimer: ReturnType<typeof setTimeout> | undefined

/** The current toast or loading indicator. Only one is shown, and the latest replaces the other. */
export const notice = readonly(shown)

function show(next: Notice | undefined) {
  clearTimeout(toastTimer)
  shown.value = next
}

/** 1.5 s for a short text, up to 6 s for a long one. */
const readingTime = (text: string) => Math.min(Math.max(1500, text.length * 120), 6000)

export function toast(
  text: string,
  { icon, duration = readingTime(text) }: { icon?: 'success'; duration?: number } = {},
) {
  show({ kind: 'toast', text, icon })
  toastTimer = setTimeout(show, duration, undefined)
}

export function hideToast() {
  if (shown.value?.kind === 'toast') show(undefined)
}

export function showLoading(text = '', { passTaps = false }: { passTaps?: boolean } = {}) {
  show({ kind: 'loading', text, passTaps })
}

export function hideLoading() {
  if (shown.value?.kind === 'loading') show(undefined)
}

/** Loads the components that render questions. Prefetch it, so that dialogs also work offline. */
export const questionCode = () => import('./QuestionLayer.vue')

/** The queue of dialogs, action sheets and picture previews. The first one is on the screen. */
export const questions = shallowReactive<Question[]>([])

let lastId = 0

function ask<Answer>(add: (pending: PendingAnswer<Answer>) => void): Promise<Answer> {
  return new Promise((resolve, reject) => add({ id: ++lastId, page: topPage()?.key, resolve, reject }))
}

export function dialog(options: DialogOptions): Promise<DialogAnswer> {
  return ask(pending => questions.push({ kind: 'dialog', options, ...pending }))
}

/** Shows a dialog and returns whether the user confirmed. */
export const confirmed = async (options: DialogOptions) => (await dialog(options)).answer === 'confirm'

/** Returns the index of the chosen item, or undefined when cancelled. */
export function actionSheet(items: string[], { title = '' }: { title?: string } = {}): Promise<number | undefined> {
  return ask(pending => questions.push({ kind: 'sheet', items, title, ...pending }))
}

/** Shows pictures full screen until the user closes them. */
export function previewImages(pictures: readonly PictureSource[], start = 0): Promise<void> {
  return ask(pending => questions.push({ kind: 'pictures', pictures, start, ...pending }))
}

/** Closes the questions of an unloaded page. Their promises stay pending, so the page's code doesn't continue. */
export function closeDialogsOf(pageKey: number) {
  const others = questions.filter(({ page }) => page !== pageKey)
  questions.splice(0, questions.length, ...others)
}

/** Rejects all queued questions. Used when their components can't be loaded. */
export function refuseQuestions() {
  for (const { reject } of questions.splice(0)) reject(new DeviceError('dialog:fail code not available'))
}
