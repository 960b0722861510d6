/*
 * Restarts the program again and again to learn how long its window and its first useful content
 * take. Its starts alternate with those of an empty page, whose medians are subtracted, so that
 * what remains is the program's own share. Afterwards it starts twice more with a cloud that
 * refuses or never answers, and the time runs until the page can say who is signed in. The login
 * at the beginning has to precede all of this, since the later starts wait for a workspace.
 */
import { SEED_PASSWORD } from '../../cloud/seed/ids.ts'
import { Program } from '../support/program.ts'
import { median, type Bench, type Measurement } from './bench.ts'
import { withEmptyPage } from './empty-page.ts'

const START = /The window is up, (\d+) ms/
const TIMES = 5

/** From the start of the process to the window, and to a page that has what it is asked for. */
async function start(program: Program, isReady: () => Promise<unknown>) {
  await program.quit()
  // Emptied between quitting and opening, so that the line found below belongs to this start and
  // not to an earlier one.
  program.output = ''
  const before = performance.now()
  await program.open()
  await isReady()
  // Without that line in the output the window's time is NaN, not zero.
  return { window: Number(START.exec(program.output)?.[1]), ready: performance.now() - before }
}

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
  try {
    for (let time = 0; time < TIMES; time++) {
      const base = await start(empty.program, empty.isReady)
      // The page is looked up inside the function, which runs after the program has been opened
      // again, so a page from before the restart is not used.
      const own = await start(program, () => program.page.getByText('Studio', { exact: true }).first().waitFor())
      found.emptyWindow.push(base.window)
      found.emptyReady.push(base.ready)
      found.window.push(own.window)
      found.ready.push(own.ready)
    }
  } finally {
    await empty.dispose()
  }
  // With medians of 400 ms for the empty page and 900 ms for the program, its own share is 500 ms,
  // and that is what the bar of 700 is held against.
  const emptyWindow = median(found.emptyWindow)
  const emptyReady = median(found.emptyReady)
  return [
    { what: 'an empty page: window', value: emptyWindow, unit: 'ms' },
    { what: 'an empty page: on screen', value: emptyReady, unit: 'ms' },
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
        // Takes away the fault of the round before, so that the silent cloud is not measured with
        // the refusing one still in place.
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
