import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { SEED_PASSWORD } from '../../cloud/seed/ids.ts'
import { Program } from '../support/program.ts'
import { median, type Bench, type Measurement } from './bench.ts'

const START = /The window is up, (\d+) ms/
const TIMES = 5

/** From the start of the process to the window, and to a page that has what it is asked for. */
async function start(program: Program, isReady: () => Promise<unknown>) {
  await program.quit()
  program.output = ''
  const before = performance.now()
  await program.open()
  await isReady()
  return { window: Number(START.exec(program.output)?.[1]), ready: performance.now() - before }
}

/** The same program with nothing to show: what this computer and its browser need themselves. */
async function withEmptyPage() {
  const server = createServer((_, reply) => reply.setHeader('content-type', 'text/html').end('<!doctype html><p>Empty'))
  await new Promise<void>((done) => server.listen(0, '127.0.0.1', done))
  const { port } = server.address() as AddressInfo
  const program = await Program.start({ env: { QUILLON_DEV_SERVER_URL: `http://localhost:${port}` } })
  return {
    start: () => start(program, () => program.page.getByText('Empty').waitFor()),
    change: () => change(program),
    async dispose() {
      await program.dispose()
      server.close()
    },
  }
}

/** What any change of a page takes until it is painted: the least that each measured screen can take. */
const change = ({ page }: Program) =>
  page.evaluate(async () => {
    const times: number[] = []
    for (let time = 0; time < 15; time++) {
      await new Promise((done) => setTimeout(done, 37))
      const start = performance.now()
      document.body.append(String(time))
      await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
      times.push(performance.now() - start)
    }
    return times
  })

const user = ({ page }: Program) => page.evaluate(() => window.quillon!.session.get())

/** In turn with an empty page: what the two have in common says something of the computer only. */
async function measureOwnShare(program: Program): Promise<Measurement[]> {
  const empty = await withEmptyPage()
  const found = {
    emptyWindow: [] as number[],
    emptyReady: [] as number[],
    window: [] as number[],
    ready: [] as number[],
  }
  let changes: number[]
  try {
    for (let time = 0; time < TIMES; time++) {
      const base = await empty.start()
      const own = await start(program, () => program.page.getByText('Studio', { exact: true }).first().waitFor())
      found.emptyWindow.push(base.window)
      found.emptyReady.push(base.ready)
      found.window.push(own.window)
      found.ready.push(own.ready)
    }
    changes = await empty.change()
  } finally {
    await empty.dispose()
  }
  const emptyWindow = median(found.emptyWindow)
  const emptyReady = median(found.emptyReady)
  return [
    { what: 'an empty page: window', value: emptyWindow, unit: 'ms' },
    { what: 'an empty page: on screen', value: emptyReady, unit: 'ms' },
    { what: 'an empty page: a change painted', value: median(changes), unit: 'ms' },
    { what: 'the program alone: window', value: median(found.window) - emptyWindow, unit: 'ms', bar: 250 },
    { what: 'the program alone: workspace on screen', value: median(found.ready) - emptyReady, unit: 'ms', bar: 700 },
  ]
}

export default {
  name: 'start',
  async run() {
    const program = await Program.start()
    const { faults } = program.cloud.cloud
    try {
      await program.page.evaluate(
        (password) => window.quillon!.session.login({ email: 'ada@acme.test', password }),
        SEED_PASSWORD,
      )
      const found = await measureOwnShare(program)
      for (const [cloud, kind] of [
        ['refusing', 'refuse'],
        ['silent', 'hang'],
      ] as const) {
        faults.clear()
        faults.add({ path: '/auth/me', kind, status: 503, times: 1000 })
        const { ready } = await start(program, () => user(program))
        found.push({ what: `signed-in user, cloud ${cloud}`, value: ready, unit: 'ms', bar: 10_000 })
      }
      return found
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
