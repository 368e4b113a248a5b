import { computed, shallowRef } from 'vue'
import { useArchive } from '@/composables/useArchive'
import { forgetDraft, useDraft } from '@/kit/draft'
import { basicInfoFields, fetchBasicInfo, oweBasicInfo, owesBasicInfo } from '@/services/basicInfo'
import { askUndisturbed } from '@/services/changes'
import { replyData } from '@/services/http'
import { useUserStore } from '@/stores/user'
import { getBasicInfo, updateBasicInfo } from '@/utils/healthRecord'
import { saveOnDevice } from '@/utils/saveOnDevice'
import { asForm } from './asForm'
import { emptyForm, type BasicInfoForm, type FieldName } from './fields.content'

/** The form over the basic information. What the person has touched is theirs: nothing that comes later replaces it. */
export function useBasicInfo() {
  const user = useUserStore()
  const read = () => asForm(getBasicInfo(), user.userInfo ?? {})

  const loaded = shallowRef(emptyForm)
  const typed = useDraft<Partial<BasicInfoForm>>('form', {}, { forTheDay: true })
  const form = computed(() => ({ ...loaded.value, ...typed.value }))
  const type = (field: FieldName, text: string) => (typed.value = { ...typed.value, [field]: text })

  async function loadBasicInfo() {
    loaded.value = read()
    const row = replyData(await askUndisturbed(fetchBasicInfo))
    if (!row || owesBasicInfo()) return
    updateBasicInfo(basicInfoFields(row))
    loaded.value = read()
  }
  useArchive(() => void loadBasicInfo())

  async function keep(values: BasicInfoForm): Promise<boolean> {
    const { name, gender, height, weight, phone } = values
    const isKept = await saveOnDevice(() => {
      updateBasicInfo({ ...values, savedAt: Date.now() })
      user.setUserInfo({ name, nickName: name, gender, height, weight, phone })
      oweBasicInfo()
    })
    if (isKept) forgetDraft(typed)
    return isKept
  }

  return { form, type, keep }
}
