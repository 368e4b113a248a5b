import type { TestProject } from 'vitest/node'
import { findChromium } from '../../scripts/chromium'
import { serveBuild } from '../../scripts/serveBuild'

declare module 'vitest' {
  interface ProvidedContext {
    address: string
  }
}

/** Before the first road: the production build, served with a fresh back end. */
export default async function setup(project: TestProject) {
  // Installed here where it is missing: the test files run side by side and must not all begin to.
  findChromium()
  const { address, close } = await serveBuild()
  project.provide('address', address)
  return close
}
