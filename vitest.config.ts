/*
 * Splits the tests into three projects: plain Node, the app in happy-dom, and end-to-end tests
 * with a global setup. Page tests are sorted by their source text when this config loads, with
 * paths relative to the working directory, so it has to run from the project root.
 */
import { readdirSync, readFileSync } from 'node:fs'
import { join, sep } from 'node:path'
import { fileURLToPath } from 'node:url'
import vue from '@vitejs/plugin-vue'
import { defineConfig } from 'vitest/config'

// Set before any test runs, so that local dates and times do not depend on the machine's own zone.
process.env.TZ = 'Asia/Shanghai'

/**
 * Beside the pages, a test gets a DOM only if it imports the app harness.
 * Any other that needs one begins with the line `// @vitest-environment happy-dom`.
 */
const purePageTests = readdirSync('src/pages', { recursive: true, encoding: 'utf8' })
  .map(file => join('src/pages', file).replaceAll(sep, '/'))
  .filter(file => file.endsWith('.test.ts') && !readFileSync(file, 'utf8').includes(`/tests/app'`))

/**
 * The `node` project includes this list and the `app` project excludes it; otherwise a test such
 * as `src/lib/a.test.ts` would match both and run twice.
 */
const testsWithoutDom = ['{src/health,src/lib,server,scripts}/**/*.test.{ts,js}', ...purePageTests]

export default defineConfig({
  plugins: [vue()],
  resolve: { alias: { '@': fileURLToPath(new URL('src', import.meta.url)) } },
  test: {
    silent: 'passed-only',
    projects: [
      { extends: true, test: { name: 'node', environment: 'node', include: testsWithoutDom, testTimeout: 20_000 } },
      {
        extends: true,
        test: {
          name: 'app',
          environment: 'happy-dom',
          setupFiles: ['fake-indexeddb/auto'],
          include: ['{src,tests}/**/*.test.ts'],
          exclude: ['tests/e2e', ...testsWithoutDom],
          testTimeout: 20_000,
        },
      },
      {
        extends: true,
        test: {
          name: 'e2e',
          environment: 'node',
          include: ['tests/e2e/*.test.ts'],
          globalSetup: 'tests/e2e/build.ts',
          testTimeout: 60_000,
          hookTimeout: 60_000,
          expect: { poll: { timeout: 15_000 } },
        },
      },
    ],
  },
})
