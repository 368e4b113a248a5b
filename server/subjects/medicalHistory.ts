/*
 * Stores one medical history per person, serves it to its owner and joins two when accounts are
 * merged. What a client sends passes through readRow, which refuses a malformed body before the
 * stored row is replaced; the same function builds the blank row of a new person. The surgery,
 * trauma and family columns hold JSON text, which is saved and served unparsed and opened just in
 * joinYesOrNo.
 */
import type { DiseaseStatus } from '@/health/history/types'
import { isObject, objectsOf, parseJSONSafe, type Fields } from '@/lib/json'
import type { MedicalHistoryRow } from '@/services/medicalHistory'
import { readBody, reply, RequestError, requireOwnMember, textOf } from '../http'
import { defineSubject } from '../subject'

declare module '../store' {
  interface PersonState {
    medicalHistory: { medicalHistory: MedicalHistoryRow }
  }
}

export default defineSubject('medicalHistory', {
  initialState: () => ({ medicalHistory: readRow({ diseases: [] }) }),
  // joinRows puts its first argument in front and prefers its disease status, so the account that
  // is kept goes first.
  merge: (from, into) => ({ medicalHistory: joinRows(into.medicalHistory, from.medicalHistory) }),

  routes(api) {
    api.get('/health-record/medical-history', ctx => {
      requireOwnMember(ctx.var.person, ctx.req.query('memberId'))
      return reply<MedicalHistoryRow>(ctx, ctx.var.person.medicalHistory)
    })

    api.post('/health-record/medical-history/save', async ctx => {
      // Replaces the whole row: a text that the body leaves out becomes null and doesn't keep its
      // saved value. readRow throws before the assignment, so a refused save changes nothing.
      ctx.var.person.medicalHistory = readRow(await readBody(ctx))
      return reply(ctx, null)
    })
  },

  samples: {
    zhouMin(person) {
      person.medicalHistory = {
        diseases: ['高血压', '高血脂', '过敏史'],
        disease_status: {
          高血压: { control: 'good', latestValue: '132/84', medication: 'ccb' },
          高血脂: { control: 'unknown', latestValue: '3.3', medication: 'statin' },
        },
        allergy_history: '青霉素',
        surgery_history: JSON.stringify({ has: true, records: [{ name: '阑尾切除术', time: '2009年' }] }),
        trauma_history: null,
        family_history: JSON.stringify({ has: true, detail: '父亲有高血压、糖尿病' }),
      }
    },
    chenHao(person) {
      const records = [{ name: '韧带拉伤', time: '2019年', location: '右脚踝' }]
      person.medicalHistory.diseases = ['高体重']
      person.medicalHistory.trauma_history = JSON.stringify({ has: true, records })
    },
  },
})

const isText = (value: unknown) => typeof value === 'string'

const isStatus = (value: unknown): value is DiseaseStatus =>
  isObject(value) && Object.values(value).every(answers => isObject(answers) && Object.values(answers).every(isText))

/**
 * texts gathers whatever else the body holds, so an unknown field must be a text or null too,
 * although it isn't kept. An empty text is stored as null.
 */
function readRow({ diseases, disease_status = {}, ...texts }: Fields): MedicalHistoryRow {
  const isValid =
    Array.isArray(diseases) &&
    diseases.every(isText) &&
    isStatus(disease_status) &&
    Object.values(texts).every(text => text === null || isText(text))
  if (!isValid) throw new RequestError(400, '病史内容格式不正确')
  return {
    diseases,
    disease_status,
    allergy_history: textOf(texts.allergy_history) || null,
    surgery_history: textOf(texts.surgery_history) || null,
    trauma_history: textOf(texts.trauma_history) || null,
    family_history: textOf(texts.family_history) || null,
  }
}

/** Keeps what either account knows. */
function joinRows(first: MedicalHistoryRow, second: MedicalHistoryRow): MedicalHistoryRow {
  // The Set drops repeats and keeps the order. '无' goes as soon as another name stands beside it:
  // ['无'] with ['高血压'] gives ['高血压'], while two accounts with just '无' keep it.
  const diseases = [...new Set([...first.diseases, ...second.diseases])]
  return {
    diseases: diseases.length > 1 ? diseases.filter(name => name !== '无') : diseases,
    disease_status: { ...second.disease_status, ...first.disease_status },
    allergy_history: joinTexts([first.allergy_history, second.allergy_history]) || null,
    surgery_history: joinYesOrNo(first.surgery_history, second.surgery_history),
    trauma_history: joinYesOrNo(first.trauma_history, second.trauma_history),
    family_history: joinYesOrNo(first.family_history, second.family_history),
  }
}

const joinTexts = (texts: unknown[]) => [...new Set(texts.map(textOf))].filter(Boolean).join('、')

function joinYesOrNo(...columns: (string | null)[]): string {
  // Columns that hold no object or answer no drop out here, so a yes on either side wins and a no
  // adds neither records nor detail. If neither side says yes, the result is still JSON text with
  // has set to false, not null.
  const affirmed = objectsOf(columns.map(column => parseJSONSafe(column, null))).filter(({ has }) => has)
  return JSON.stringify({
    has: affirmed.length > 0,
    records: affirmed.flatMap(({ records }) => objectsOf(records)),
    detail: joinTexts(affirmed.map(({ detail }) => detail)),
  })
}
