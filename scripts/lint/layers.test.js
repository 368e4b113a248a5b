/*
 * Lints one-line sources with the layer rule, each as if it stood in the file that its row names.
 * The rule looks only at paths, so these files needn't exist. The names are relative and resolve
 * against the working directory, which must therefore be the project's root.
 */
import { Linter } from 'eslint'
import ts from 'typescript-eslint'
import { expect, it } from 'vitest'
import { layerRule } from './layers.js'

/**
 * The TypeScript parser is needed for `import type`, which ESLint's default parser rejects.
 */
const config = {
  files: ['**/*.ts'],
  languageOptions: { parser: ts.parser },
  plugins: { local: { rules: { layers: layerRule } } },
  rules: { 'local/layers': 'error' },
}

// Some rows differ in one point to mark a limit: `server/app.ts` may take the type `User` from a
// store, but not import the store for its values.
it.each([
  ['src/pages/water/water.ts', `import '@/components/CardBox.vue'`, true],
  ['src/pages/water/water.ts', `import './waterCups'`, true],
  ['src/pages/water/water.ts', `import '../sleep/hours'`, false],
  ['src/pages/water/water.ts', `import '@/launch'`, false],
  ['src/pages/water/water.ts', `import '@/services/checkins'`, true],
  ['src/pages/water/water.ts', `import '@/services/checkins/upload'`, false],
  ['src/composables/useDay.ts', `import '../services/checkins/upload'`, false],
  ['src/launch.ts', `import './services/checkins/upload'`, true],
  ['src/components/CardBox.ts', `import '@/pages/water/water.vue'`, false],
  ['src/stores/user.ts', `import '@/services/http'`, true],
  ['src/stores/user.ts', `import '../platform/auth'`, false],
  ['src/utils/dates.ts', `const load = () => import('@/composables/useDay')`, false],
  ['src/utils/healthRecord/index.ts', `export * from '../dates'`, true],
  ['src/health/body/bmi.ts', `import '@/lib/numbers'`, true],
  ['src/health/body/bmi.ts', `import '@/kit/storage'`, false],
  ['src/health/body/bmi.ts', `import 'vue'`, false],
  ['src/kit/device.ts', `import '../settings'`, false],
  ['src/kit/device.ts', `import '@/health/levels'`, false],
  ['src/kit/device.ts', `import '@/lib/json'`, true],
  ['src/kit/device.ts', `import 'idb'`, true],
  ['src/lib/json.ts', `import '@/kit/storage'`, false],
  ['src/start.ts', `import './App.vue'`, true],
  ['src/start.ts', `import '../server/app'`, false],
  ['server/app.ts', `import '../src/stores/user'`, false],
  ['server/app.ts', `import type { User } from '../src/stores/user'`, true],
  ['server/app.ts', `import '../src/utils/dates'`, true],
])('in %s, %s is allowed: %s', (filename, code, allowed) => {
  // Compares the whole list, so a parse error, which carries no rule's name, also fails a row that
  // is allowed.
  expect(new Linter().verify(code, config, filename).map(({ ruleId }) => ruleId)).toEqual(
    allowed ? [] : ['local/layers'],
  )
})
