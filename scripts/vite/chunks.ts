import type { Plugin, Rolldown } from 'vite'

/** The pages, and the code that holds their file names. */
const changesWithPages = /\/(index\.html|src\/(main|start)\.ts|src\/pages\/)/

/** Tabs and sheets make up most of a large page. Each gets a file of its own, which still loads with the page. */
const largePart = /\/src\/pages\/.*(Tab|Sheet)\.vue$/

/** Whether loading `root` loads this module too. An `import()` doesn't count. */
function loadsWith(root: string, id: string, graph: Rolldown.ChunkingContext): boolean {
  const importers = new Set([id])
  for (const module of importers) {
    if (module.endsWith(root)) return true
    for (const importer of graph.getModuleInfo(module)?.importers ?? []) importers.add(importer)
  }
  return false
}

/** One file for all the shared code that `root` needs, however many other pages use parts of it. */
const sharedCodeOf = (root: string): Rolldown.CodeSplittingGroup => ({
  debugName: root,
  test: id => !changesWithPages.test(id),
  name: (id, graph) => (loadsWith(root, id, graph) ? root : null),
})

/**
 * Splits the build so that an update downloads little. A file is named by its hash, so a change also renames every
 * file that imports it. The code that all pages import must therefore not be in the file that names the pages.
 */
export const chunks = (): Plugin => ({
  name: 'chunks',
  apply: 'build',
  config: () => ({
    build: {
      // A browser that can't preload modules only starts a little later.
      modulePreload: { polyfill: false },
      rolldownOptions: {
        output: {
          // Short names, because every update downloads two lists of them: the page table and the service worker.
          chunkFileNames: 'assets/[hash].js',
          assetFileNames: 'assets/[hash][extname]',
          codeSplitting: { groups: [sharedCodeOf('src/main.ts'), sharedCodeOf('src/pages/index/index.vue')] },
        },
      },
    },
  }),
  moduleParsed({ id }) {
    if (largePart.test(id)) this.emitFile({ type: 'chunk', id })
  },
})
