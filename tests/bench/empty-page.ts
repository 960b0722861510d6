import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { Program } from '../support/program.ts'
import { median } from './bench.ts'

/** The program with nothing to show: what this computer and its browser need themselves. */
export async function withEmptyPage() {
  const server = createServer((_, reply) => reply.setHeader('content-type', 'text/html').end('<!doctype html><p>Empty'))
  await new Promise<void>((done) => server.listen(0, '127.0.0.1', done))
  const { port } = server.address() as AddressInfo
  const program = await Program.start({ env: { QUILLON_DEV_SERVER_URL: `http://localhost:${port}` } })
  return {
    program,
    isReady: () => program.page.getByText('Empty').waitFor(),
    async dispose() {
      await program.dispose()
      server.close()
    },
  }
}

/** What any change of a page takes until it is painted, most of it the wait for the next frame. */
export async function measurePaintedChange() {
  const empty = await withEmptyPage()
  try {
    await empty.isReady()
    const times = await empty.program.page.evaluate(async () => {
      const found: number[] = []
      for (let time = 0; time < 31; time++) {
        await new Promise((done) => setTimeout(done, 37))
        const start = performance.now()
        document.body.append(String(time))
        await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
        found.push(performance.now() - start)
      }
      return found
    })
    return median(times)
  } finally {
    await empty.dispose()
  }
}
