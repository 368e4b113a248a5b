import type { Query } from './runtime'

export interface Address {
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

/** Reads "/pages/water/water?cup=250". The one place where query values are decoded. */
export function parseAddress(url: string): Address {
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

export function formatAddress({ path, query }: Address): string {
  const pairs = Object.entries(query).map(([name, value]) => `${encodeURIComponent(name)}=${encodeURIComponent(value)}`)
  return `/${path}${pairs.length ? `?${pairs.join('&')}` : ''}`
}
