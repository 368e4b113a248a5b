/** How one kind of check-in is kept and sent. */
interface KindRow {
  /** Its name in the health record. */
  kind: string
  /** Its name as a tab of the check-in hub and in `health_checkin_<openid>_<list>`. */
  list?: string
  tabName?: string
  /** One entry a day, to which further amounts add up. */
  daily?: true
  /** `/checkin/<path>/…` on the server. Without one it stays on the phone. */
  path?: string
  /** What is uploaded, in this order: the entry's field and the server's. */
  fields?: readonly (readonly [local: string, server: string])[]
  /** Where a server row has its date; the first that is filled counts. */
  dateFields?: readonly string[]
}

const rows = [
  {
    kind: 'bloodPressure',
    list: 'blood-pressure',
    tabName: '血压',
    path: 'blood-pressure',
    fields: [
      ['systolic', 'systolic'],
      ['diastolic', 'diastolic'],
      ['pulse', 'heart_rate'],
      ['remark', 'notes'],
      ['date', 'measure_time'],
    ],
    dateFields: ['measure_time', 'measure_date', 'created_at'],
  },
  {
    kind: 'weight',
    list: 'weight',
    tabName: '体重',
    path: 'weight',
    fields: [
      ['weight', 'weight'],
      ['bmi', 'bmi'],
      ['date', 'measure_date'],
    ],
    dateFields: ['measure_time', 'measure_date', 'created_at'],
  },
  {
    kind: 'bloodSugar',
    list: 'blood-sugar',
    tabName: '血糖',
    path: 'blood-sugar',
    fields: [
      ['value', 'value'],
      ['period', 'period'],
      ['date', 'measure_time'],
    ],
    dateFields: ['measure_time', 'measure_date', 'created_at'],
  },
  {
    kind: 'bloodLipid',
    list: 'blood-lipid',
    tabName: '血脂',
    path: 'blood-lipid',
    fields: [
      ['totalCholesterol', 'total_cholesterol'],
      ['triglyceride', 'triglyceride'],
      ['hdl', 'hdl'],
      ['ldl', 'ldl'],
      ['date', 'measure_date'],
    ],
    dateFields: ['measure_date', 'measure_time', 'created_at'],
  },
  {
    kind: 'diet',
    list: 'diet',
    tabName: '饮食',
    path: 'diet',
    fields: [
      ['mealType', 'meal_type'],
      ['foods', 'foods'],
      ['calorie', 'calories'],
      ['totalCalorie', 'total_calorie'],
      ['mealCount', 'meal_count'],
      ['date', 'record_date'],
    ],
    dateFields: ['record_date', 'created_at'],
  },
  {
    kind: 'sport',
    list: 'sport',
    tabName: '运动',
    path: 'exercise',
    fields: [
      ['sportName', 'exercise_type'],
      ['duration', 'duration'],
      ['calorie', 'calories'],
      ['date', 'exercise_date'],
    ],
    dateFields: ['exercise_date', 'created_at'],
  },
  {
    kind: 'poop',
    list: 'poop',
    tabName: '便便',
    path: 'poop',
    fields: [
      ['shapeId', 'shape'],
      ['colorId', 'color'],
      ['amount', 'amount'],
      ['smell', 'smell'],
      ['feeling', 'feeling'],
      ['remark', 'notes'],
      ['date', 'record_time'],
    ],
    dateFields: ['record_time', 'created_at'],
  },
  {
    kind: 'sleep',
    list: 'sleep',
    tabName: '睡眠',
    path: 'sleep',
    fields: [
      ['hours', 'duration'],
      ['quality', 'quality'],
      ['remark', 'notes'],
      ['date', 'sleep_date'],
    ],
    dateFields: ['sleep_date', 'created_at'],
  },
  {
    kind: 'heartRate',
    list: 'heart-rate',
    path: 'heart-rate',
    fields: [
      ['value', 'heart_rate'],
      ['date', 'measure_date'],
      ['time', 'measure_time'],
    ],
    dateFields: ['measure_date', 'measure_time', 'created_at'],
  },
  {
    kind: 'water',
    list: 'water',
    daily: true,
    path: 'water',
    fields: [
      ['value', 'total_ml'],
      ['date', 'record_date'],
    ],
    dateFields: ['record_date', 'created_at'],
  },
  {
    kind: 'walk',
    daily: true,
    path: 'exercise',
    fields: [
      ['value', 'steps'],
      ['date', 'exercise_date'],
    ],
    dateFields: ['exercise_date', 'created_at'],
  },
  { kind: 'bloodUric' },
] as const satisfies readonly KindRow[]

type Row = (typeof rows)[number]
export type CheckinKind = Row['kind']
/** The kinds that have a list of their own beside the health record. */
export type ListKind = Extract<Row, { list: string }>['list']
/** The tabs of the check-in hub. */
export type HubTab = Extract<Row, { tabName: string }>['list']
export type CheckinPath = Extract<Row, { path: string }>['path']

export interface CheckinKindInfo extends KindRow {
  kind: CheckinKind
  list?: ListKind
  path?: CheckinPath
}

/** Every kind of check-in, the hub's tabs first and in their order. All other tables of kinds come from this one. */
export const checkinKinds: readonly CheckinKindInfo[] = rows

type ListedKind = CheckinKindInfo & Required<Pick<CheckinKindInfo, 'list' | 'path' | 'fields' | 'dateFields'>>

const listedKinds = new Map(
  checkinKinds.filter((info): info is ListedKind => 'list' in info && 'path' in info).map(info => [info.list, info]),
)

/** The kind that a list holds. Every one of them is uploaded. */
export function kindOfList(list: ListKind): ListedKind {
  const info = listedKinds.get(list)
  if (!info) throw new Error(`No kind of check-in is listed as ${list}`)
  return info
}

export const dailyKinds: ReadonlySet<CheckinKind> = new Set(
  checkinKinds.filter(({ daily }) => daily).map(({ kind }) => kind),
)

/** Kinds that are uploaded, with the path and the field pairs. */
export const checkinServerFieldMap: ReadonlyMap<string, { path: CheckinPath; fields: NonNullable<KindRow['fields']> }> =
  new Map(checkinKinds.flatMap(({ kind, path, fields }) => (path && fields ? [[kind, { path, fields }]] : [])))

/** Date fields of a server row by path. */
export const checkinDateFields: ReadonlyMap<string, readonly string[]> = new Map(
  checkinKinds.flatMap(({ path, dateFields }) => (path && dateFields ? [[path, dateFields]] : [])),
)
