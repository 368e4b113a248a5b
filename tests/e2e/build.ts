import type { TestProject } from 'vitest/node'
import { findChromium } from '../../scripts/chromium'
import { serveBuild } from '../../scripts/serveBuild'

declare module 'vitest' {
  interface ProvidedContext {
    address: string
  }
}

/** Runs once before all end-to-end tests: serves the production build with a fresh back end. */
export default async function setup(project: TestProject) {
  // Installs Chromium here if it is missing, so that the parallel test files don't all try to.
  findChromium()
  const { address, close } = await serveBuild()
  project.provide('address', address)
  return close
}
