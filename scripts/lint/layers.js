/*
 * Judges imports and re-exports by the places of the two files involved. `locate` and
 * `locateImport` turn both ends into paths from the project's root, the entries of `restrictions`
 * compare them, and `layerRule` reports the first entry that refuses. Only paths and specifiers
 * count; the imported file is never opened.
 */
import { dirname, relative, resolve, sep } from 'node:path'

const root = resolve(import.meta.dirname, '../..')

/** The folders of `src`, highest layer first. What isn't listed (start-up code, `dev`) is above them all. */
const layers = [
  ['pages'],
  ['components', 'composables'],
  ['platform'],
  ['services', 'stores', 'utils', 'routes', 'settings'],
  ['health'],
  ['kit'],
  ['styles'],
  ['lib'],
]
/**
 * 0 is the highest layer and larger numbers lie lower. An unlisted folder gives -1, which puts it
 * above `pages`: `src/launch.ts` may import from a page, but a page may not import it.
 */
const depth = ({ folder }) => layers.findIndex(layer => layer.includes(folder))
const isIn = ({ folder }, ...folders) => folders.includes(folder)
const isSharedWithServer = to => isIn(to, 'lib', 'health', 'utils') || to.path === 'src/services/checkins/kinds'

/** An import gets the message of the first entry that forbids it. */
const restrictions = [
  {
    message: '`health` and `lib` hold plain functions: no Vue or Pinia.',
    forbids: (from, to) => isIn(from, 'health', 'lib') && /^(vue|pinia|vant|@vue)(\/|$)/.test(to.package ?? ''),
  },
  {
    message: 'The app imports nothing from outside `src`.',
    forbids: (from, to) => from.top === 'src' && !to.package && !['src', 'package.json'].includes(to.top),
  },
  {
    message:
      'The local back end imports only types from the app, and values from `lib`, `health`, `utils` and `kinds.ts`.',
    forbids: (from, to) => from.top === 'server' && to.top === 'src' && !to.typeOnly && !isSharedWithServer(to),
  },
  {
    message: '`health` imports only from `health` and `lib`.',
    forbids: (from, to) => isIn(from, 'health') && to.top === 'src' && !isIn(to, 'health', 'lib'),
  },
  {
    message: `Import only from the same layer or a lower one: ${layers.map(layer => layer.join(', ')).join(' → ')}.`,
    // `stores` importing `platform` compares 2 with 3 and is refused; `stores` importing
    // `services` compares 3 with 3 and passes.
    forbids: (from, to) => to.top === 'src' && depth(to) < depth(from),
  },
  {
    message: "Page families don't import from each other. Move what both need to a lower layer.",
    forbids: (from, to) => isIn(from, 'pages') && isIn(to, 'pages') && from.subfolder !== to.subfolder,
  },
  {
    message: 'Import from `@/services/checkins`: the other files of that folder are internal.',
    // The lookahead lets `checkins/index` through, and `@/services/checkins` itself lacks the
    // slash that the pattern needs.
    forbids: (from, to) =>
      isIn(from, 'pages', 'components', 'composables') && /^src\/services\/checkins\/(?!index$)/.test(to.path ?? ''),
  },
]

/**
 * `src/pages/water/water.ts` gives the folder `pages` and the subfolder `water`. Outside `src`
 * both stay undefined, so `server/utils` isn't mistaken for the app's `utils`.
 */
function locate(file) {
  const path = relative(root, file)
    .replaceAll(sep, '/')
    .replace(/\.(ts|vue)$/, '')
  const [top, folder, subfolder] = path.split('/')
  return top === 'src' ? { path, top, folder, subfolder } : { path, top }
}

function locateImport(source, importer) {
  if (source.startsWith('@/')) return locate(resolve(root, 'src', source.slice(2)))
  if (source.startsWith('.')) return locate(resolve(dirname(importer), source))
  return { package: source }
}

/** The ESLint rule that says which folder may import from which. */
export const layerRule = {
  create(context) {
    const from = locate(context.filename)
    function check({ source, importKind, exportKind }) {
      // An export without `from` has no source, and an `import()` of a computed path has no fixed
      // value to judge.
      if (!source?.value) return
      const to = { ...locateImport(source.value, context.filename), typeOnly: (importKind ?? exportKind) === 'type' }
      const broken = restrictions.find(({ forbids }) => forbids(from, to))
      if (broken) context.report({ node: source, message: broken.message })
    }
    return {
      ImportDeclaration: check,
      ExportNamedDeclaration: check,
      ExportAllDeclaration: check,
      ImportExpression: check,
    }
  },
}
