/*
 * Shows the user agreement and the privacy policy as dialogs. Each text is an array with one
 * string per paragraph, and both go through one helper, so they look and close alike.
 */
import { dialog } from '@/kit/overlay'
import { customerServicePhone } from '@/settings'

const userAgreement = [
  '欢迎使用沐禾健康⁺小程序。',
  '1. 服务内容：本应用为您提供健康打卡、健康数据记录和健康建议。',
  '2. 免责声明：所有建议仅供参考，不构成医疗诊断或治疗方案。如有不适，请及时就医。',
  '3. 用户责任：请如实填写健康信息，健康建议会以您填写的内容为依据。',
  '4. 隐私保护：我们保护您的隐私，未经您授权，不会向第三方提供您的信息。',
  '5. 服务终止：您可以随时停止使用；已产生的数据按《隐私政策》处理。',
]

const privacyPolicy = [
  '沐禾健康⁺尊重并保护用户的隐私。',
  '1. 信息收集：我们只收集您主动提供或授权的信息，包括手机号、头像和昵称、性别、生日、身高体重、位置、相册，以及您记录的健康数据。',
  '2. 信息使用：这些信息仅用于建立您的健康档案和为您提供健康服务。',
  '3. 信息存储：信息加密传输，保存在安全的服务器上。',
  '4. 信息分享：未经您明确同意，我们不会与第三方分享您的信息。',
  '5. 数据删除：您可以随时联系客服删除您的数据。',
  `如有疑问，请联系客服：${customerServicePhone}。`,
]

/**
 * The blank line between paragraphs comes from the join, so the strings need no line breaks. There
 * is nothing to decide, hence the single button.
 */
const read = (title: string, paragraphs: string[]) =>
  dialog({ title, text: paragraphs.join('\n\n'), confirm: '我知道了', cancel: false })

export const showUserAgreement = () => read('用户协议', userAgreement)
export const showPrivacyPolicy = () => read('隐私政策', privacyPolicy)
