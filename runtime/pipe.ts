/*
 * Starts the browser process and matches its answers to commands. `send` numbers a command and
 * leaves a callback in `waiting`; the reader cuts the incoming stream into messages, and `receive`
 * gives those with an id to their callback and the others to `onEvent`. When the process ends or
 * cannot start, `end` fails the commands still waiting before it tells `onExit`.
 */
import { spawn, type ChildProcess } from 'node:child_process'
import type { Readable, Writable } from 'node:stream'

export type Params = Record<string, unknown>

export interface Message {
  id?: number
  method?: string
  params?: Params
  result?: Params
  error?: { message: string }
  sessionId?: string
}

export interface Browser {
  child: ChildProcess
  send(method: string, params?: Params, sessionId?: string): Promise<Params>
}

/** Starts Chromium and speaks with it over its debugging pipe: zero-terminated JSON on file descriptors 3 and 4. */
export function launch(
  command: string,
  args: string[],
  listeners: { onEvent: (message: Message) => void; onExit: (reason: string) => void },
): Browser {
  const stderr = process.env['QUILLON_RUNTIME_LOG'] ? 'inherit' : 'ignore'
  const child = spawn(command, args, { stdio: ['ignore', 'ignore', stderr, 'pipe', 'pipe'] })
  // The browser reads from 3 and writes to 4, hence the opposite names on this side.
  const output = child.stdio[3] as Writable
  const input = child.stdio[4] as Readable
  const waiting = new Map<number, (message: Message) => void>()
  let lastId = 0
  let parts: Buffer[] = []

  const receive = (message: Message) => {
    if (message.id === undefined) return listeners.onEvent(message)
    waiting.get(message.id)?.(message)
    waiting.delete(message.id)
  }

  // The browser may be gone while something is still being sent: its exit says so, not each write.
  output.on('error', () => {})
  // Chunks do not follow message borders. In `{"id":1}`, a zero byte and `{"id`, the zero is at 8:
  // bytes 0 to 7 are parsed, and the rest from 9 on waits in `parts`. Text is decoded only once it
  // is whole, as a character may be split between chunks.
  input.on('data', (data: Buffer) => {
    let from = 0
    for (let end = data.indexOf(0); end >= 0; end = data.indexOf(0, from)) {
      parts.push(data.subarray(from, end))
      from = end + 1
      const text = Buffer.concat(parts).toString('utf8')
      parts = []
      receive(JSON.parse(text) as Message)
    }
    if (from < data.length) parts.push(data.subarray(from))
  })

  const end = (reason: string) => {
    for (const settle of waiting.values()) settle({ error: { message: reason } })
    waiting.clear()
    listeners.onExit(reason)
  }
  child.on('error', (error) => end(`${command} cannot be started: ${error.message}`))
  child.on('exit', (code, signal) => end(`The browser ended (${signal ?? code}).`))

  return {
    child,
    send: (method, params = {}, sessionId) =>
      new Promise((done, fail) => {
        const id = ++lastId
        waiting.set(id, ({ error, result }) => {
          if (error) fail(new Error(`${method}: ${error.message}`))
          else done(result ?? {})
        })
        // `JSON.stringify` leaves out an undefined `sessionId`, and the command then goes to the
        // browser itself instead of a page.
        output.write(`${JSON.stringify({ id, method, params, sessionId })}\0`)
      }),
  }
}
