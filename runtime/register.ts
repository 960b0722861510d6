// For `node --import`. The program finds the runtime as its `electron` package; libraries that require Electron get it here.
import Module from 'node:module'
import * as runtime from './electron.ts'

const loader = Module as unknown as { _load: (request: string, ...rest: unknown[]) => unknown }
const load = loader._load
loader._load = function (request, ...rest) {
  return request === 'electron' ? runtime : load.call(this, request, ...rest)
}

// Whoever started the program is gone: nothing may stay behind.
process.on('disconnect', () => runtime.app.quit())
