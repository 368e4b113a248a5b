import { numberOf, oneDecimal, toNumberOrNull } from '@/lib/numbers'
import { cupMl, readDay, type WaterRecord } from '@/utils/checkinLists'
import { textOf } from '@/lib/json'

/** The largest amount that counts as one drink. */
const mostMl = 2000

/** A drink with all that the page shows of it. */
export type Drink = WaterRecord & Required<Pick<WaterRecord, 'id' | 'cups' | 'ml' | 'time'>>

export const cupsOf = (ml: number) => oneDecimal(ml / cupMl)

/** The assistant notes an `amount` alone, and the time with its seconds. */
function readDrink(record: WaterRecord & { amount?: unknown }, index: number, { length }: readonly unknown[]): Drink {
  const ml = numberOf(record.ml) || numberOf(record.amount) || numberOf(record.cups) * cupMl
  return {
    ...record,
    id: record.id ?? `drink_${length - index}`,
    ml,
    cups: toNumberOrNull(record.cups) ?? cupsOf(ml),
    time: textOf(record.time).replace(/^(\d+:\d+):\d+$/, '$1'),
  }
}

export const totalsOf = (drinks: readonly Drink[]) => ({
  totalMl: drinks.reduce((sum, { ml }) => sum + ml, 0),
  totalCups: oneDecimal(drinks.reduce((sum, { cups }) => sum + cups, 0)),
})

/** What the server knows of a day beyond its records stands as one drink, so that it can be added to and deleted. */
const syncedId = 'synced'

/** What a person has drunk on a day, newest first. */
export function readDrinks(date: string): Drink[] {
  const day = readDay('water', date)
  const drinks = day?.records.map(readDrink) ?? []
  const own = drinks.filter(({ id }) => id !== syncedId)
  const ml = (day?.totalMl ?? 0) - totalsOf(own).totalMl
  return ml > 0 ? [...own, { id: syncedId, cups: cupsOf(ml), ml, time: '' }] : own
}

/** The whole millilitres that a text begins with, or why they can't be taken. "1,500" is neither 1 nor surely 1500. */
export function readAmount(text: string): { ml: number; problem: string } {
  const [digits] = /^\d+(?![\d,])/.exec(text.normalize('NFKC').trim()) ?? []
  const ml = Number(digits ?? 0)
  if (ml <= 0) return { ml, problem: '请输入正确的水量' }
  return { ml, problem: ml > mostMl ? '一次不能喝太多哦' : '' }
}
