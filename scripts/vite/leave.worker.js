// Takes the place of the built app's worker, ends it, and shows the app as the server has it now.

async function leave() {
  await registration.unregister()
  for (const client of await clients.matchAll({ type: 'window' })) await client.navigate(client.url)
}

addEventListener('install', () => skipWaiting())
addEventListener('activate', event => event.waitUntil(leave()))
