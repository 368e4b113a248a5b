import { readCheckinList, type ListEntries } from '@/utils/checkinLists'
import { newestFirst } from '@/utils/checkinTimes'
import { getCheckinHistory } from '@/utils/healthRecord'
import { checkinKinds, type CheckinKind, type HubTab } from '@/utils/healthRecord/checkinKinds'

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

/** What the phone has for a tab. The health record's history counts where it has any. */
export function readEntries<Tab extends HubTab>(tab: Tab): ListEntries[Tab][] {
  const history = tab in checkinKindByTab ? getCheckinHistory(checkinKindByTab[tab as ReadingTab]) : []
  return newestFirst(history.length ? (history as unknown as ListEntries[Tab][]) : readCheckinList(tab))
}
