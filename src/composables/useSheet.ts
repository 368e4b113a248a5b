import { shallowRef, type Component } from 'vue'
import { toast } from '@/kit/overlay'
import type { Fields } from '@/lib/json'

interface OpenSheet {
  component: Component
  props?: Fields
}

/** A sheet over the page. Its code is loaded when it is first opened. */
export function useSheet() {
  const sheet = shallowRef<OpenSheet>()

  async function openSheet(fetch: () => Promise<{ default: Component }>, props?: Fields) {
    try {
      sheet.value = { component: (await fetch()).default, props }
    } catch {
      toast('网络异常，请稍后再试')
    }
  }
  const closeSheet = () => (sheet.value = undefined)

  return { sheet, openSheet, closeSheet }
}
