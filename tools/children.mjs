// The programs that a start script runs: they share its output, and end with it. Runs before anything is installed.
import { spawn } from 'node:child_process'
import path from 'node:path'
import { setTimeout } from 'node:timers/promises'
import { root } from './setup.mjs'

const PATIENCE_MS = 15_000
const name = path.basename(process.argv[1], '.mjs')
export const say = (text) => console.log(`[${name}] ${text}`)

const children = new Set()
let ending = false
let cleanUp = async () => {}
export const isEnding = () => ending

/** What is left to do once all children are gone. */
export function atEnd(work) {
  cleanUp = work
}

export async function end(code = 0) {
  if (ending) return
  ending = true
  // Each child ends its own children when its channel closes.
  for (const child of children) child.kill('SIGTERM')
  for (const latest = Date.now() + PATIENCE_MS; children.size > 0 && Date.now() < latest;) await setTimeout(20)
  for (const child of children) child.kill('SIGKILL')
  try {
    await cleanUp()
  } catch (error) {
    console.error(`[${name}] ${error.message}`)
  }
  process.exit(code)
}

/** Ends with whoever started this script, and when told to. */
export function endWithParent() {
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, () => void end())
  // Whoever read the output is gone: it says so once, and dying of it would leave things behind.
  for (const stream of [process.stdout, process.stderr]) stream.on('error', () => void end())
  // npm may be killed without a word to us, even before this line: its script names it.
  const parent = Number(process.env.QUILLON_PARENT) || process.ppid
  delete process.env.QUILLON_PARENT
  setInterval(() => {
    if (process.ppid !== parent) void end()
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
    if (program.exitCode === null) program.once('exit', (code) => void end(code ?? 1))
    else await end(program.exitCode)
  } catch (error) {
    if (!ending) console.error(`[${name}] ${error.message}`)
    await end(1)
  }
}
