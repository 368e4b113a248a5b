/*
 * Passes one-line sources to ESLint's `Linter` under the file name of each row and checks whether
 * `direction` reports them. `noCircles` isn't tested here, as it would need real files.
 */
import { Linter } from 'eslint'
import { expect, it } from 'vitest'
import { direction } from './rooms.js'

/**
 * No parser is set, so the rows must be plain JavaScript: an `import type` would end in a parse
 * error instead of a verdict.
 */
const config = {
  files: ['**/*.ts'],
  plugins: { rooms: { rules: { direction } } },
  rules: { 'rooms/direction': 'error' },
}

it.each([
  ['src/pages/water/water.ts', `import '@/components/CardBox.vue'`, true],
  ['src/pages/water/water.ts', `import './waterCups'`, true],
  ['src/pages/water/water.ts', `import '../sleep/hours'`, false],
  ['src/components/CardBox.ts', `import '@/pages/water/water.vue'`, false],
  ['src/stores/user.ts', `import '@/services/http'`, true],
  ['src/stores/user.ts', `import '../platform/auth'`, false],
  ['src/utils/dates.ts', `const load = () => import('@/composables/useDay')`, false],
  ['src/utils/healthRecord/index.ts', `export * from '../dates'`, true],
  ['src/kit/device.ts', `import '../settings'`, false],
  ['src/kit/device.ts', `import 'idb'`, true],
  ['src/start.ts', `import './App.vue'`, true],
  ['src/start.ts', `import '../server/app'`, false],
  ['server/app.ts', `import '../src/stores/user'`, false],
  ['server/app.ts', `import '../src/utils/dates'`, true],
])('in %s, %s: %s', (filename, code, allowed) => {
  expect(new Linter().verify(code, config, filename).map(({ ruleId }) => ruleId)).toEqual(
    allowed ? [] : ['rooms/direction'],
  )
})
