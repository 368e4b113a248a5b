// The limits of the medical record, for the app and the local back end.

/** The text recognised in several pages must fit into one field. */
export const maxRecordTextLength = 20_000

export const maxAttachmentBytes = 10 * 1024 * 1024
