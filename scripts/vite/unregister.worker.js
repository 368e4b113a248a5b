// The development server's service worker: it replaces the one of a build, unregisters itself and reloads the app.

async function unregister() {
  await registration.unregister()
  for (const client of await clients.matchAll({ type: 'window' })) await client.navigate(client.url)
}

addEventListener('install', () => skipWaiting())
addEventListener('activate', event => event.waitUntil(unregister()))
