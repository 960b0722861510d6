/*
 * Measures a cockpit view that holds a widget of each type, from its first opening to its
 * rearrangement. The view is written straight into the cloud before the page opens it, and from
 * then on one array collects the requests that reach the cloud. The order matters: the opening is
 * counted first, then the page is left to rest for the idle values, and only then is the view
 * opened again, dragged about in and edited.
 */
import { readdirSync } from 'node:fs'
import path from 'node:path'
import type { Page } from 'playwright-core'
import { cockpitViews } from '../../cloud/pilotage/cockpit-views.ts'
import { PEOPLE, WORKSPACE } from '../../cloud/seed/ids.ts'
import { processorTime } from '../support/processes.ts'
import { Program } from '../support/program.ts'
import type { Bench, Measurement } from './bench.ts'
import { openView } from './cockpit.ts'
import { ASKED, framesDuring } from './rows.ts'

const HOME = '/o/acme/w/default'
const VIEWS = '/orgs/acme/workspaces/default/cockpit/views'
const ALL = 'Everything'

/** The signs of agents at work come to rest by themselves. */
const SIGNS_REST_MS = 12_000
/** The browser clears its memory first. Then it is long, as the kernel counts in hundredths of a second. */
const CLEARED_MS = 20_000
const IDLE_MS = 30_000

const WIDGET = '.widget.tsx'
/**
 * The types come from the file names, at any depth: `charts/pie.widget.tsx` would give `pie`. A
 * new widget thus joins the view without a change here.
 */
const TYPES = readdirSync(path.join(import.meta.dirname, '../../renderer/features/cockpit/widgets'), {
  recursive: true,
  encoding: 'utf8',
})
  .filter((file) => file.endsWith(WIDGET))
  .map((file) => path.basename(file, WIDGET))

/** A view with every widget there is, and one of them twice. */
function addView({ cloud }: Program) {
  // Three widgets of width 4 stand in a row, each 5 high, so number 4 lands at x 4 and y 5. The
  // number in `i` keeps the two of the same type apart.
  const items = [...TYPES, 'throughput'].map((widgetType, at) => ({
    i: `${widgetType}-${at}`,
    widgetType,
    x: (at % 3) * 4,
    y: Math.floor(at / 3) * 5,
    w: 4,
    h: 5,
  }))
  const view = { workspaceId: WORKSPACE, projectId: null, name: ALL, layout: { items }, createdById: PEOPLE.ada }
  const rest = { isDefault: false, visibility: 'shared' as const, order: 20, updatedAt: new Date().toISOString() }
  cockpitViews(cloud.cloud).add({ ...view, ...rest })
  return items.length
}

/** Notes what the page asks of the cloud. */
function listen({ cloud }: Program) {
  const asked: string[] = []
  // Every request passes there, also when none of them is to fail.
  Object.assign(cloud.cloud.faults, {
    // `void` makes this return undefined, whatever `push` gives back. It takes the place of the
    // former `next`, so faults are no longer handed out from there.
    next: ({ method, originalUrl }: { method: string; originalUrl: string }) =>
      void asked.push(`${method} ${originalUrl}`),
  })
  // The caller gets the live array, which goes on growing with later requests.
  return asked
}

/** What widgets ask, and not what the program asks again and again by itself. */
const askedByWidgets = (asked: readonly string[]) => asked.filter((line) => line.includes(VIEWS))
/**
 * Counts repeats only: two equal lines and a third one give 3 - 2 = 1.
 */
const countAgain = (asked: readonly string[]) => asked.length - new Set(asked).size

async function drag(page: Page) {
  const { x, y } = (await page.locator('.cockpit-widget-drag').nth(1).boundingBox())!
  await page.mouse.move(x + 60, y + 12)
  await page.mouse.down()
  for (let step = 0; step < 180; step++) {
    const end = performance.now() + 16
    // The pointer runs up to 354 pixels to the left, jumps back every 60 steps, and swings 150 up
    // and down meanwhile.
    await page.mouse.move(x + 60 - (step % 60) * 6, y + 12 + 150 * Math.sin(step / 20))
    await new Promise((done) => setTimeout(done, Math.max(0, end - performance.now())))
  }
  await page.mouse.up()
}

/** Changes the title of a chart letter by letter, and counts the requests. */
async function typeTitle(page: Page, asked: string[]) {
  const chart = page.locator('[data-widget-type=chart]')
  await chart.getByRole('button', { name: 'Configure the widget' }).click()
  const title = page.getByRole('dialog').getByRole('textbox').first()
  await title.focus()
  // Requests caused by opening the dialog arrive before the list is emptied, and so do not count
  // as typing.
  await page.waitForTimeout(1500)
  // The array is emptied in place, as the listener goes on writing into this very one.
  asked.length = 0
  await page.keyboard.type('What we do', { delay: 100 })
  // Requests that the page holds back until the typing stops are still caught.
  await page.waitForTimeout(1500)
  return askedByWidgets(asked).length
}

/** A cockpit that shows everything. */
export default {
  name: 'cockpit-board',
  async run() {
    const program = await Program.start({ as: 'ada' })
    try {
      const { page } = program
      await page.setViewportSize({ width: 1440, height: 900 })
      const count = addView(program)
      const cdp = await page.context().newCDPSession(page)
      await program.goTo(HOME)
      // Another page is shown and left to settle before the listening starts, so that the opening
      // of the view alone is counted.
      await page.getByRole('button', { name: 'Team', exact: true }).click()
      await page.waitForTimeout(2000)
      const asked = listen(program)
      const measurements: Measurement[] = []
      await openView(page, ALL)
      await page.waitForTimeout(3000)
      measurements.push({
        what: 'requests that equal widgets sent again',
        value: countAgain(askedByWidgets(asked)),
        unit: '',
        bar: 0,
      })
      // The signs have to be at rest first, or their frames would count as idle ones.
      await page.waitForTimeout(SIGNS_REST_MS)
      const idle = await framesDuring(cdp, () => page.waitForTimeout(5000), ASKED)
      measurements.push({ what: 'frames a second while nothing happens', value: idle, unit: '', bar: 1 })
      await page.waitForTimeout(CLEARED_MS)
      const before = [processorTime(program.pid!), performance.now()] as const
      await page.waitForTimeout(IDLE_MS)
      // Processor time is divided by the time that really passed, not by the planned wait: 300 ms
      // within 30,000 make 1 %.
      const busy = ((processorTime(program.pid!) - before[0]) / (performance.now() - before[1])) * 100
      measurements.push({ what: 'processor meanwhile', value: busy, unit: '%', bar: 1 })
      // The view has to be left, so that its second opening can be timed.
      await page.getByRole('button', { name: 'Team', exact: true }).click()
      await page.waitForTimeout(1000)
      const again = await openView(page, ALL)
      measurements.push({
        what: `a view of ${count} widgets, seen before`,
        value: again,
        unit: 'ms',
        bar: 100,
        isPainted: true,
      })
      await page.getByRole('button', { name: 'Arrange', exact: true }).click()
      await page.waitForTimeout(2000)
      // The frames are counted only while the drag runs, from the press to the release.
      const frames = await framesDuring(cdp, () => drag(page))
      // The title is typed after the drag is over, as the entries are worked out in this order.
      measurements.push(
        { what: 'a frame while a widget is dragged among them', value: 1000 / frames, unit: 'ms', bar: 17 },
        { what: 'requests for a typed title of a chart', value: await typeTitle(page, asked), unit: '', bar: 1 },
      )
      return measurements
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
