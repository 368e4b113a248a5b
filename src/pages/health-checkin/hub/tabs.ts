import { readCheckinList, type ListEntries, type ListEntry } from '@/utils/checkinLists'
import { descending, parseDate } from '@/utils/dates'
import { getCheckinHistory } from '@/utils/healthRecord'
import { checkinKinds, type CheckinKind, type HubTab } from '@/utils/healthRecord/checkinKinds'
import { isFilled, type Fields } from '@/utils/json'

export const tabs = checkinKinds.flatMap(({ list, tabName }) =>
  tabName ? [{ value: list as HubTab, label: tabName }] : [],
)

export const tabNames: ReadonlyMap<string, string> = new Map(tabs.map(({ value, label }) => [value, label]))

/** Readings are shown as the health record has them, the other kinds as their pages have listed them. */
export type ReadingTab = Exclude<HubTab, 'diet' | 'sport' | 'poop'>

export const checkinKindByTab = {
  'blood-pressure': 'bloodPressure',
  weight: 'weight',
  'blood-sugar': 'bloodSugar',
  'blood-lipid': 'bloodLipid',
  sleep: 'sleep',
  'heart-rate': 'heartRate',
} as const satisfies Record<ReadingTab | 'heart-rate', CheckinKind>

const timeFields = ['createTime', 'time', 'measure_time', 'record_time', 'created_at', 'date']

/** When something was recorded, in whatever field its writer has put it. */
export function extractRecordTime(entry: ListEntry): unknown {
  const fields = entry as ListEntry & Fields
  return timeFields.map(name => fields[name]).find(isFilled) ?? ''
}

/** Newest day first and on each day the newest time; what has no readable time comes last. */
export function newestFirst<Entry extends ListEntry>(entries: Entry[]): Entry[] {
  return entries
    .map(entry => ({ entry, time: parseDate(extractRecordTime(entry))?.getTime() ?? 0 }))
    .sort((one, other) => descending(one.entry.date, other.entry.date) || other.time - one.time)
    .map(({ entry }) => entry)
}

/** What the phone has for a tab. The health record's history counts where it has any. */
export function readEntries<Tab extends HubTab>(tab: Tab): ListEntries[Tab][] {
  const history = tab in checkinKindByTab ? getCheckinHistory(checkinKindByTab[tab as ReadingTab]) : []
  return newestFirst(history.length ? (history as unknown as ListEntries[Tab][]) : readCheckinList(tab))
}
