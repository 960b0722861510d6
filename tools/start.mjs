// `npm start`: from a fresh checkout to the open window. This file runs before anything is installed.
import { spawn } from 'node:child_process'
import { existsSync, readFileSync } from 'node:fs'
import path from 'node:path'
import { ensureBrowser, ensurePackages } from './setup.mjs'

const CLOUD_PORT = 3002
const ELECTRON_PATIENCE_MS = 8000
const root = path.join(import.meta.dirname, '..')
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

// npm may be killed without a word to us.
const parent = process.ppid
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

/** Whether our cloud answers on its port; another program there is an error that we can name. */
async function cloudAnswers() {
  try {
    const { name } = await (await fetch(`http://127.0.0.1:${CLOUD_PORT}/health`)).json()
    if (name === 'quillon-local-cloud') return true
  } catch (error) {
    if (error.cause?.code === 'ECONNREFUSED') return false
  }
  throw new Error(`Another program uses port ${CLOUD_PORT}.`)
}

async function startCloud(build) {
  if (await cloudAnswers()) return say(`A local cloud answers on port ${CLOUD_PORT} already.`)
  const cloud = begin(process.execPath, ['--import', 'tsx', 'cloud/main.ts'], {
    PORT: String(CLOUD_PORT),
    WEB_ROOT: path.join(build, 'web'),
  })
  await new Promise((up, fail) => {
    cloud.once('message', up)
    cloud.once('exit', () => fail(new Error('The local cloud did not start.')))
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
async function openWindow(build, browser) {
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
    QUILLON_BROWSER: browser,
  })
}

try {
  const settings = path.join(root, '.env')
  if (existsSync(settings)) process.loadEnvFile(settings)
  ensurePackages()
  const browser = ensureBrowser()
  const { ensureBuild } = await import('./build.mjs')
  const build = await ensureBuild()
  await startCloud(build)
  say('Sign in as ada@acme.test (English) or lea@acme.test (French) with the password quillon-demo.')
  const program = await openWindow(build, browser)
  if (program.exitCode === null) program.once('exit', (code) => end(code ?? 0))
  else end(program.exitCode)
} catch (error) {
  console.error(`[start] ${error.message}`)
  end(1)
}
