/*
 * Starts the app with the selector `#app` and ignores the result.
 */
import { startApp } from './start'

void startApp('#app')
