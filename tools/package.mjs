// `npm run package`: installers for the platforms whose tools are at hand. With --validate, only its configuration
// is checked.
import { execFileSync } from 'node:child_process'
import { createRequire } from 'node:module'
import { register } from 'tsx/esm/api'
import { ensurePackages } from './setup.mjs'

ensurePackages()
register()
const require = createRequire(import.meta.url)

if (process.argv.includes('--validate')) {
  const { default: config } = await import('../electron-builder.config.ts')
  const { validateConfiguration } = require('app-builder-lib/out/util/config/config.js')
  const { DebugLogger } = require('builder-util')
  await validateConfiguration(config, new DebugLogger(false))
} else {
  process.env.QUILLON_SOURCE_SHA ??= execFileSync('git', ['rev-parse', 'HEAD'], { encoding: 'utf8' }).trim()
  const { buildForPackaging } = await import('./build.mjs')
  await buildForPackaging()
  const { default: config } = await import('../electron-builder.config.ts')
  const { build } = await import('electron-builder')
  await build({ config, publish: 'never' })
}
