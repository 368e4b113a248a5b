// The build writes `version` and `files`, the checksum of each address, in front of this file.

const name = `app-${version}`
const keyOf = path => `${path}?${files.get(path)}`

/** Files that an older version holds unchanged are taken over; the checksum refuses a file of yet another version. */
async function keep(cache, path) {
  const known = await caches.match(keyOf(path))
  const response = known ?? (await fetch(path, { cache: 'no-cache', integrity: files.get(path), priority: 'low' }))
  if (!response.ok) throw new Error(`${path}: ${response.status}`)
  await cache.put(keyOf(path), response)
}

// One file after the other, so that the person's own requests come first on a slow network.
async function install() {
  const cache = await caches.open(name)
  for (const path of files.keys()) await keep(cache, path)
}

async function dropOlderVersions() {
  const older = (await caches.keys()).filter(other => other.startsWith('app-') && other !== name)
  await Promise.all(older.map(other => caches.delete(other)))
}

function keptPath({ url, method, mode }) {
  const { origin, pathname } = new URL(url)
  if (method !== 'GET' || origin !== location.origin || /^\/(api|images)\//.test(pathname)) return
  if (files.has(pathname)) return pathname
  if (mode === 'navigate') return '/'
}

/** The app's own pictures lie on the server. The last known one is shown at once, and the next time as it is there now. */
async function showPicture(request) {
  const cache = await caches.open('pictures')
  const known = await cache.match(request)
  const latest = fetch(request).then(async response => {
    if (response.ok) await cache.put(request, response.clone())
    return response
  })
  if (!known) return latest
  latest.catch(() => undefined)
  return known
}

const isPicture = ({ url, method }) =>
  method === 'GET' && url.startsWith(`${location.origin}/images/`) && !url.includes('/uploads/')

async function answer(path, request) {
  const cache = await caches.open(name)
  return (await cache.match(keyOf(path))) ?? fetch(request)
}

// A new version waits until every window of the old one is closed: no page ever gets files of two versions.
addEventListener('install', event => event.waitUntil(install()))
addEventListener('activate', event => event.waitUntil(dropOlderVersions().then(() => clients.claim())))
addEventListener('fetch', event => {
  if (isPicture(event.request)) return event.respondWith(showPicture(event.request))
  const path = keptPath(event.request)
  if (path) event.respondWith(answer(path, event.request))
})
