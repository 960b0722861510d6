// What `npm start` and `npm run dev` have in common: the local cloud and the window.
import { existsSync, readFileSync } from 'node:fs'
import path from 'node:path'
import { begin, isEnding, say } from './children.mjs'
import { ensureBrowser, root } from './setup.mjs'

const ELECTRON_PATIENCE_MS = 8000

export const HOW_TO_SIGN_IN =
  'Sign in as ada@acme.test (English) or lea@acme.test (French) with the password quillon-demo.'

/** Gives the addresses of a cloud of its own, or nothing when it did not come up. */
export async function beginCloud(env) {
  const cloud = begin(process.execPath, ['--import', 'tsx', 'cloud/main.ts'], env)
  const addresses = await new Promise((done) => {
    cloud.once('message', done)
    cloud.once('exit', () => done(undefined))
  })
  cloud.once('exit', () => {
    if (!isEnding()) say('The local cloud has ended. Start again to have one.')
  })
  return addresses
}

function electronBinary() {
  const folder = path.join(root, 'node_modules', 'electron')
  const pathFile = path.join(folder, 'path.txt')
  const binary = existsSync(pathFile) && path.join(folder, 'dist', readFileSync(pathFile, 'utf8'))
  return binary && existsSync(binary) ? binary : undefined
}

/** Electron where its binary is present and comes up; otherwise the runtime of our own. */
export async function openWindow(build, passedOn, env = {}) {
  const wanted = process.env.QUILLON_RUNTIME
  const electron = wanted === 'own' ? undefined : electronBinary()
  if (electron) {
    const child = begin(electron, [...(process.getuid?.() === 0 ? ['--no-sandbox'] : []), build, ...passedOn], env)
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
    ...env,
    QUILLON_BROWSER: await ensureBrowser(),
  })
}
