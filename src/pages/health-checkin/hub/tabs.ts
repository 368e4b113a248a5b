/*
 * Builds the hub's tabs from the check-in kinds, leaving out those without a tab name, and reads
 * the entries behind a tab.
 */
import { checkinKinds, readCheckins, type CheckinKind, type HubTab } from '@/services/checkins'

export const tabs = checkinKinds.flatMap(({ list, tabName }) =>
  tabName ? [{ value: list as HubTab, label: tabName }] : [],
)

export const tabNames: ReadonlyMap<string, string> = new Map(tabs.map(({ value, label }) => [value, label]))

/** These tabs show the health record's history, the others their own list. */
export type ReadingTab = Exclude<HubTab, 'diet' | 'sport' | 'poop'>

/**
 * The keys also decide at run time which tabs prefer the history, so a key added here changes
 * `readEntries` too.
 */
export const checkinKindByTab = {
  'blood-pressure': 'bloodPressure',
  weight: 'weight',
  'blood-sugar': 'bloodSugar',
  'blood-lipid': 'bloodLipid',
  sleep: 'sleep',
  'heart-rate': 'heartRate',
} as const satisfies Record<ReadingTab | 'heart-rate', CheckinKind>

export const readEntries = (tab: HubTab) => readCheckins(tab, { preferHistory: tab in checkinKindByTab })
