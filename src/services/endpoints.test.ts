/*
 * Calls service functions against a stubbed `fetch` and compares the paths they request, with
 * queries, default paging and encoding. Every request lands in one shared list, which is emptied
 * before each test, so the list shows both which requests were sent and how many. The last tests
 * use it to check that family requests are shared, or not sent at all.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { fetchAssessmentHistory } from '@/services/assessments'
import { fetchBasicInfo } from '@/services/basicInfo'
import { getCheckinList } from '@/services/checkins/api'
import { fetchFamily, getFamily } from '@/services/family'
import { getLabSuggestions } from '@/services/labReports'
import { medicalRecords } from '@/services/medicalRecords'
import { periodPredict } from '@/services/period'
import { scaleApi } from '@/services/scale'
import { apiBaseUrl } from '@/settings'
import { storage } from '@/utils/storage'

const sent: string[] = []

beforeEach(() => {
  sent.length = 0
  storage.set('token', 't1')
  vi.stubGlobal('fetch', async (url: string) => {
    sent.push(url.slice(apiBaseUrl.length))
    // A new Response for each call, because a body can be read only once.
    return new Response('{"code":0,"data":{"members":[]}}')
  })
})

// Text from outside is encoded: `a&b` can't start a second parameter, and the slash in `../7`
// can't start another path segment. An empty assessment type drops the query, while a missing lab
// category still sends `category=`.
it.each([
  ['/health-record/basic-info', () => fetchBasicInfo()],
  ['/health-record/basic-info?memberId=12', () => fetchBasicInfo(12)],
  ['/assessment/history/sms:138', () => fetchAssessmentHistory('sms:138', '')],
  ['/assessment/history/sms:138?type=risk', () => fetchAssessmentHistory('sms:138', 'risk')],
  ['/period/predict?openid=a%26b', () => periodPredict('a&b')],
  ['/checkin/weight/list?page=1&pageSize=100', () => getCheckinList('weight')],
  ['/health-record/attachment/lab-suggest?category=', () => getLabSuggestions()],
  ['/health-record/visit-record/list?page=1&pageSize=100', () => medicalRecords('visit-record').list()],
  ['/health-record/medication/delete/..%2F7', () => medicalRecords('medication').delete('../7')],
  ['/scale/history?page=1&pageSize=30', () => scaleApi.scaleHistory()],
])('%s', async (path, call) => {
  await call()
  expect(sent).toEqual([path])
})

it('concurrent calls for the family share one request, and a later call sends a new one', async () => {
  const [first, second, other] = await Promise.all([fetchFamily('a'), fetchFamily('a'), fetchFamily('b')])
  // The very same object, since both callers wait for one promise; the key holds the openid, so
  // 'b' gets its own.
  expect(second).toBe(first)
  expect(other).not.toBe(first)
  // The first request has been answered by now and is no longer shared, hence the third path.
  await fetchFamily('a')
  expect(sent).toEqual(['/family/a', '/family/b', '/family/a'])
})

it('the family is not requested without an openid', async () => {
  await expect(getFamily('')).rejects.toThrow('openid 未就绪，跳过 getFamily')
  expect(sent).toEqual([])
})
