import { downloadFile, isOnAppServer } from '@/services/http'
import { currentOpenid, holdPerson } from '@/utils/identity'

interface CachedPicture {
  holders: number
  address?: Promise<string>
  removal?: ReturnType<typeof setTimeout>
}

export interface HeldPicture {
  /** Returns an address that an `<img>` can load. After a failure, the next call tries again. */
  load: () => Promise<string>
  release: () => void
}

const maxDownloads = 3
/** Rows that move in their list and sheets that are opened again ask for their pictures again within this time. */
const keepUnused = 30_000

/** By person and address. */
const cache = new Map<string, CachedPicture>()
const waiting: (() => void)[] = []
let downloads = 0

/** An `<img>` can't send the token, so pictures are downloaded: once for all their holders, and only on `load`. */
export function holdPicture(url: string): HeldPicture {
  if (!isOnAppServer(url)) return { load: async () => url, release: () => {} }
  const key = `${currentOpenid()} ${url}`
  const picture = cache.get(key) ?? { holders: 0 }
  cache.set(key, picture)
  clearTimeout(picture.removal)
  picture.holders++
  return {
    load: () => (picture.address ??= downloadPicture(url, picture)),
    release() {
      if (--picture.holders === 0) picture.removal = setTimeout(remove, keepUnused, key)
    },
  }
}

function remove(key: string) {
  cache.get(key)?.address?.then(URL.revokeObjectURL, () => {})
  cache.delete(key)
}

async function downloadPicture(url: string, picture: CachedPicture): Promise<string> {
  const isSamePerson = holdPerson()
  await takeTurn()
  try {
    if (!picture.holders || !isSamePerson()) throw new Error('The picture is no longer needed')
    return URL.createObjectURL(await downloadFile(url))
  } catch (error) {
    picture.address = undefined
    throw error
  } finally {
    passTurn()
  }
}

async function takeTurn() {
  if (downloads < maxDownloads) downloads++
  else await new Promise<void>(start => waiting.push(start))
}

/** The latest request goes first: it is for what the user is looking at now. */
function passTurn() {
  const start = waiting.pop()
  if (start) start()
  else downloads--
}
