/*
 * Keeps the form in two layers, the values loaded from the device record and the draft of what was
 * typed, and shows the draft over the loaded values. Replies from the server go into the record
 * and the loaded layer, never into the draft. Saving moves the draft into the record and marks the
 * touched fields for upload.
 */
import { computed, shallowRef } from 'vue'
import { useArchive } from '@/composables/useArchive'
import { useDraft } from '@/kit/draft'
import { onShow } from '@/kit/page'
import { removeItem } from '@/kit/storage'
import { basicInfoFields, fetchBasicInfo } from '@/services/basicInfo'
import { fetchUnlessPending, markBasicInfoPending } from '@/services/pendingBasicInfo'
import { useUserStore } from '@/stores/user'
import { getBasicInfo, updateBasicInfo } from '@/utils/healthRecord'
import { saveOnDevice } from '@/utils/saveOnDevice'
import { asForm } from './asForm'
import { emptyForm, type BasicInfoForm, type FieldName } from './fields.content'

/** The basic-information form. Data that arrives later never replaces a field that the person has edited. */
export function useBasicInfo() {
  const user = useUserStore()
  const loaded = shallowRef(emptyForm)
  // Holds the edited fields alone, so its keys double as the list of what was touched.
  const typed = useDraft<Partial<BasicInfoForm>>('form', {}, { forTheDay: true })
  const form = computed(() => ({ ...loaded.value, ...typed.value }))
  const type = (field: FieldName, text: string) => (typed.value = { ...typed.value, [field]: text })

  const loadBasicInfo = () => (loaded.value = asForm(getBasicInfo(), user.userInfo ?? {}))
  useArchive(loadBasicInfo)
  onShow(async () => {
    // Without a row the record and the shown values stay as they are.
    const row = await fetchUnlessPending(fetchBasicInfo)
    if (!row) return
    updateBasicInfo(basicInfoFields(row))
    loadBasicInfo()
  })

  // Resolves to false when the device could not save; the draft is then still there for another
  // try.
  async function keep(values: BasicInfoForm): Promise<boolean> {
    const { name, gender, height, weight, phone } = values
    const touched = Object.keys(typed.value) as FieldName[]
    // The time is set just for a typed height or weight, so saving another answer does not make an
    // old weight look new.
    const hasTypedBody = touched.includes('height') || touched.includes('weight')
    const isSaved = await saveOnDevice(() => {
      updateBasicInfo({ ...values, ...(hasTypedBody && { typedAt: Date.now() }) })
      user.setUserInfo({ name, nickName: name, gender, height, weight, phone })
      markBasicInfoPending(touched)
      // The cached diet plan was based on the old values.
      removeItem(`family_diet_plan_cache_${user.openid || 'guest'}`)
    })
    if (!isSaved) return false
    loadBasicInfo()
    // Emptied after the reload, so the form does not fall back to the old values in between.
    typed.value = {}
    return true
  }

  /** Whether something was typed that isn't saved yet. */
  const isTyped = () => Object.keys(typed.value).length > 0

  return { form, type, keep, isTyped }
}
