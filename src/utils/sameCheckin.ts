import { isSameValue } from '@/lib/numbers'
import { parseDate } from '@/lib/dates'
import { checkinServerFieldMap, type CheckinKind } from './healthRecord/checkinKinds'
import { isFilled, textOf, type Fields } from '@/lib/json'

/** One check-in in the phone's words, wherever it stands: in a list, in the health record or on the server. */
export interface Noted {
  id?: number | string
  date: string
  createTime?: number | string
  /** When the server took it. */
  uploadTime?: string
  /** The server's row, as the hub and as the archive note it. */
  serverId?: number | string | null
  _serverId?: number | string | null
}

export const serverIdOf = ({ serverId, _serverId }: Noted) => textOf(serverId) || textOf(_serverId)

/** What goes with a check-in but isn't measured. The BMI is computed, and rounded differently here and there. */
const circumstances = new Set(['date', 'time', 'remark', 'foods', 'mealCount', 'bmi'])

const measuredFields = (kind: CheckinKind) =>
  (checkinServerFieldMap.get(kind)?.fields ?? []).map(([field]) => field).filter(field => !circumstances.has(field))

/** Whether all values that both have are equal, and at least one is. */
function hasSameValues(fields: string[], one: Noted, other: Noted): boolean {
  const [mine, theirs] = [one as Noted & Fields, other as Noted & Fields]
  const shared = fields.filter(field => isFilled(mine[field]) && isFilled(theirs[field]))
  return shared.length > 0 && shared.every(field => isSameValue(mine[field], theirs[field]))
}

const timeOf = ({ uploadTime, createTime }: Noted) => parseDate(uploadTime || createTime)?.getTime() ?? 0

/**
 * Finds for each check-in the same one among others: by id, else by the server's id, else the one of that day with the
 * same values that is nearest in time. Each of the others answers one.
 */
export function pairCheckins<One extends Noted, Other extends Noted>(
  kind: CheckinKind,
  checkins: readonly One[],
  others: readonly Other[],
): Map<One, Other> {
  const fields = measuredFields(kind)
  const pairs = new Map<One, Other>()
  const open = new Map<string, Other[]>()
  for (const other of others) open.set(other.date, [...(open.get(other.date) ?? []), other])

  function pairBy(choose: (checkin: One, ofDay: Other[]) => Other | undefined) {
    for (const checkin of checkins) {
      const ofDay = open.get(checkin.date) ?? []
      const same = pairs.has(checkin) ? undefined : choose(checkin, ofDay)
      if (!same) continue
      pairs.set(checkin, same)
      ofDay.splice(ofDay.indexOf(same), 1)
    }
  }
  const distance = (one: Noted, other: Noted) => Math.abs(timeOf(one) - timeOf(other))

  pairBy(({ id }, ofDay) => ofDay.find(other => textOf(id) !== '' && textOf(other.id) === textOf(id)))
  pairBy((checkin, ofDay) =>
    ofDay.find(other => serverIdOf(checkin) !== '' && serverIdOf(other) === serverIdOf(checkin)),
  )
  pairBy((checkin, ofDay) => {
    // Two different rows of the server are never the same check-in.
    const mayBeSame = (other: Noted) => !serverIdOf(checkin) || !serverIdOf(other)
    const alike = ofDay.filter(other => mayBeSame(other) && hasSameValues(fields, checkin, other))
    return alike.sort((one, other) => distance(checkin, one) - distance(checkin, other))[0]
  })
  return pairs
}
