/*
 * Times a start of the program up to its first workspace screen over a delayed connection, counts
 * the account requests of that start, and times the parsing of one long event. A first start
 * creates the data folder, a second one goes through the line and signs in, and only the third is
 * measured. That one gets no sign-in, so it depends on the session kept from the second.
 */
import { writeFileSync } from 'node:fs'
import { SEED_PASSWORD } from '../../cloud/seed/ids.ts'
import { parseSseResponse } from '../../renderer/core/event-streams.ts'
import { Program } from '../support/program.ts'
import { startSlowLine } from '../support/slow-line.ts'
import type { Bench } from './bench.ts'

const LATENCY_MS = 150
const LINE_BYTES = 5_000_000
const PIECE_BYTES = 1000

/** How long the page takes to read one event that comes in thousands of pieces. */
async function readLongEvent() {
  const line = new TextEncoder().encode(`event: big\ndata: "${'x'.repeat(LINE_BYTES)}"\n`)
  let at = 0
  const body = new ReadableStream<Uint8Array>({
    pull(controller) {
      if (at >= line.length) return controller.close()
      // Arguments are evaluated from left to right, so the first is the old position and the
      // second the new: 0 to 1000, then 1000 to 2000. The line has 5,000,020 bytes, which makes
      // 5,001 pieces, the last of 20 bytes because subarray stops at the end.
      controller.enqueue(line.subarray(at, (at += PIECE_BYTES)))
    },
  })
  const before = performance.now()
  for await (const { data } of parseSseResponse(new Response(body as BodyInit)))
    if ((data as string).length !== LINE_BYTES) throw new Error('The event is not whole.')
  return performance.now() - before
}

export default {
  name: 'page',
  async run() {
    const program = await Program.start()
    const line = await startSlowLine(program.cloud.url, LATENCY_MS)
    try {
      await program.quit()
      writeFileSync(program.dataFile('settings.json'), JSON.stringify({ apiUrl: line.url }))
      await program.open()
      await program.page.getByLabel('E-mail').fill('ada@acme.test')
      await program.page.getByLabel('Password').first().fill(SEED_PASSWORD)
      await program.page.keyboard.press('Enter')
      await program.page.getByText('Studio').first().waitFor()
      await program.quit()

      // The calls of the sign-in are dropped here, so the count below covers the measured start
      // alone.
      line.calls.length = 0
      const before = performance.now()
      await program.open()
      await program.page.getByText('Studio').first().waitFor()
      const shown = performance.now() - before
      return [
        { what: `first workspace screen, ${LATENCY_MS} ms to the cloud`, value: shown, unit: 'ms' },
        {
          what: 'questions for the account',
          value: line.calls.filter((call) => call.endsWith('/auth/me')).length,
          unit: '',
          bar: 1,
        },
        { what: 'an event of 5 MB in small pieces', value: await readLongEvent(), unit: 'ms' },
      ]
    } finally {
      line.close()
      await program.dispose()
    }
  },
} satisfies Bench
