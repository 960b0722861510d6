import type { CDPSession, Page } from 'playwright-core'
import { visit } from '../support/cloud-visitor.ts'
import { Program } from '../support/program.ts'
import { median, type Bench, type Measurement } from './bench.ts'
import { framesDuring, workOf } from './rows.ts'

const HOME = '/o/acme/w/default'
const TODOS = '/orgs/acme/workspaces/default/pilotage/todos'
/** As on a computer whose processor is so many times slower. */
const SLOWER = 4
const EVENTS = 7

const PLOT = '[role=img][aria-label^="Age of open work"]'
const INBOX = '[data-widget-type=attentionInbox] .quillon-row'

const WIDGET = '[data-testid=cockpit-widget]'

/** From the press on the tab of a view until its widgets in sight have been painted with what they show. */
export const openView = (page: Page, name: string) =>
  page.getByRole('button', { name, exact: true }).evaluate(async (tab: HTMLElement, selector) => {
    const before = document.querySelector(selector)
    const start = performance.now()
    tab.click()
    for (let isOpen = false; !isOpen;) {
      await new Promise((done) => setTimeout(done))
      const inSight = [...document.querySelectorAll(selector)].filter((widget) => {
        const { top, bottom } = widget.getBoundingClientRect()
        return top < innerHeight && bottom > 0
      })
      isOpen =
        !before?.isConnected &&
        inSight.length > 0 &&
        inSight.every(
          (widget) =>
            widget.querySelector('.cockpit-widget-content > *') !== null && !widget.querySelector('.quillon-skeleton'),
        )
    }
    await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
    return performance.now() - start
  }, WIDGET)

async function slowFrame(cdp: CDPSession, what: string, act: () => Promise<unknown>): Promise<Measurement> {
  await cdp.send('Emulation.setCPUThrottlingRate', { rate: SLOWER })
  const frames = await framesDuring(cdp, act)
  await cdp.send('Emulation.setCPUThrottlingRate', { rate: 1 })
  return { what, value: 1000 / frames, unit: 'ms', bar: 17 }
}

/** Turns a fast wheel over a part of the page. */
async function scroll(page: Page, cdp: CDPSession, over: string) {
  const { x, y, width, height } = (await page.locator(over).first().boundingBox())!
  await cdp.send('Input.synthesizeScrollGesture', {
    x: x + width / 2,
    y: y + height / 2,
    yDistance: -3000,
    speed: 2000,
    gestureSourceType: 'mouse',
    preventFling: true,
  })
}

async function hover(page: Page, plot: string) {
  const { x, y, width, height } = (await page.locator(plot).boundingBox())!
  for (let step = 0; step < 180; step++) {
    const end = performance.now() + 16
    await page.mouse.move(x + ((step * 7) % width), y + height * (0.5 + 0.4 * Math.sin(step / 9)))
    await new Promise((done) => setTimeout(done, Math.max(0, end - performance.now())))
  }
}

/** How long the page works because somebody else has changed one to-do. Now and then it also clears its memory. */
async function workOfAnEvent({ page, cloud }: Program, cdp: CDPSession) {
  const marc = await visit(cloud, 'marc')
  const { id } = (await marc('POST', TODOS, { label: 'Event' })).body as { id: string }
  await page.waitForTimeout(3000)
  const works: number[] = []
  for (let event = 0; event < EVENTS; event++) {
    const before = await workOf(cdp)
    await marc('PATCH', `${TODOS}/${id}`, { label: `Event ${event}` })
    await page.waitForTimeout(3000)
    works.push((await workOf(cdp)) - before)
  }
  return median(works)
}

/** The widgets of a workspace with 5,000 open cards. */
export default {
  name: 'cockpit',
  async run() {
    const program = await Program.start({ scenario: 'large', as: 'ada' })
    try {
      const { page } = program
      await page.setViewportSize({ width: 1440, height: 900 })
      const cdp = await page.context().newCDPSession(page)
      await program.goTo(HOME)
      const measurements: Measurement[] = []

      await openView(page, 'Flow')
      await page.locator(PLOT).scrollIntoViewIfNeeded()
      await page.waitForTimeout(3000)
      measurements.push(
        await slowFrame(cdp, 'a frame while the pointer crosses 5,000 dots', () => hover(page, PLOT)),
        await slowFrame(cdp, 'a frame while a view of twenty widgets scrolls', () => scroll(page, cdp, PLOT)),
      )
      await openView(page, 'Attention')
      await page.waitForTimeout(3000)
      measurements.push(await slowFrame(cdp, 'a frame while the inbox scrolls', () => scroll(page, cdp, INBOX)), {
        what: 'work for one event in a view of what waits',
        value: await workOfAnEvent(program, cdp),
        unit: 'ms',
        bar: 50,
      })
      for (const name of ['Flow', 'Attention'] as const) {
        const value = await openView(page, name)
        measurements.push({ what: `the view "${name}", seen before`, value, unit: 'ms', bar: 50, isPainted: true })
        await page.waitForTimeout(2000)
      }
      return measurements
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
