// `npm run package`: installers for the platforms whose tools are at hand. With --validate, only its configuration
// is checked.
import { execFileSync } from 'node:child_process'
import { createRequire } from 'node:module'
import { ensurePackages, findOnPath } from './setup.mjs'

await ensurePackages()
const { register } = await import('tsx/esm/api')
register()
const require = createRequire(import.meta.url)

async function validate() {
  const { default: config } = await import('../electron-builder.config.ts')
  const { validateConfiguration } = require('app-builder-lib/out/util/config/config.js')
  const { DebugLogger } = require('builder-util')
  await validateConfiguration(config, new DebugLogger(false))
}

async function buildInstallers() {
  process.env.QUILLON_SOURCE_SHA ??= execFileSync('git', ['rev-parse', 'HEAD'], { encoding: 'utf8' }).trim()
  const { buildForPackaging } = await import('./build.mjs')
  await buildForPackaging()
  const { default: config } = await import('../electron-builder.config.ts')
  const { build } = await import('electron-builder')
  const { platform } = process
  // An empty list stands for the installers that the configuration names.
  await build({
    config,
    publish: 'never',
    ...(platform === 'darwin' && { mac: [] }),
    ...(platform !== 'win32' && { linux: [] }),
    ...((platform !== 'linux' || findOnPath(['wine'])) && { win: [] }),
  })
}

try {
  await (process.argv.includes('--validate') ? validate() : buildInstallers())
} catch (error) {
  console.error(`[package] ${error.message}`)
  if (['ENOTFOUND', 'EAI_AGAIN', 'ECONNREFUSED', 'ETIMEDOUT'].includes(error.code))
    console.error('[package] Electron and the tools that make installers are downloaded, which failed here.')
  process.exit(1)
}
