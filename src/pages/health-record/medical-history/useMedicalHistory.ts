import { computed, shallowRef } from 'vue'
import { useLoad } from '@/composables/useLoad'
import { hasEntries } from '@/health/history/history'
import type { MedicalHistory } from '@/health/history/types'
import type { HealthRecord } from '@/health/record'
import { forgetDraft, useDraft } from '@/kit/draft'
import { onLoad, onUnload } from '@/kit/page'
import { fetchMedicalHistory, sendMedicalHistory } from '@/services/medicalHistory'
import { _getMemberSuffix } from '@/utils/healthRecord/context'
import { _getRecordKey, getHealthRecord, saveHealthRecord } from '@/utils/healthRecord/record'
import { Refusal } from '@/utils/refusal'
import { saveOnDevice } from '@/utils/saveOnDevice'
import { fillUntouched, formOf, recordOf, withDefaults } from './form'

/** The server has only the signed-in person's history. Another member's stays on the device. */
const isOwnRecord = () => !_getMemberSuffix()

const needsServerCopy = ({ medicalHistory, isHistoryPartial }: HealthRecord) =>
  isOwnRecord() && (!medicalHistory || isHistoryPartial)

function storeServerCopy(loaded: MedicalHistory): void {
  const record = getHealthRecord()
  const partial = record.medicalHistory
  if (!needsServerCopy(record) || !(partial || hasEntries(loaded))) return
  const medicalHistory = partial ? recordOf(fillUntouched(formOf(partial), loaded)) : loaded
  saveHealthRecord({ ...record, medicalHistory, isHistoryPartial: false })
}

const storedForm = () => formOf(getHealthRecord().medicalHistory)

/**
 * The form shows the device's history, and the server's only when the device has none. Until that has arrived, no
 * question is answered for the person and nothing is sent, because a save replaces the server's whole history.
 */
export function useMedicalHistory() {
  const recordKey = _getRecordKey()
  const stored = shallowRef(storedForm())
  const typed = useDraft<MedicalHistory | null>(`form${_getMemberSuffix()}`, null, { forTheDay: true })
  // Unsaved answers must not pass for saved ones at the next visit.
  onUnload(() => forgetDraft(typed))

  const { state, data: isKnown, load } = useLoad(loadFromServer, !needsServerCopy(getHealthRecord()))
  const form = computed(() => typed.value ?? (isKnown.value ? withDefaults(stored.value) : stored.value))
  const change = (part: Partial<MedicalHistory>) => (typed.value = { ...form.value, ...part })

  let loading: Promise<void> | undefined
  const loadMedicalHistory = () => (loading = load())
  onLoad(loadMedicalHistory)

  async function loadFromServer() {
    if (isKnown.value) return true
    const loaded = await fetchMedicalHistory()
    if (!loaded || _getRecordKey() !== recordKey) return undefined
    storeServerCopy(loaded)
    stored.value = storedForm()
    typed.value &&= fillUntouched(typed.value, loaded)
    return true
  }

  /** Stores the form on the device, once the load has ended. */
  async function keep(): Promise<boolean> {
    await (state.value === 'failed' ? loadMedicalHistory() : loading)
    if (_getRecordKey() !== recordKey) return false
    const saved = form.value
    const record = { ...getHealthRecord(), medicalHistory: recordOf(saved), isHistoryPartial: !isKnown.value }
    const isStored = await saveOnDevice(() => {
      if (!saveHealthRecord(record)) throw new Refusal('保存失败')
    })
    if (!isStored) return false
    stored.value = saved
    if (typed.value === saved) typed.value = null
    return true
  }

  /** Sends what `keep` has stored. Returns whether the server has it. */
  const send = async () => isKnown.value && isOwnRecord() && sendMedicalHistory(recordOf(stored.value))

  const isTyped = () => typed.value !== null

  return { state, isKnown, form, change, loadMedicalHistory, keep, send, isTyped }
}
