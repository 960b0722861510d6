// `npm start`: from a fresh checkout to the open window. This file runs before anything is installed.
import { spawn } from 'node:child_process'
import { existsSync, readFileSync } from 'node:fs'
import path from 'node:path'
import { ensureBrowser, ensurePackages, root } from './setup.mjs'

const CLOUD_PORT = 3002
const WEB_PORT = 5173
const CLOUD_PATIENCE_MS = 3000
const ELECTRON_PATIENCE_MS = 8000
const say = (text) => console.log(`[start] ${text}`)

const children = new Set()
let ending = false
function end(code = 0) {
  if (ending) return
  ending = true
  // Each child ends its own children when its channel closes.
  for (const child of children) child.kill('SIGTERM')
  const wait = setInterval(() => {
    if (children.size === 0) process.exit(code)
  }, 20)
  setTimeout(() => {
    clearInterval(wait)
    for (const child of children) child.kill('SIGKILL')
    process.exit(code)
  }, 15_000)
}
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => end())

// npm may be killed without a word to us, even before this line: its script names it.
const parent = Number(process.env.QUILLON_PARENT) || process.ppid
delete process.env.QUILLON_PARENT
setInterval(() => {
  if (process.ppid !== parent) end()
}, 500).unref()

function begin(command, args, env = {}) {
  const child = spawn(command, args, {
    cwd: root,
    stdio: ['ignore', 'pipe', 'inherit', 'ipc'],
    env: { ...process.env, ...env },
  })
  child.stdout.pipe(process.stdout, { end: false })
  children.add(child)
  child.on('error', (error) => say(`${command} cannot be started: ${error.message}`))
  child.on('exit', () => children.delete(child))
  return child
}

/** What answers on a port of this computer: our cloud, another program, or nothing. */
async function whoAnswers(port) {
  try {
    const reply = await fetch(`http://localhost:${port}/health`, { signal: AbortSignal.timeout(CLOUD_PATIENCE_MS) })
    return (await reply.json()).name === 'quillon-local-cloud' ? 'cloud' : 'other'
  } catch (error) {
    return error.cause?.code === 'ECONNREFUSED' ? 'nobody' : 'other'
  }
}

async function startCloud(build) {
  const [there, onWebPort] = await Promise.all([CLOUD_PORT, WEB_PORT].map(whoAnswers))
  if (there === 'cloud') return say(`A local cloud answers on port ${CLOUD_PORT} already.`)
  if (there === 'other') throw new Error(`Another program uses port ${CLOUD_PORT}.`)
  const web = { WEB_ROOT: path.join(build, 'web'), WEB_PORT: String(WEB_PORT) }
  if (onWebPort === 'other')
    say(`Another program uses port ${WEB_PORT}: the web pages, where a sign-in by browser ends, are left out.`)
  const cloud = begin(process.execPath, ['--import', 'tsx', 'cloud/main.ts'], {
    PORT: String(CLOUD_PORT),
    ...(onWebPort === 'other' ? {} : web),
  })
  const isUp = await new Promise((done) => {
    cloud.once('message', () => done(true))
    cloud.once('exit', () => done(false))
  })
  // Another run may have been faster.
  if (!isUp && (await whoAnswers(CLOUD_PORT)) !== 'cloud') throw new Error('The local cloud did not start.')
  cloud.once('exit', () => {
    if (!ending) say('The local cloud has ended. Start again to have one.')
  })
}

function electronBinary() {
  const folder = path.join(root, 'node_modules', 'electron')
  const pathFile = path.join(folder, 'path.txt')
  const binary = existsSync(pathFile) && path.join(folder, 'dist', readFileSync(pathFile, 'utf8'))
  return binary && existsSync(binary) ? binary : undefined
}

const passedOn = process.argv.slice(2)

/** Electron where its binary is present and comes up; otherwise the runtime of our own. */
async function openWindow(build) {
  const wanted = process.env.QUILLON_RUNTIME
  const electron = wanted === 'own' ? undefined : electronBinary()
  if (electron) {
    const child = begin(electron, [...(process.getuid?.() === 0 ? ['--no-sandbox'] : []), build, ...passedOn])
    const outcome = await new Promise((done) => {
      child.stdout.on('data', (text) => String(text).includes('[desktop]') && done('up'))
      child.once('exit', (code) => done(code === 0 ? 'up' : 'ended'))
      child.once('error', () => done('ended'))
      if (wanted !== 'electron') setTimeout(() => done('silent'), ELECTRON_PATIENCE_MS)
    })
    if (outcome === 'up' || wanted === 'electron') return child
    say('Electron did not come up: going on with our own runtime.')
    child.kill('SIGKILL')
  } else if (wanted === 'electron') {
    throw new Error('Electron has no binary here. `npx install-electron` fetches it.')
  } else if (!wanted) {
    say('Running on our own runtime. `npx install-electron` fetches Electron, which is then used.')
  }
  const register = path.join(build, 'runtime', 'register.js')
  return begin(process.execPath, ['--import', register, path.join(build, 'main', 'main.js'), ...passedOn], {
    QUILLON_BROWSER: await ensureBrowser(),
  })
}

try {
  const settings = path.join(root, '.env')
  if (existsSync(settings)) process.loadEnvFile(settings)
  await ensurePackages()
  const { ensureBuild } = await import('./build.mjs')
  const build = await ensureBuild()
  await startCloud(build)
  say('Sign in as ada@acme.test (English) or lea@acme.test (French) with the password quillon-demo.')
  const program = await openWindow(build)
  if (program.exitCode === null) program.once('exit', (code) => end(code ?? 1))
  else end(program.exitCode)
} catch (error) {
  if (!ending) console.error(`[start] ${error.message}`)
  end(1)
}
