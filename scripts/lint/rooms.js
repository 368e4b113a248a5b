/*
 * Offers two ESLint rules about imports. `direction` compares the floors of the importing and the
 * imported file by their paths alone. `noCircles` reads files from disk and follows their imports
 * through `services`, `stores` and `utils` until one leads back to the linted file.
 */
import { existsSync, readFileSync } from 'node:fs'
import { dirname, join, relative, resolve } from 'node:path'

const root = resolve(import.meta.dirname, '../..')

/** A room imports from its own floor and from those below it. Files that stand alone in `src` are on top. */
const floors = new Map([
  ['lib', -1],
  ['kit', 0],
  ['health', 0],
  ['settings', 1],
  ['routes', 1],
  ['services', 1],
  ['stores', 1],
  ['utils', 1],
  ['platform', 2],
  ['components', 3],
  ['composables', 3],
  ['pages', 4],
])
const order = 'page → component, composable → platform → service, util, store → kit'
const withoutCircles = /^src\/(services|stores|utils)\//

/** The file behind an import as a path from the project's root, or undefined for a package. */
function target(file, source) {
  if (source.startsWith('@/')) return `src/${source.slice(2)}`
  if (source.startsWith('.')) return relative(root, join(root, dirname(file), source))
}

function place(path) {
  const [top, room, family] = path.replace(/\.(ts|vue)$/, '').split('/')
  // The extension is cut off first, so `src/settings.ts` and `@/settings` are the same room. An
  // unlisted room gets 5, one above `pages`.
  return { top, room, family, floor: floors.get(room) ?? 5 }
}

function refusal(file, path, typeOnly) {
  const from = place(file)
  const to = place(path)
  if (to.top !== 'src')
    return from.top === 'src' && to.top !== 'package.json' && 'The app imports nothing from outside `src`.'
  if (from.top === 'server')
    return (
      !typeOnly &&
      !['utils', 'health', 'lib'].includes(to.room) &&
      'The local back end takes only types and `utils` from the app.'
    )
  // `styles` has no floor and would count as 5, so it must pass before the floors are compared.
  if (from.top !== 'src' || to.room === 'styles') return false
  if (to.floor > from.floor) return `Imports run one way: ${order}.`
  return (
    from.room === 'pages' &&
    to.room === 'pages' &&
    from.family !== to.family &&
    'What a second page family needs moves up into a shared room.'
  )
}

export const direction = {
  create(context) {
    const file = relative(root, context.filename)
    const check = node => {
      const path = node.source?.value && target(file, node.source.value)
      const message = path && refusal(file, path, (node.importKind ?? node.exportKind) === 'type')
      if (message) context.report({ node: node.source, message })
    }
    return {
      ImportDeclaration: check,
      ExportNamedDeclaration: check,
      ExportAllDeclaration: check,
      ImportExpression: check,
    }
  },
}

/**
 * Matches static imports and re-exports at the start of a line. `import type` is skipped, but
 * `import { type User }` still counts; an `import()` doesn't match.
 */
const valueImport =
  /^\s*(?:import|export)\s+(?!type\s)(?:[\w$]+\s*,?\s*)?(?:\{[^}]*\}|\*(?:\s+as\s+[\w$]+)?)?\s*(?:from\s*)?['"]([^'"]+)['"]/gm

/**
 * The test for an extension keeps a folder such as `src/utils/healthRecord`, which exists too,
 * from being taken instead of its `index.ts`.
 */
const fileOf = path =>
  [path, `${path}.ts`, `${path}/index.ts`].find(name => /\.\w+$/.test(name) && existsSync(join(root, name)))

function importsOf(file) {
  const sources = [...readFileSync(join(root, file), 'utf8').matchAll(valueImport)].map(match => match[1])
  return sources.map(source => fileOf(target(file, source) ?? '')).filter(path => path && withoutCircles.test(path))
}

/** The way from a file along its imports back to itself. */
function circle(start, file = start, way = [start], seen = new Set()) {
  for (const next of importsOf(file)) {
    if (next === start) return [...way, start]
    if (seen.has(next)) continue
    // Shared by all branches, so a file that didn't lead back is not searched twice, and a circle
    // without `start` can't trap the search.
    seen.add(next)
    const found = circle(start, next, [...way, next], seen)
    if (found) return found
  }
}

export const noCircles = {
  create(context) {
    const file = relative(root, context.filename)
    return {
      Program(node) {
        const way = withoutCircles.test(file) && circle(file)
        if (way) context.report({ node, message: `These import each other in a circle: ${way.join(' → ')}.` })
      },
    }
  },
}
