/**
 * Basic device information and services. A capability that only some devices have (Bluetooth, canvas export, location,
 * scanning, payment) gets its own module, with the first page that needs it.
 */
import { DeviceError } from './error'

/** 'none' when offline. */
export async function networkType(): Promise<string> {
  return navigator.onLine ? 'unknown' : 'none'
}

export function onNetworkChange(work: (type: string) => void): () => void {
  const notify = async () => work(await networkType())
  addEventListener('online', notify)
  addEventListener('offline', notify)
  return () => {
    removeEventListener('online', notify)
    removeEventListener('offline', notify)
  }
}

export async function copyText(text: string): Promise<void> {
  try {
    await navigator.clipboard.writeText(text)
  } catch (error) {
    throw new DeviceError(`setClipboardData:fail ${error}`)
  }
}

/** One short vibration, if the device supports it. */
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
  /** The height of the device's status bar over the page, in pixels. */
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

/** The safe area is only available in CSS, so it is measured with an element. */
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
  // Pictures come from the system's file picker, which needs no permission.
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

/** Asks for permission to send messages of these templates. Returns the answer for each; "accept" means yes. */
export const askSubscription: (templateIds: string[]) => Promise<Record<string, string>> = () =>
  unsupported('requestSubscribeMessage')

/** Returns a one-time code that the back end exchanges for the user's phone number. */
export const askPhoneNumber: () => Promise<string> = () => unsupported('getPhoneNumber')
