/*
 * Turns the archive's personal columns into the record's basic information, the account's user
 * info and a summary for pages. `readPerson` gathers the filled columns, and `userInfoOf` and
 * `takeBasicInfo` build on its result. Empty values are dropped on the way, so what the phone has
 * stays. `allergyText` serves both `takeBasicInfo` and `summaryOf`, which keeps the text
 * comparable from one archive to the next.
 */
import type { BasicInfo, HealthRecord } from '@/health/record'
import { isObject, parseJSONSafe, textOf, type Fields } from '@/lib/json'
import { numberOf, roundOrNull, toNumberOrNull } from '@/lib/numbers'
import type { UserInfo } from '@/services/account'
import { basicInfoFields } from '@/services/basicInfo'
import type { ServerArchive } from '@/services/healthArchive'
import { resolveAssetUrl } from '@/utils/pictures'
import { genderWord, givenName } from '@/utils/profile'

/** Empty columns are left out, so they don't overwrite local values. */
function filledIn<T extends object>(fields: T): Partial<T> {
  return Object.fromEntries(Object.entries(fields).filter(([, value]) => textOf(value) !== '')) as Partial<T>
}

/**
 * Zero becomes null as well, so that `??` in `readPerson` goes on from the current figure to the
 * profile's.
 */
const figureOf = (value: unknown) => roundOrNull(toNumberOrNull(value), 2) || null

export interface Person {
  name?: string
  gender?: string
  birthday?: string
  height?: number
  weight?: number
  phone?: string
}

export function readPerson({ profile, current }: ServerArchive): Person {
  return filledIn({
    name: givenName(profile?.nickname),
    gender: genderWord(profile?.gender),
    birthday: textOf(profile?.birthday),
    height: figureOf(current?.height) ?? figureOf(profile?.height),
    weight: figureOf(current?.weight) ?? figureOf(profile?.weight),
    phone: textOf(profile?.phone),
  }) as Person
}

export function userInfoOf(person: Person, { profile }: ServerArchive): UserInfo {
  const avatar = resolveAssetUrl(textOf(profile?.avatar))
  const sampleCode = textOf(profile?.gene_sample_code)
  // Missing points stay null, so `filledIn` drops them instead of passing on a number that the
  // server never gave.
  return filledIn({
    ...person,
    nickname: person.name,
    nickName: person.name,
    avatar,
    avatarUrl: avatar,
    points: (profile?.points ?? null) === null ? null : numberOf(profile?.points),
    vipLevel: profile?.vip_level,
    geneSampleCode: sampleCode,
    gene_sample_code: sampleCode,
  })
}

/** `allergy_history` may be a text, a list or an object, each also as JSON text. */
export function allergyText(history: unknown): string {
  if (Array.isArray(history)) return history.map(textOf).filter(Boolean).join('、')
  if (isObject(history)) {
    const { has, detail, content, text } = history
    // Only an explicit `false` denies an allergy, and it outweighs any detail still filled in. An
    // object without `has` is read by its texts.
    return has === false ? '' : textOf(detail || content || text)
  }
  const plain = textOf(history)
  if (!plain || plain === 'null' || plain === 'undefined') return ''
  const parsed = parseJSONSafe<unknown>(plain, plain)
  // JSON is unpacked and read again: '"青霉素"' becomes 青霉素, and a list inside a text goes through
  // the branch for lists. Plain text fails to parse and comes back itself, and "123" parses to a
  // number, so both are returned as they are.
  return typeof parsed === 'object' || (typeof parsed === 'string' && parsed !== plain) ? allergyText(parsed) : plain
}

const allergensOf = (text: unknown) =>
  textOf(text)
    .split(/[、，,；;\n]/)
    .map(textOf)
    .filter(Boolean)

/** The server's new text, followed by what was typed into the basic information only: that exists nowhere else. */
function withOwnAllergens(allergies: string, { basicInfo, _serverArchive }: HealthRecord): string {
  // Names from the server's earlier text count as the server's too. Otherwise an allergy removed
  // there would come back as if it had been typed.
  const fromServer = [allergies, _serverArchive?.allergies].flatMap(allergensOf)
  return [allergies, ...allergensOf(basicInfo?.allergies).filter(name => !fromServer.includes(name))].join('、')
}

const copiedFields = ['name', 'gender', 'birthday', 'height', 'weight', 'bmi', 'phone'] as const

export function takeBasicInfo(record: HealthRecord, person: Person, archive: ServerArchive): void {
  const { height, weight } = person
  const allergies = allergyText(archive.medicalHistory?.allergy_history)
  // `_serverArchive` must still hold the earlier archive's summary here. If it were replaced
  // before this call, a new text would look already known and would not be taken.
  const hasNewAllergies = allergies !== '' && allergies !== record._serverArchive?.allergies
  // Later spreads win: the phone's values, then the person, then the BMI, then the archive's own
  // basic information. The BMI needs both figures from the server: 70 kg at 175 cm give 70 / 1.75²
  // = 22.86. If one is missing, it isn't calculated here.
  const basic: BasicInfo = {
    ...record.basicInfo,
    ...person,
    ...(height && weight && { bmi: roundOrNull(weight / (height / 100) ** 2, 2) ?? '' }),
    ...basicInfoFields(archive.basicInfo ?? {}),
    ...(hasNewAllergies && { allergies: withOwnAllergens(allergies, record) }),
  }
  record.basicInfo = basic
  for (const field of copiedFields) {
    const value = basic[field]
    // These fields also stand on the record itself. An empty value is skipped, so it doesn't wipe
    // the one there.
    if (textOf(value) !== '') Object.assign(record, { [field]: value })
  }
}

const listOf = (value: unknown): unknown[] => (Array.isArray(value) ? value : [])
const objectOr = <T>(value: unknown, fallback: T): Fields | T => (isObject(value) ? value : fallback)

/** The parts of the archive that pages read directly. */
export function summaryOf(archive: ServerArchive): Fields {
  const { current, gene } = archive
  // The count below is taken from this list, so the two agree even when the archive has no list.
  const highRisks = listOf(gene?.highRisks)
  return {
    serverTime: archive.serverTime,
    current: objectOr(current, {}),
    bodyComposition: objectOr(current?.bodyComposition, null),
    diseases: listOf(archive.medicalHistory?.diseases),
    allergies: allergyText(archive.medicalHistory?.allergy_history),
    gene: {
      hasReport: isObject(gene),
      ...(isObject(gene) && { reportType: gene.report_type, tagline: gene.gene_tagline || '' }),
      highRiskCount: highRisks.length,
      highRisks,
    },
    dataCompleteness: objectOr(archive.dataCompleteness, null),
  }
}
