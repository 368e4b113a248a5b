/**
 * Every kind of check-in, the hub's tabs first and in their order.
 * - `kind`: its name in the health record.
 * - `list`: its name in `health_checkin_<openid>_<list>` and as a tab of the hub.
 * - `path`: `/checkin/<path>/…` on the server. Without one it stays on the device.
 */
const kinds = [
  { kind: 'bloodPressure', list: 'blood-pressure', path: 'blood-pressure', tabName: '血压' },
  { kind: 'weight', list: 'weight', path: 'weight', tabName: '体重' },
  { kind: 'bloodSugar', list: 'blood-sugar', path: 'blood-sugar', tabName: '血糖' },
  { kind: 'bloodLipid', list: 'blood-lipid', path: 'blood-lipid', tabName: '血脂' },
  { kind: 'diet', list: 'diet', path: 'diet', tabName: '饮食' },
  { kind: 'sport', list: 'sport', path: 'exercise', tabName: '运动' },
  { kind: 'poop', list: 'poop', path: 'poop', tabName: '便便' },
  { kind: 'sleep', list: 'sleep', path: 'sleep', tabName: '睡眠' },
  { kind: 'heartRate', list: 'heart-rate', path: 'heart-rate' },
  { kind: 'water', list: 'water', path: 'water' },
  { kind: 'walk', path: 'exercise' },
  { kind: 'bloodUric' },
] as const

type Row = (typeof kinds)[number]
export type CheckinKind = Row['kind']
export type ListKind = Extract<Row, { list: string }>['list']
export type HubTab = Extract<Row, { tabName: string }>['list']
export type CheckinPath = Extract<Row, { path: string }>['path']

/** What is uploaded, in this order: each field of an entry with its name on the server. */
const uploadedFields: Record<CheckinKind, Readonly<Record<string, string>>> = {
  bloodPressure: {
    systolic: 'systolic',
    diastolic: 'diastolic',
    pulse: 'heart_rate',
    remark: 'notes',
    date: 'measure_time',
  },
  weight: { weight: 'weight', bmi: 'bmi', date: 'measure_date' },
  bloodSugar: { value: 'value', period: 'period', date: 'measure_time' },
  bloodLipid: {
    totalCholesterol: 'total_cholesterol',
    triglyceride: 'triglyceride',
    hdl: 'hdl',
    ldl: 'ldl',
    date: 'measure_date',
  },
  diet: {
    mealType: 'meal_type',
    foods: 'foods',
    calorie: 'calories',
    totalCalorie: 'total_calorie',
    mealCount: 'meal_count',
    date: 'record_date',
  },
  sport: { sportName: 'exercise_type', duration: 'duration', calorie: 'calories', date: 'exercise_date' },
  poop: {
    shapeId: 'shape',
    colorId: 'color',
    amount: 'amount',
    smell: 'smell',
    feeling: 'feeling',
    remark: 'notes',
    date: 'record_time',
  },
  sleep: { hours: 'duration', quality: 'quality', remark: 'notes', date: 'sleep_date' },
  heartRate: { value: 'heart_rate', date: 'measure_date', time: 'measure_time' },
  water: { value: 'total_ml', date: 'record_date' },
  walk: { value: 'steps', date: 'exercise_date' },
  bloodUric: {},
}

/** These kinds have one entry a day; further amounts are added to it. */
export const dailyKinds: ReadonlySet<CheckinKind> = new Set(['water', 'walk'])

export interface CheckinKindInfo {
  kind: CheckinKind
  list?: ListKind
  path?: CheckinPath
  tabName?: string
  fields: Readonly<Record<string, string>>
}

export const checkinKinds: readonly CheckinKindInfo[] = kinds.map(row => ({ ...row, fields: uploadedFields[row.kind] }))

export const checkinServerFieldMap = new Map(checkinKinds.map(({ kind, path, fields }) => [kind, { path, fields }]))

/** Where a server row has its date; the first that is filled counts. The server adds a time to a weight's day. */
export const checkinDateFields = new Map(
  checkinKinds.map(({ kind, path, fields: { date = '' } }) => [
    path,
    [kind === 'weight' ? 'measure_time' : date, 'measure_date', 'measure_time', 'created_at', 'date'],
  ]),
)

const byList = Object.fromEntries(checkinKinds.map(info => [info.list, info]))

/** Every kind that has a list is uploaded. */
export const kindOfList = (list: ListKind) => byList[list] as CheckinKindInfo & { path: CheckinPath }
