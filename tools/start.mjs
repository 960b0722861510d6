// `npm start`: from a fresh checkout to the open window. This file runs before anything is installed.
import { existsSync } from 'node:fs'
import path from 'node:path'
import { endWithParent, runUntilEnd, say } from './children.mjs'
import { beginCloud, HOW_TO_SIGN_IN, openWindow } from './program.mjs'
import { ensurePackages, root } from './setup.mjs'

const CLOUD_PORT = 3002
const WEB_PORT = 5173
const CLOUD_PATIENCE_MS = 3000

/** What answers on a port of this computer: our cloud, another program, or nothing. */
async function whoAnswers(port) {
  try {
    const reply = await fetch(`http://localhost:${port}/health`, { signal: AbortSignal.timeout(CLOUD_PATIENCE_MS) })
    return (await reply.json()).name === 'quillon-local-cloud' ? 'cloud' : 'other'
  } catch (error) {
    return error.cause?.code === 'ECONNREFUSED' ? 'nobody' : 'other'
  }
}

async function shareCloud(build) {
  const [there, onWebPort] = await Promise.all([CLOUD_PORT, WEB_PORT].map(whoAnswers))
  if (there === 'cloud') return say(`A local cloud answers on port ${CLOUD_PORT} already.`)
  if (there === 'other') throw new Error(`Another program uses port ${CLOUD_PORT}.`)
  const web = { WEB_ROOT: path.join(build, 'web'), WEB_PORT: String(WEB_PORT) }
  if (onWebPort === 'other')
    say(`Another program uses port ${WEB_PORT}: the web pages, where a sign-in by browser ends, are left out.`)
  const isUp = await beginCloud({ PORT: String(CLOUD_PORT), ...(onWebPort === 'other' ? {} : web) })
  // Another run may have been faster.
  if (!isUp && (await whoAnswers(CLOUD_PORT)) !== 'cloud') throw new Error('The local cloud did not start.')
}

endWithParent()
await runUntilEnd(async () => {
  const settings = path.join(root, '.env')
  if (existsSync(settings)) process.loadEnvFile(settings)
  await ensurePackages()
  const { ensureBuild } = await import('./build.mjs')
  const build = await ensureBuild()
  await shareCloud(build)
  say(HOW_TO_SIGN_IN)
  return openWindow(build, process.argv.slice(2))
})
