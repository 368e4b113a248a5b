/** Keeps the app's own files on the device, so that its next start needs no network. The build makes the worker. */
export function keepAppFiles() {
  if (!import.meta.env.PROD || !('serviceWorker' in navigator)) return
  navigator.serviceWorker.register('/sw.js').catch((error: unknown) => console.warn('[offline]', error))
  // An installed app is granted this without a question: its data then outlasts a browser short of space.
  if (matchMedia('(display-mode: standalone)').matches) void navigator.storage?.persist()
}
