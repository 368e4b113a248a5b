import { backEnd } from '../../server/plugin'
import { contentSecurity } from './contentSecurity'
import { offline } from './offline'

export const plugins = () => [backEnd(), contentSecurity(), offline()]
