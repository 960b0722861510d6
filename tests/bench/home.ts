import type { Page } from 'playwright-core'
import { visit } from '../support/cloud-visitor.ts'
import { Program } from '../support/program.ts'
import { median, type Bench, type Measurement } from './bench.ts'

const HOME = '/o/acme/w/lab'
const STREAM_MS = 10_000
const BETWEEN_EVENTS_MS = 100
/** What takes 50 ms is mostly what else the computer does: the middle one of so many counts. */
const TIMES = 7

/** From the change of the address until something can be read in a part of the page. */
const openAt = (page: Page, address: string, part: string, seen: string) =>
  page.evaluate(
    async ([to, where, words]) => {
      const start = performance.now()
      location.hash = to
      while (!document.querySelector(where)?.textContent.includes(words)) await new Promise((done) => setTimeout(done))
      await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
      return performance.now() - start
    },
    [address, part, seen] as const,
  )

/** How often the home is loaded while somebody changes something ten times a second. */
async function loadsDuringEvents({ cloud }: Program): Promise<number> {
  let loads = 0
  // Every request passes there, also when none of them is to fail.
  Object.assign(cloud.cloud.faults, {
    next({ path }: { path: string }) {
      if (path.endsWith('/lab/pilotage/dashboard')) loads++
    },
  })
  const marc = await visit(cloud, 'marc')
  const todos = '/orgs/acme/workspaces/lab/pilotage/todos'
  const { id } = (await marc('POST', todos, { label: 'Event' })).body as { id: string }
  for (const end = Date.now() + STREAM_MS; Date.now() < end;) {
    await marc('PATCH', `${todos}/${id}`, { label: `Event ${Date.now()}` })
    await new Promise((done) => setTimeout(done, BETWEEN_EVENTS_MS))
  }
  return loads
}

export default {
  name: 'home',
  async run() {
    const program = await Program.start({ scenario: 'large', as: 'ada' })
    try {
      const { page } = program
      await page.setViewportSize({ width: 1440, height: 900 })
      await openAt(page, HOME, 'main', 'Prism')
      await page.waitForTimeout(2000)
      const measurements: Measurement[] = []
      const panels = [
        ['documents', 'What the wind tunnel said'],
        ['agents', 'Flint'],
        ['projects', 'Quiet engines'],
      ] as const
      for (const [panel, seen] of panels) {
        // The first time its code loads too.
        for (const what of [`the home's ${panel} for the first time`, `the home's ${panel}`]) {
          const value = await openAt(page, `${HOME}?dashboardPanel=${panel}`, '[role=dialog]', seen)
          measurements.push({ what, value, unit: 'ms', ...(!what.endsWith('time') && { bar: 100 }) })
          await openAt(page, HOME, 'main', 'Prism')
          await page.waitForTimeout(500)
        }
      }
      const again: number[] = []
      for (let time = 0; time < TIMES; time++) {
        await openAt(page, `${HOME}/team`, 'main', '')
        await page.waitForTimeout(500)
        again.push(await openAt(page, HOME, 'main', 'Prism'))
        await page.waitForTimeout(500)
      }
      measurements.push({ what: 'a home seen before', value: median(again), unit: 'ms', bar: 50, isPainted: true })
      const loads = await loadsDuringEvents(program)
      return [...measurements, { what: 'loads in ten seconds full of events', value: loads, unit: '', bar: 11 }]
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
