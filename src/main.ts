import { keepAppFiles } from './kit/offline'
import { startApp } from './start'

void startApp('#app').then(keepAppFiles)
