/*
 * Sets up linting as a list of entries in which a later one overrides an earlier one for the files
 * that both match. The recommended sets come first, then a block for `.ts` and `.vue` files with
 * typed promise checks, import order, cycles and the layer rule. Entries for single folders or
 * kinds of file then loosen or tighten rules. `prettier` must stay last, because it switches off
 * formatting rules that the sets before it turn on.
 */
import js from '@eslint/js'
import prettier from 'eslint-config-prettier'
import { createNodeResolver, importX } from 'eslint-plugin-import-x'
import vue from 'eslint-plugin-vue'
import { defineConfig, globalIgnores } from 'eslint/config'
import ts from 'typescript-eslint'
import { layerRule } from './scripts/lint/layers.js'

/**
 * Pages and components are refused these names in two ways: as bare globals, and as properties of
 * `window` and `globalThis`. So `fetch` here also yields entries for `window.fetch` and
 * `globalThis.fetch` with the same message, and a new name needs adding only once.
 */
const restrictedInPages = [
  { name: 'setTimeout', message: 'Use `later` of `useTimers`: it ends with the page.' },
  { name: 'setInterval', message: 'Use `every` of `useTimers`: it ends with the page.' },
  { name: 'fetch', message: 'Call a function of `services`.' },
  { name: 'localStorage', message: 'Use `storage` of `@/utils/storage`.' },
  { name: 'sessionStorage', message: 'Use `storage` of `@/utils/storage`.' },
]

/** Packages, then `@/`, then relative paths. Imports without names, such as style sheets, stay where they are. */
const importOrder = {
  groups: ['builtin', 'external', 'internal', 'parent', ['sibling', 'index']],
  alphabetize: { order: 'asc', caseInsensitive: true },
}

/**
 * `projectService` supplies the types that the two promise rules need. `internal-regex` makes `@/`
 * imports count as `internal`, the group that `importOrder` puts after packages; without it they
 * could not be told apart by that prefix.
 */
export default defineConfig(
  globalIgnores(['dist', '.data', 'screens']),
  js.configs.recommended,
  ts.configs.strict,
  vue.configs['flat/recommended'],
  {
    files: ['**/*.{ts,vue}'],
    languageOptions: { parserOptions: { parser: ts.parser, projectService: true, extraFileExtensions: ['.vue'] } },
    plugins: { 'import-x': importX, local: { rules: { layers: layerRule } } },
    settings: {
      'import-x/extensions': ['.ts', '.vue'],
      'import-x/parsers': { 'vue-eslint-parser': ['.vue'] },
      'import-x/internal-regex': '^@/',
      'import-x/resolver-next': [
        createNodeResolver({ extensions: ['.ts'], tsconfig: { configFile: `${import.meta.dirname}/tsconfig.json` } }),
      ],
    },
    rules: {
      'no-undef': 'off',
      '@typescript-eslint/no-floating-promises': 'error',
      '@typescript-eslint/no-misused-promises': ['error', { checksVoidReturn: false }],
      // An `import()` runs after both modules have loaded, so it closes no circle.
      'import-x/no-cycle': ['error', { ignoreExternal: true, allowUnsafeDynamicCyclicDependency: true }],
      'import-x/order': ['error', importOrder],
      'local/layers': 'error',
    },
  },
  { files: ['**/*.test.ts'], rules: { 'local/layers': 'off' } },
  {
    files: ['src/{pages,components}/**/*.{ts,vue}'],
    ignores: ['**/*.test.ts'],
    rules: {
      'no-restricted-globals': ['error', ...restrictedInPages],
      'no-restricted-properties': [
        'error',
        ...restrictedInPages.flatMap(({ name, message }) =>
          ['window', 'globalThis'].map(object => ({ object, property: name, message })),
        ),
      ],
    },
  },
  { files: ['**/*.vue'], rules: { 'vue/require-default-prop': 'off', 'vue/no-undef-components': 'error' } },
  // A page is named after its route.
  { files: ['src/{pages,dev}/**/*.vue', 'src/App.vue'], rules: { 'vue/multi-word-component-names': 'off' } },
  // The runtime's components fill in the page objects that they get as props.
  { files: ['src/kit/**/*.vue'], rules: { 'vue/no-mutating-props': ['error', { shallowOnly: true }] } },
  // These run in a browser.
  { files: ['**/*.worker.js', 'scripts/probe.js'], rules: { 'no-undef': 'off' } },
  prettier,
)
