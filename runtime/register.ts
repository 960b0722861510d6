// For `node --import`: whoever asks for `electron` gets the runtime beside this file, by import or by require.
import Module, { register } from 'node:module'
import * as runtime from './electron.ts'

register('./hooks.js', import.meta.url)

const loader = Module as unknown as { _load: (request: string, ...rest: unknown[]) => unknown }
const load = loader._load
loader._load = function (request, ...rest) {
  return request === 'electron' ? runtime : load.call(this, request, ...rest)
}

// Whoever started the program is gone: nothing may stay behind.
process.on('disconnect', () => runtime.app.quit())
