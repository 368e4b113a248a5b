import { computed, ref } from 'vue'
import { useLoad } from '@/composables/useLoad'
import { forgetDraft, useDraft } from '@/kit/draft'
import { onUnload } from '@/kit/page'
import { medicalRecords } from '@/services/medicalRecords'
import { saveOnDevice } from '@/utils/saveOnDevice'
import { findCopy, keepCopy, removeRecord, sendCopy, showCopy, showRow } from './copies'
import { newForm } from './form'
import type { RecordForm, RecordKind } from './kind'

/** The form of one record; `openedId` is empty for a new one. A late reply never replaces what was typed. */
export function useRecordForm(kind: RecordKind, openedId: string) {
  let id = openedId
  const copy = id ? findCopy(kind, id) : undefined
  const first = id ? copy && showCopy(kind, copy).form : newForm(kind)

  const { state, data: loaded, load: loadRecord } = useLoad<RecordForm | 'gone' | undefined>(fetchForm, first)
  const typed = useDraft<RecordForm>(`record ${id}`, {}, { forTheDay: true })
  // The draft is for an app that gets killed. Leaving the page without saving discards it.
  onUnload(() => forgetDraft(typed))

  const wasUnsent = ref(Boolean(copy?.unsent))
  const known = computed(() => (loaded.value === 'gone' ? undefined : loaded.value))
  const form = computed(() => ({ ...known.value, ...typed.value }))
  const isTyped = computed(() => Object.keys(typed.value).length > 0)
  const type = (field: string, text: string) => (typed.value = { ...typed.value, [field]: text })

  async function fetchForm() {
    const serverId = copy ? copy.serverId : id
    if (!serverId || copy?.unsent) return first
    const row = await medicalRecords(kind.serverKind).get(serverId)
    return typeof row === 'object' ? showRow(kind, row, copy).form : (first ?? row)
  }

  let loading = loadRecord()

  /** The device gets the record first, so that it survives an app that is killed during the request. */
  async function save(): Promise<'sent' | 'kept' | undefined> {
    const saved = form.value
    const typedBefore = typed.value
    let copyId = ''
    if (!(await saveOnDevice(() => (copyId = keepCopy(kind, id, saved))))) return
    id = copyId
    loaded.value = saved
    if (typed.value === typedBefore) typed.value = {}
    if (!(await sendCopy(kind, id, saved))) return 'kept'
    wasUnsent.value = false
    return 'sent'
  }

  return {
    state,
    form,
    isTyped,
    /** Whether the form shows the whole record. Saving it otherwise would erase what is missing. */
    isKnown: computed(() => Boolean(known.value)),
    wasUnsent,
    type,
    reload: () => (loading = loadRecord()),
    whenLoaded: () => loading,
    save,
    remove: () => removeRecord(kind, id),
  }
}
