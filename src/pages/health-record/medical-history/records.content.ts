/*
 * Holds the wording and field lists for the surgery and trauma sections of a medical history, as
 * plain data without logic.
 */
import type { Surgery, Trauma } from '@/health/history/types'

export interface RecordKind<Key extends string> {
  title: string
  /** Heads each record, before its number. */
  heading: string
  addText: string
  fields: { key: Key; label: string; placeholder: string }[]
}

/**
 * Typing the keys by keyof makes a key that the history type lacks a compile error, but not a
 * forgotten one.
 */
export const surgeries: RecordKind<keyof Surgery> = {
  title: '手术史',
  heading: '手术',
  addText: '添加手术记录',
  fields: [
    { key: 'name', label: '手术名称', placeholder: '请输入手术名称' },
    { key: 'time', label: '手术时间', placeholder: '请输入手术时间（如：2020年）' },
  ],
}

export const traumas: RecordKind<keyof Trauma> = {
  title: '外伤史',
  heading: '外伤',
  addText: '添加外伤记录',
  fields: [
    { key: 'name', label: '外伤名称', placeholder: '请输入外伤名称（如：骨折、烧伤等）' },
    { key: 'time', label: '受伤时间', placeholder: '请输入受伤时间（如：2019年）' },
    { key: 'location', label: '受伤部位', placeholder: '请输入受伤部位（选填）' },
  ],
}
