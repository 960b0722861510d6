/*
 * Runs a streamed cloud call from inside the program's page and checks that a reader who lost the
 * connection can get the rest. The test makes a draft and its roadmap, starts the execution,
 * leaves after five events, then asks the progress address for what followed. Both helpers run
 * their code in the page and hand plain values back, because a stream can't cross from there to
 * the test.
 */
import { afterEach, expect, it } from 'vitest'
import { Program } from '../support/program.ts'

const WS = '/orgs/acme/workspaces/default'

let program: Program | undefined
afterEach(async () => {
  await program?.dispose()
  program = undefined
})

/** Reads the events of a cloud call through the program, and leaves after so many. */
const readEvents = (method: string, path: string, count: number) =>
  program!.page.evaluate(
    ([verb, address, enough]) =>
      new Promise<{ events: string[]; ended: boolean }>((done) => {
        let text = ''
        const events = () => text.split('\n').filter((line) => line.startsWith('data: '))
        const decoder = new TextDecoder()
        const stream = window.quillon!.api.stream(
          { path: address, method: verb, ...(verb === 'POST' && { body: { kind: 'text', text: '{}' } }) },
          {
            onHead() {},
            onChunk(chunk) {
              text += decoder.decode(chunk, { stream: true })
              // With Infinity this returns on each chunk, so `onEnd` alone settles the promise,
              // with the whole stream.
              if (events().length < enough) return
              stream.abort()
              done({ events: events().slice(0, enough), ended: false })
            },
            onEnd: () => done({ events: events(), ended: true }),
          },
        )
      }),
    [method, path, count] as const,
  )

const callCloud = (method: string, path: string, body: unknown) =>
  program!.page.evaluate(
    async ([verb, address, text]) => {
      const headers = { 'content-type': 'application/json' }
      const request = { path: address, method: verb, headers, body: { kind: 'text' as const, text } }
      const { bodyBase64 = '' } = await window.quillon!.api.fetch(request)
      return bodyBase64 ? (JSON.parse(atob(bodyBase64)) as { id: string }) : { id: '' }
    },
    [method, path, JSON.stringify(body)] as const,
  )

it('follows long work as it happens, and misses nothing after the connection was cut', async () => {
  program = await Program.start({ as: 'ada' })
  const { id } = await callCloud('POST', `${WS}/project-drafts`, { name: 'Tea shop' })
  const at = `${WS}/project-drafts/${id}`
  await callCloud('POST', `${at}/generate-roadmap`, {})

  const begun = await readEvents('POST', `${at}/execute`, 5)
  expect(begun).toMatchObject({ ended: false })
  // The cloud must have noticed the cut before the rest is asked for; otherwise the first
  // connection might still be open.
  await expect.poll(() => program!.cloud.openPaths(), { timeout: 10_000 }).not.toContain(`${at}/execute`)

  // Five events were read, so lastIndex=5 has to begin with the sixth: a repeated or skipped event
  // would make the joined lists differ from the one read from 0.
  const rest = await readEvents('GET', `${at}/execute/progress?lastIndex=5`, Infinity)
  const whole = await readEvents('GET', `${at}/execute/progress?lastIndex=0`, Infinity)
  expect(rest.ended).toBe(true)
  expect([...begun.events, ...rest.events]).toEqual(whole.events)
})
