/** Lint and tests of some folders, without the type check and the end-to-end tests: npm run check -- src/health */
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { statSync } from 'node:fs'
import { join } from 'node:path'

const folders = process.argv.slice(2)
if (!folders.length) throw new Error('Name a folder: npm run check -- src/health')

async function passes(program: string, ...args: string[]): Promise<boolean> {
  const child = spawn(process.execPath, [join('node_modules', program), ...args], { stdio: 'inherit' })
  const [exitCode] = await once(child, 'exit')
  return exitCode === 0
}

// Vitest takes any file whose path contains the filter; without the slash, `src/kit` would also run `src/kitchen`.
const filters = folders.map(path => (statSync(path).isDirectory() ? join(path, '/') : path))

const results = await Promise.all([
  passes('eslint/bin/eslint.js', '--max-warnings=0', '--no-error-on-unmatched-pattern', ...folders),
  passes('prettier/bin/prettier.cjs', '--check', '--log-level=warn', ...folders),
  passes('vitest/vitest.mjs', 'run', '--project=!e2e', '--passWithNoTests', ...filters),
])
process.exitCode = results.every(Boolean) ? 0 : 1
