import { textOf } from '@/lib/json'
import { numberOf, oneDecimal, toNumberOrNull } from '@/lib/numbers'
import { cupMl, readDay, type WaterRecord } from '@/services/checkins'

/** The largest amount that counts as one drink. */
const maxDrinkMl = 2000

/** A water record with every field that the page shows. */
export type Drink = WaterRecord & Required<Pick<WaterRecord, 'id' | 'cups' | 'ml' | 'time'>>

export const cupsOf = (ml: number) => oneDecimal(ml / cupMl)

/** The assistant's records have only an `amount`, and a time with seconds. */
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

/** The part of the server's total that has no local records is shown as one drink, which can be deleted. */
const syncedId = 'synced'

/** What a person has drunk on a day, newest first. */
export function readDrinks(date: string): Drink[] {
  const day = readDay('water', date)
  const drinks = day?.records.map(readDrink) ?? []
  const own = drinks.filter(({ id }) => id !== syncedId)
  const ml = (day?.totalMl ?? 0) - totalsOf(own).totalMl
  return ml > 0 ? [...own, { id: syncedId, cups: cupsOf(ml), ml, time: '' }] : own
}

/** The whole millilitres at the start of a text, or an error message. "1,500" is refused as ambiguous. */
export function readAmount(text: string): { ml: number; problem: string } {
  const [digits] = /^\d+(?![\d,])/.exec(text.normalize('NFKC').trim()) ?? []
  const ml = Number(digits ?? 0)
  if (ml <= 0) return { ml, problem: '请输入正确的水量' }
  return { ml, problem: ml > maxDrinkMl ? '一次不能喝太多哦' : '' }
}
