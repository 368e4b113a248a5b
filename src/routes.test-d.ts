// Nothing here runs: `npm run types` fails when one of the marked lines is accepted.
import { pageAddress } from './kit/address'
import { navigateTo, prefetchPages, redirectTo, reLaunch, switchTab } from './kit/navigator'
import { onShareAppMessage } from './kit/page'
import { openPage } from './utils/router'

declare const text: string

// @ts-expect-error mistyped path
openPage('/pages/water/watr')
// @ts-expect-error mistyped path
pageAddress('/pages/water/watr', {})
// @ts-expect-error mistyped path
onShareAppMessage(() => ({ path: '/pages/water/watr' }))
// @ts-expect-error no leading slash
await prefetchPages(['pages/water/water'])
// @ts-expect-error query built by hand
await navigateTo(`/pages/water/water?cup=${text}`)
// @ts-expect-error unchecked text
await redirectTo(text)
// @ts-expect-error unchecked text
await reLaunch(text)
// @ts-expect-error not a tab page
await switchTab('/pages/water/water')
// @ts-expect-error not a tab page
await switchTab(pageAddress('/pages/water/water', { cup: 250 }))
