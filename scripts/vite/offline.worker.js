// The build puts two constants before this code: `version`, and `files`, a map from each path to its checksum.
// Files that are named by their hash have no checksum.

const cacheName = `app-${version}`
const keyOf = path => `${path}?${files.get(path) ?? ''}`

/** Fails when the server has already moved on to another version. */
async function download(path) {
  const response = await fetch(path, { cache: 'no-cache', integrity: files.get(path), priority: 'low' })
  // Many servers respond with the index page when a file is missing.
  const isIndexPage = path !== '/' && response.headers.get('Content-Type')?.startsWith('text/html')
  if (!response.ok || isIndexPage) throw new Error(`${path} is not on the server (${response.status})`)
  return response
}

// Unchanged files are copied from the previous version's cache. The others are downloaded one at a time, so that the
// app's own requests come first on a slow network.
async function install() {
  const cache = await caches.open(cacheName)
  for (const path of files.keys()) {
    const unchanged = await caches.match(keyOf(path))
    await cache.put(keyOf(path), unchanged ?? (await download(path)))
  }
}

async function deleteOlderVersions() {
  const older = (await caches.keys()).filter(name => name.startsWith('app-') && name !== cacheName)
  await Promise.all(older.map(name => caches.delete(name)))
}

function cachedPath({ url, method, mode }) {
  const { origin, pathname } = new URL(url)
  if (method !== 'GET' || origin !== location.origin || /^\/(api|images)\//.test(pathname)) return
  if (files.has(pathname)) return pathname
  if (mode === 'navigate') return '/'
}

/** The app's pictures come from the server. Returns the cached one at once, and refreshes it for the next time. */
async function servePicture(request) {
  const cache = await caches.open('pictures')
  const cached = await cache.match(request)
  const latest = fetch(request).then(async response => {
    if (response.ok) await cache.put(request, response.clone())
    return response
  })
  if (!cached) return latest
  latest.catch(() => undefined)
  return cached
}

const isPicture = ({ url, method }) =>
  method === 'GET' && url.startsWith(`${location.origin}/images/`) && !url.includes('/uploads/')

async function serveFile(path, request) {
  const cache = await caches.open(cacheName)
  return (await cache.match(keyOf(path))) ?? fetch(request)
}

// A new version waits until every window of the old one is closed, so no page gets files of two versions.
addEventListener('install', event => event.waitUntil(install()))
addEventListener('activate', event => event.waitUntil(deleteOlderVersions().then(() => clients.claim())))
addEventListener('fetch', event => {
  if (isPicture(event.request)) return event.respondWith(servePicture(event.request))
  const path = cachedPath(event.request)
  if (path) event.respondWith(serveFile(path, event.request))
})
