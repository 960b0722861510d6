// The programs that a start script runs: they share its output, and end with it. Runs before anything is installed.
import { spawn } from 'node:child_process'
import path from 'node:path'
import { root } from './setup.mjs'

const name = path.basename(process.argv[1], '.mjs')
export const say = (text) => console.log(`[${name}] ${text}`)

const children = new Set()
let ending = false
let cleanUp = () => {}
export const isEnding = () => ending

/** What is left to do once all children are gone. */
export function atEnd(work) {
  cleanUp = work
}

function leave(code) {
  try {
    cleanUp()
  } catch (error) {
    console.error(`[${name}] ${error.message}`)
  }
  process.exit(code)
}

export function end(code = 0) {
  if (ending) return
  ending = true
  // Each child ends its own children when its channel closes.
  for (const child of children) child.kill('SIGTERM')
  const wait = setInterval(() => {
    if (children.size === 0) leave(code)
  }, 20)
  setTimeout(() => {
    clearInterval(wait)
    for (const child of children) child.kill('SIGKILL')
    leave(code)
  }, 15_000)
}

/** Ends with whoever started this script, and when told to. */
export function endWithParent() {
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => end())
  // npm may be killed without a word to us, even before this line: its script names it.
  const parent = Number(process.env.QUILLON_PARENT) || process.ppid
  delete process.env.QUILLON_PARENT
  setInterval(() => {
    if (process.ppid !== parent) end()
  }, 500).unref()
}

export function begin(command, args, env = {}) {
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

/** Runs until the program does, or until something fails. */
export async function runUntilEnd(open) {
  try {
    const program = await open()
    if (program.exitCode === null) program.once('exit', (code) => end(code ?? 1))
    else end(program.exitCode)
  } catch (error) {
    if (!ending) console.error(`[${name}] ${error.message}`)
    end(1)
  }
}
