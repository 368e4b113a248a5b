import type { Plugin } from 'vite'

function policy(serverOrigin: string): string {
  const server = serverOrigin && new URL(serverOrigin).origin
  return Object.entries({
    'default-src': `'self'`,
    'script-src': `'self'`,
    'style-src': `'self' 'unsafe-inline'`,
    'img-src': `'self' data: blob: https: ${server}`,
    'connect-src': `'self' data: blob: ${server}`,
    'worker-src': `'self'`,
    // A downloaded PDF's window inherits this policy, and some browsers show the PDF there as an object.
    'object-src': 'blob:',
    'base-uri': `'none'`,
    'form-action': `'none'`,
  })
    .map(([name, sources]) => `${name} ${sources.trim()}`)
    .join('; ')
}

/** The built app may run only its own scripts, and connect only to its back end. */
export function contentSecurity(): Plugin {
  let content = ''
  return {
    name: 'content-security',
    apply: 'build',
    configResolved: ({ env }) => {
      content = policy(env.VITE_SERVER_ORIGIN ?? '')
    },
    transformIndexHtml: () => [
      { tag: 'meta', attrs: { 'http-equiv': 'Content-Security-Policy', content }, injectTo: 'head-prepend' },
    ],
  }
}
