/*
 * Defines the form for entering a lipid test: its fields, the check of what was typed, and the
 * request body. Validation and body both read numbers through `amountOf`, so a text that fails
 * there is sent as null.
 */
import type { RecordForm } from '@/components/chronic/home/disease'
import { lipids } from '@/health/lipids/levels'
import { leadingDecimal } from '@/lib/typedNumber'
import { addBloodLipids, type NewLipids } from '@/services/chronic/readings'

/**
 * Unpacked by position, so a change in the order of `lipids` would silently swap the names here.
 */
const [totalCholesterol, triglyceride, hdl, ldl] = lipids

/** On this page LDL stands before HDL. */
export const lipidsInOrder = [totalCholesterol, triglyceride, ldl, hdl]

const examples = { tc: '如 5.2', tg: '如 1.5', ldl: '如 3.0', hdl: '如 1.2' }

/**
 * The comparison is false for NaN as well as for negatives, so both become null.
 */
function amountOf(text: string): number | null {
  const amount = leadingDecimal(text)
  return amount >= 0 ? amount : null
}

export const lipidForm: RecordForm<NewLipids> = {
  fields: lipidsInOrder.map(({ short, name }) => ({
    name: short,
    label: `${name}（${short.toUpperCase()}）`,
    placeholder: examples[short],
    unit: 'mmol/L',
    decimal: true,
  })),
  notePlaceholder: '如：体检结果',

  validate(typed) {
    const texts = lipids.map(({ short }) => typed[short] ?? '')
    // A mistyped number, such as 5..2, would be left out of the test without a word.
    if (texts.some(text => /\d/.test(text) && amountOf(text) === null)) return '请输入有效数值'
    // Zero is falsy here, so a form holding only zeros is refused.
    if (!texts.some(amountOf)) return '请至少填写一项'
  },

  bodyOf: ({ tc = '', tg = '', ldl = '', hdl = '', note = '' }) => ({
    tc: amountOf(tc),
    tg: amountOf(tg),
    ldl: amountOf(ldl),
    hdl: amountOf(hdl),
    note,
    extra: { tc, tg, ldl, hdl, note },
  }),

  send: addBloodLipids,
}
