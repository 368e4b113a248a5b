/**
 * What the phone itself can tell and do. An ability that only some devices have gets a module of its own beside this one
 * with the first page that needs it: Bluetooth, canvas export, location, scanning, payment.
 */
import { DeviceError } from './error'

/** 'none' when offline. */
export async function networkType(): Promise<string> {
  return navigator.onLine ? 'unknown' : 'none'
}

export function onNetworkChange(work: (type: string) => void): () => void {
  const tell = async () => work(await networkType())
  addEventListener('online', tell)
  addEventListener('offline', tell)
  return () => {
    removeEventListener('online', tell)
    removeEventListener('offline', tell)
  }
}

export async function copyText(text: string): Promise<void> {
  try {
    await navigator.clipboard.writeText(text)
  } catch (error) {
    throw new DeviceError(`setClipboardData:fail ${error}`)
  }
}

/** One short pulse, where the device has one. */
export function vibrate(): void {
  navigator.vibrate?.(30)
}

export function phoneCall(number: string): void {
  location.href = `tel:${number}`
}

export interface SystemInfo {
  platform: 'ios' | 'android' | 'other'
  language: string
  windowWidth: number
  windowHeight: number
  pixelRatio: number
  /** What the phone's own status bar covers of the page, in pixels. */
  statusBarHeight: number
}

export function systemInfo(): SystemInfo {
  return {
    platform: platform(),
    language: navigator.language,
    windowWidth: innerWidth,
    windowHeight: innerHeight,
    pixelRatio: devicePixelRatio,
    statusBarHeight: statusBarHeight(),
  }
}

function platform(): SystemInfo['platform'] {
  if (/android/i.test(navigator.userAgent)) return 'android'
  return /iphone|ipad/i.test(navigator.userAgent) ? 'ios' : 'other'
}

/** Only a style can ask for the safe area, so an element has to measure it. */
function statusBarHeight(): number {
  const probe = document.createElement('div')
  probe.style.cssText = 'position:fixed;visibility:hidden;height:env(safe-area-inset-top)'
  document.documentElement.append(probe)
  const height = probe.offsetHeight
  probe.remove()
  return height
}

export type Permission = 'granted' | 'refused' | 'unasked'

const permissionNames = { camera: 'camera', location: 'geolocation' } as const
const permissions = { granted: 'granted', denied: 'refused', prompt: 'unasked' } as const

export async function permission(scope: 'camera' | 'album' | 'location'): Promise<Permission> {
  // Pictures come through the system's own picker, which needs no leave.
  if (scope === 'album') return 'granted'
  try {
    const { state } = await navigator.permissions.query({ name: permissionNames[scope] })
    return permissions[state]
  } catch {
    return 'unasked'
  }
}

const unsupported = (call: string) => Promise.reject(new DeviceError(`${call}:fail unsupported platform`))

export const openAppSettings: () => Promise<void> = () => unsupported('openSetting')

/** Asks for leave to send messages of these templates; yields the answer by template, "accept" being a yes. */
export const askSubscription: (templateIds: string[]) => Promise<Record<string, string>> = () =>
  unsupported('requestSubscribeMessage')

/** Yields the one-time code with which the back end learns the person's phone number. */
export const askPhoneNumber: () => Promise<string> = () => unsupported('getPhoneNumber')
