/*
 * Creates a new set of the app's Vite plugins per call.
 */
import { backEnd } from '../../server/plugin'
import { chunks } from './chunks'
import { contentSecurity } from './contentSecurity'
import { offline } from './offline'

export const plugins = () => [backEnd(), chunks(), contentSecurity(), offline()]
