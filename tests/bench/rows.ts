import type { CDPSession, Page } from 'playwright-core'
import { Program } from '../support/program.ts'
import type { Bench, Measurement } from './bench.ts'

/** Pixels a second: a fast wheel. */
const SPEED = 3000
const SECONDS = 3
const SHOWN = { category: 'disabled-by-default-display.framedisplayed', event: 'Display::FrameDisplayed' }
/** Frames that the page was asked to draw, also when nothing had changed by then: they cost nearly as much. */
export const ASKED = { category: 'blink', event: 'WebFrameWidgetImpl::BeginMainFrame' }

interface TraceEvent {
  name: string
}

/** How many frames a second reach the screen while something happens. */
export async function framesDuring(cdp: CDPSession, act: () => Promise<unknown>, { category, event } = SHOWN) {
  const events: TraceEvent[] = []
  const take = ({ value }: { value: object[] }) => void events.push(...(value as TraceEvent[]))
  cdp.on('Tracing.dataCollected', take)
  await cdp.send('Tracing.start', { traceConfig: { includedCategories: [category], excludedCategories: ['*'] } })
  const start = performance.now()
  await act()
  const seconds = (performance.now() - start) / 1000
  const complete = new Promise((done) => cdp.once('Tracing.tracingComplete', done))
  await cdp.send('Tracing.end')
  await complete
  cdp.off('Tracing.dataCollected', take)
  return events.filter(({ name }) => name === event).length / seconds
}

/** For how long the page has worked so far, in ms. */
export async function workOf(cdp: CDPSession) {
  await cdp.send('Performance.enable')
  const { metrics } = await cdp.send('Performance.getMetrics')
  return metrics.find(({ name }) => name === 'TaskDuration')!.value * 1000
}

/** Notes the largest part of the list that stood empty below its last row when the page came to draw it. */
const watchGaps = (page: Page) =>
  page.evaluate(() => {
    const seen = Object.assign(window, { largestGap: 0 })
    addEventListener(
      'scroll',
      ({ target }) => {
        const list = target as HTMLElement
        const last = [...list.querySelectorAll('.quillon-row')].at(-1)
        if (!last) return
        const gap = list.getBoundingClientRect().bottom - last.getBoundingClientRect().bottom
        seen.largestGap = Math.max(seen.largestGap, gap)
      },
      { capture: true },
    )
  })

/** Turns a fast wheel over the list that is on the screen. */
export async function measureScroll(page: Page, what: string): Promise<Measurement[]> {
  const list = page.locator('main .quillon-rows')
  await list.locator('.quillon-row').first().waitFor()
  await page.waitForTimeout(2000)
  const { x, y, width, height } = (await list.boundingBox())!
  await watchGaps(page)
  const cdp = await page.context().newCDPSession(page)
  const frames = await framesDuring(cdp, () =>
    cdp.send('Input.synthesizeScrollGesture', {
      x: x + width / 2,
      y: y + height / 2,
      yDistance: -SPEED * SECONDS,
      speed: SPEED,
      gestureSourceType: 'mouse',
      preventFling: true,
    }),
  )
  const gap = await page.evaluate(() => (window as unknown as { largestGap: number }).largestGap)
  return [
    { what: `a frame while ${what} scrolls`, value: 1000 / frames, unit: 'ms', bar: 17 },
    { what: `rows missing at the end of ${what} meanwhile`, value: gap, unit: 'px', bar: 0 },
  ]
}

async function scroll(program: Program, kind: 'list' | 'table') {
  const { page } = program
  await program.goTo(`/gallery/rows?as=${kind}`)
  await page.reload()
  return measureScroll(page, `a ${kind} of 10,000 rows`)
}

export default {
  name: 'rows',
  async run() {
    const program = await Program.start()
    try {
      return [...(await scroll(program, 'list')), ...(await scroll(program, 'table'))]
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
