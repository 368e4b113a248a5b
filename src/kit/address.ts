import type { Query } from './runtime'

/** The app's route table adds `page` and `tab` to this interface, so the runtime knows the paths without importing it. */
// eslint-disable-next-line @typescript-eslint/no-empty-object-type
export interface AppPaths {}

export type PagePath = AppPaths['page']
export type TabPath = AppPaths['tab']

declare const pathOfAddress: unique symbol

/** A page's path, or the result of `pageAddress`. A query that is put together by hand isn't one. */
export type Address<Path extends PagePath = PagePath> = Path | (string & { [pathOfAddress]: Path })

/** Builds "/pages/water/water?cup=250". Values are encoded; null and undefined are left out. */
export function pageAddress<Path extends PagePath>(
  path: Path,
  query: Record<string, string | number | null | undefined>,
): Address<Path> {
  const pairs = Object.entries(query).flatMap(([name, value]) =>
    value === undefined || value === null ? [] : `${encodeURIComponent(name)}=${encodeURIComponent(value)}`,
  )
  return (pairs.length ? `${path}?${pairs.join('&')}` : path) as Address<Path>
}

export interface ParsedAddress {
  /** Without the leading "/". */
  path: string
  query: Query
}

function decoded(text: string): string {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** The only place where query values are decoded. */
export function parseAddress(url: string): ParsedAddress {
  const [path = '', ...rest] = url.split('?')
  const pairs = rest
    .join('?')
    .split('&')
    .filter(Boolean)
    .map(pair => {
      const at = pair.indexOf('=')
      return at < 0 ? [decoded(pair), ''] : [decoded(pair.slice(0, at)), decoded(pair.slice(at + 1))]
    })
  return { path: path.replace(/^\//, ''), query: Object.fromEntries(pairs) as Query }
}
