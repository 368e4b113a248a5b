/** The digits of a text, also those typed full-width. */
export const digitsOf = (text: string) => text.normalize('NFKC').replace(/\D/g, '')
