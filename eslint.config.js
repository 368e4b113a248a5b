import js from '@eslint/js'
import prettier from 'eslint-config-prettier'
import vue from 'eslint-plugin-vue'
import { defineConfig, globalIgnores } from 'eslint/config'
import ts from 'typescript-eslint'
import { direction, noCircles } from './scripts/lint/rooms.js'

const onlyThroughThePhone = [
  { name: 'setTimeout', message: 'Use `later` of `useTimers`: it ends with the page.' },
  { name: 'setInterval', message: 'Use `every` of `useTimers`: it ends with the page.' },
  { name: 'fetch', message: 'Call a function of `services`.' },
  { name: 'localStorage', message: 'Use `storage` of `@/utils/storage`.' },
  { name: 'sessionStorage', message: 'Use `storage` of `@/utils/storage`.' },
]

export default defineConfig(
  globalIgnores(['dist', '.data', 'screens']),
  js.configs.recommended,
  ts.configs.strict,
  vue.configs['flat/recommended'],
  { files: ['**/*.vue'], languageOptions: { parserOptions: { parser: ts.parser } } },
  {
    files: ['**/*.{ts,vue}'],
    plugins: { rooms: { rules: { direction, 'no-circles': noCircles } } },
    rules: {
      'no-undef': 'off',
      'rooms/direction': 'error',
      'rooms/no-circles': 'error',
    },
  },
  { files: ['**/*.test.ts'], rules: { 'rooms/direction': 'off' } },
  {
    files: ['src/{pages,components}/**/*.{ts,vue}'],
    ignores: ['**/*.test.ts'],
    rules: {
      'no-restricted-globals': ['error', ...onlyThroughThePhone],
      'no-restricted-properties': [
        'error',
        ...onlyThroughThePhone.flatMap(({ name, message }) =>
          ['window', 'globalThis'].map(object => ({ object, property: name, message })),
        ),
      ],
    },
  },
  { files: ['**/*.vue'], rules: { 'vue/require-default-prop': 'off' } },
  // A page is named after its route.
  { files: ['src/{pages,dev}/**/*.vue', 'src/App.vue'], rules: { 'vue/multi-word-component-names': 'off' } },
  // The phone hands its page objects down to be filled in.
  { files: ['src/kit/**/*.vue'], rules: { 'vue/no-mutating-props': ['error', { shallowOnly: true }] } },
  // These run in a browser.
  { files: ['**/*.worker.js', 'scripts/probe.js'], rules: { 'no-undef': 'off' } },
  prettier,
)
