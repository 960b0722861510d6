/*
 * Calls the functions that the renderer's API modules export against a running test cloud, and
 * collects the faults instead of stopping at the first. Each call gets sample arguments made for
 * its family of things, and connectClient records the requests and answers it causes. A refusal
 * passes; a missing route, a server error, an unreadable answer or a malformed address doesn't.
 */
import { readdirSync } from 'node:fs'
import path from 'node:path'
import { setTimeout as delay } from 'node:timers/promises'
import { expect, it, vi } from 'vitest'
import { connectClient } from '../../tests/support/client-calls.ts'
import { isHome, sampleArguments } from '../../tests/support/sample-arguments.ts'
import { testCloud } from '../../tests/support/test-cloud.ts'

const local = testCloud()
const API = path.join(import.meta.dirname, '../../renderer/api')

/** The client files whose things are stored under another name. */
const FAMILIES: Record<string, string> = { admin: 'pell', delegation: 'deliver', pilotage: 'cockpit' }
/**
 * Looked for in the source text of a function, to tell whether it ought to have sent a request.
 */
const SENDS = /\b(apiFetch|call|callJson|callJsonOrNull|download|fetchFile|readIfAny|request|streamEvents)\)?\(/

type ClientFunction = { name: string; family: string; run: (...given: unknown[]) => unknown }

/** Every function that a file of the client offers, but for those that only make or keep connections. */
async function clientFunctions() {
  const found: ClientFunction[] = []
  for (const file of readdirSync(API).filter((name) => !/\.test\.|^client\.|^realtime/.test(name))) {
    const offered = Object.entries((await import(path.join(API, file))) as Record<string, ClientFunction['run']>)
    // The part before the first dash or dot: `cockpit-views.ts` gives `cockpit`, and
    // `delegation.ts` gives `delegation`, which FAMILIES turns into `deliver`.
    const family = file.split(/[-.]/)[0]!
    for (const [name, run] of offered)
      if (typeof run === 'function' && !/^class|\(method, address/.test(String(run)))
        found.push({ name: `${file} ${name}`, family: FAMILIES[family] ?? family, run })
  }
  return found
}

it('answers every function of the client', async () => {
  vi.spyOn(console, 'warn').mockImplementation(() => {})
  const { answers, signIn } = await connectClient(local.server)
  await signIn()
  const readOut = async (given: unknown) => {
    if (given && typeof given === 'object' && Symbol.asyncIterator in given)
      for await (const _event of given as AsyncIterable<unknown>);
  }
  const attempt = async ({ run, family }: ClientFunction) => {
    // Emptied in place, since connectClient keeps writing to this same array.
    answers.length = 0
    const given = sampleArguments(local.server.cloud, family, run)
    // A refusal is an answer too, and some streams go on for as long as somebody reads them.
    let isOver = false
    const answered = (async () => readOut(await run(...given)))()
      .catch((error: unknown) => String(error))
      .finally(() => (isOver = true))
    // Ends half a second after the first answer has a status, so an endless stream can't hold up
    // the test.
    const begun = async () => {
      while (!isOver && !answers.some(({ status }) => status)) await delay(50)
      await delay(500)
    }
    return Promise.race([answered, begun()])
  }

  // The name is the file, a space and the function, so the space ties the word to the function's
  // start.
  const reads = (one: ClientFunction) => / (fetch|get|list|preview|search)/.test(one.name)
  const all = await clientFunctions()
  const faults: string[] = []
  // Functions that read go first, before the others change or delete what they ask for.
  for (const one of [...all.filter(reads), ...all.filter((other) => !reads(other))]) {
    if (!isHome(local.server.cloud)) await local.as()('POST', '/__control/scenario', { name: 'workspace' })
    let error = await attempt(one)
    // An earlier call may have ended the session, so one new sign-in and one more try are allowed.
    if (answers.some(({ status }) => status === 401)) {
      await signIn()
      error = await attempt(one)
    }
    if (!answers.length && SENDS.test(String(one.run))) faults.push(`${one.name} sends nothing: ${String(error)}`)
    if (/^(Syntax|Type)Error/.test(String(error)) && answers.length)
      faults.push(`${one.name} cannot read the answer: ${String(error)}`)
    // `undefined` or an encoded `[object` in the address means that an argument was not turned
    // into text properly.
    for (const { request, status, text } of answers)
      if (!status || status >= 500 || /ROUTE_NOT_FOUND/.test(text) || /undefined|%5Bobject/.test(request))
        faults.push(`${one.name}: ${request}: ${status} ${text}`)
  }
  expect(faults).toEqual([])
}, 180_000)
