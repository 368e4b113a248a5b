/** The symptoms that can make a raised blood pressure urgent, as the tags and remarks name them. */
export const symptoms = { headache: /头晕|头疼|头痛/, chest: /胸闷|气短/, nausea: /恶心|呕吐/ }

export const mentionsSymptom = (text: string) => Object.values(symptoms).some(words => words.test(text))
