import type { FieldDescription } from '@/components/formField'
import type { PagePath } from '@/kit/address'
import type { Fields } from '@/lib/json'
import type { RecordType } from '@/services/attachments'
import type { MedicalKind } from '@/services/medicalRecords'
import type { MedicalList } from '@/utils/healthRecord/medicalLists'

/** The texts of a form by field name. */
export type RecordForm<Name extends string = string> = Record<Name, string>

export interface RecordField<Name extends string = string> extends Omit<FieldDescription<Name>, 'required'> {
  /** Makes the field required: the toast while it is empty. */
  missing?: string
  /** The field's name on the server. */
  column?: string
  /** Typed as one text, but sent as a list of names. */
  isList?: boolean
  /** The server has no place for it. */
  deviceOnly?: boolean
}

/** What a list shows of a record. */
export interface RecordSummary {
  title: string
  date: string
  /** Only for a record that covers a period; empty while it lasts. */
  endDate?: string
  place?: string
  isAbnormal?: boolean
}

/** All that tells one kind of record from another. */
export interface RecordKind<Name extends string = string> {
  /** Such as "就诊记录". Titles and buttons are made of it. */
  name: string
  serverKind: MedicalKind
  /** The list of the device's health record that holds the copies. */
  deviceList: MedicalList
  attachmentType: RecordType
  listPage: PagePath
  editPage: PagePath

  /** The first date field is the record's day, and a second one is its end. */
  fields: RecordField<Name>[]
  /** The field that takes the text recognised in an attachment. */
  recognizedInto: NoInfer<Name>
  /** What is sent besides the fields' columns, or in their place. */
  extraColumns?(form: RecordForm<Name>): Fields

  summarize(form: RecordForm<Name>): RecordSummary
  /** The name of the record's day in the filter bar. A kind without one has no filter bar. */
  timeName?: string
  hasAbnormalFilter?: boolean
  searchPlaceholder: string
  emoji: string
  emptyText?: string
  emptyHint?: string
}

/** Checks that a description names only its own fields. */
export const defineKind = <Name extends string>(kind: RecordKind<Name>): RecordKind => kind
