/*
 * Holds the app-wide state of connection, device and font size. Only the font size is stored; the
 * rest starts from its defaults at each launch.
 */
import { defineStore } from 'pinia'
import { systemInfo, type SystemInfo } from '@/kit/device'
import { storage } from '@/utils/storage'

interface AppState {
  isOnline: boolean
  largeFont: boolean
  systemInfo: SystemInfo | null
  statusBarHeight: number
}

export const useAppStore = defineStore('app', {
  state: (): AppState => ({ isOnline: true, largeFont: false, systemInfo: null, statusBarHeight: 0 }),

  actions: {
    initSystem() {
      try {
        this.systemInfo = systemInfo()
        this.statusBarHeight = this.systemInfo.statusBarHeight
      } catch (error) {
        console.warn('[appStore] initSystem failed', error)
      }
      // Stands after the `try`, so the font size is restored even if the device can't be read.
      // Anything but a stored `true` means off.
      this.largeFont = storage.getJSON('large_font') === true
    },

    setOnline(isOnline: boolean) {
      this.isOnline = isOnline
    },

    toggleLargeFont(largeFont: boolean) {
      this.largeFont = largeFont
      storage.setJSON('large_font', largeFont)
    },
  },
})
