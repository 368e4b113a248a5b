/*
 * Finds a Chromium or Chrome on the machine and launches it for Playwright, whose core package
 * brings no browser along. The path in CHROMIUM comes first, then the search through PATH and the
 * usual places, and last an installation with apt-get.
 */
import { execFileSync } from 'node:child_process'
import { accessSync, constants } from 'node:fs'
import { delimiter, join } from 'node:path'
import { chromium, type Browser } from 'playwright-core'

const names = ['chromium', 'google-chrome', 'google-chrome-stable', 'chromium-browser', 'chrome.exe']
const usualPlaces = [
  '/Applications/Google Chrome.app/Contents/MacOS/Google Chrome',
  'C:\\Program Files\\Google\\Chrome\\Application\\chrome.exe',
]
const packages = ['chromium', 'fonts-noto-cjk', 'fonts-noto-color-emoji']

function isExecutable(file: string): boolean {
  try {
    accessSync(file, constants.X_OK)
    return true
  } catch {
    return false
  }
}

/**
 * Searches name by name, not folder by folder: `chromium` in the last folder of PATH is taken
 * before `google-chrome` in the first.
 */
function findInstalled(): string | undefined {
  const folders = (process.env.PATH ?? '').split(delimiter)
  return [...names.flatMap(name => folders.map(folder => join(folder, name))), ...usualPlaces].find(isExecutable)
}

function install(): string | undefined {
  // Windows has no `getuid`, so the optional call gives undefined there and nothing is installed.
  if (process.getuid?.() !== 0 || !isExecutable('/usr/bin/apt-get')) return undefined
  console.log(`Installing ${packages.join(', ')} …`)
  const options = { stdio: 'inherit', env: { ...process.env, DEBIAN_FRONTEND: 'noninteractive' } } as const
  execFileSync('apt-get', ['update', '-qq'], options)
  execFileSync('apt-get', ['install', '-qq', '-y', '--no-install-recommends', ...packages], options)
  // Searches again, because apt-get doesn't tell where it put the program.
  return findInstalled()
}

/** The machine's Chromium or Chrome; when it is missing and we run as root, it is installed first. */
export function findChromium(): string {
  const found = process.env.CHROMIUM || findInstalled() || install()
  if (found) return found
  throw new Error('Found no Chromium. Install Chromium or Google Chrome, or set CHROMIUM to the path of its program.')
}

export const openBrowser = (): Promise<Browser> =>
  chromium.launch({
    executablePath: findChromium(),
    args: ['--disable-background-networking', '--disable-component-update', '--disable-sync', '--no-first-run'],
  })
