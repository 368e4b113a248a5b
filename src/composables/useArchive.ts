import { idle } from '@/kit/idle'
import { onShow } from '@/kit/page'
import type { ServerArchive } from '@/services/healthArchive'

/** At each show of the page: what the phone has at once, and once more when the server has sent an archive since. */
export function useArchive(read: () => void) {
  let known: ServerArchive | null = null

  onShow(async () => {
    read()
    const archive = await fetchArchive()
    if (!archive || archive === known) return
    known = archive
    read()
  })
}

/** Its code is fetched behind the first picture of the page. */
async function fetchArchive(): Promise<ServerArchive | null> {
  try {
    await idle()
    const { syncHealthArchive } = await import('@/services/healthArchiveSync')
    return await syncHealthArchive()
  } catch (error) {
    console.warn('[archive] not available', error)
    return null
  }
}
