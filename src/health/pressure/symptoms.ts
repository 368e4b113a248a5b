/** The symptoms that can make a raised blood pressure urgent, as the tags and remarks name them. */
export const symptoms = { headache: /头晕|头疼|头痛/, chest: /胸闷|气短/, nausea: /恶心|呕吐/ }

/** Only typed into the remark. They have no advice of their own, but must not pass as a harmless "疼痛" either. */
const otherWarningSigns = /胸痛|胸口|心口|视物模糊/

export const mentionsSymptom = (text: string) =>
  [...Object.values(symptoms), otherWarningSigns].some(words => words.test(text))
