import type { TestProject } from 'vitest/node'
import { serveBuild } from '../../scripts/serveBuild'

declare module 'vitest' {
  interface ProvidedContext {
    address: string
  }
}

/** Before the first road: the production build, served with a fresh back end. */
export default async function setup(project: TestProject) {
  const { address, close } = await serveBuild()
  project.provide('address', address)
  return close
}
