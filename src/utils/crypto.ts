/*
 * Passes on the two secure storage functions under a module of their own.
 */
import { secureStorage } from './storage'

export const { setSecure, getSecure } = secureStorage
