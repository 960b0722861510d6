/*
 * Measures a board with a very long column: a card dragged across it, a card held at the end of a
 * column, the wheel, and a card carried by the arrow keys. All four run one after the other on the
 * same page, so each has to let go of its card before the next begins. Drags and scrolls are given
 * as time for a frame, the keys as work for a press.
 */
import type { CDPSession, Page } from 'playwright-core'
import { LARGE_PROJECT } from '../../cloud/seed/projects.ts'
import { Program } from '../support/program.ts'
import type { Bench, Measurement } from './bench.ts'
import { framesDuring, workOf } from './rows.ts'

const CARD = '[data-column] [data-drag]:not(button)'

/** Moves the pointer sixty times a second, as a hand does. */
async function drag(page: Page, steps: number, at: (step: number) => [x: number, y: number]) {
  for (let step = 0; step < steps; step++) {
    // Each step has 16 ms in all: a move that took 10 is followed by a pause of 6, and one that
    // took 20 by none.
    const end = performance.now() + 16
    await page.mouse.move(...at(step))
    await new Promise((done) => setTimeout(done, Math.max(0, end - performance.now())))
  }
}

async function pickUp(page: Page) {
  const { x, y } = (await page.locator(CARD).nth(1).boundingBox())!
  await page.mouse.move(x + 60, y + 12)
  await page.mouse.down()
  // The button stays down when this ends, so the caller has to release it.
  await page.mouse.move(x + 80, y + 40, { steps: 4 })
  await page.waitForTimeout(300)
}

const STEPS = 60

async function measure(page: Page, cdp: CDPSession): Promise<Measurement[]> {
  const frame = async (what: string, act: () => Promise<unknown>) => ({
    what,
    value: 1000 / (await framesDuring(cdp, act)),
    unit: 'ms',
    bar: 17,
  })
  const lane = (await page.locator('[data-lane]').nth(1).boundingBox())!
  await pickUp(page)
  // The pointer sweeps from 340 to 1,141 pixels twice, while its height swings between 250 and
  // 550.
  const across = await frame('a frame while a card is dragged across the board', () =>
    drag(page, 180, (step) => [340 + (step % 90) * 9, 400 + 150 * Math.sin(step / 8)]),
  )
  // The same card is still held, 8 pixels above the lower end of the lane. The small shifts keep
  // the pointer moving without leaving that place.
  const edge = await frame('the same at the end of a column, which scrolls', () =>
    drag(page, 180, (step) => [lane.x + 100 + (step % 3), lane.y + lane.height - 8 - (step % 2)]),
  )
  await page.keyboard.press('Escape')
  await page.mouse.up()

  const wheel = await frame('a frame while a column of 1,000 cards scrolls', () =>
    cdp.send('Input.synthesizeScrollGesture', {
      x: lane.x + 100,
      y: lane.y + 200,
      yDistance: -6000,
      speed: 3000,
      gestureSourceType: 'mouse',
      preventFling: true,
    }),
  )
  await page.locator(CARD).first().focus()
  await page.keyboard.press('Space')
  const before = await workOf(cdp)
  for (let step = 0; step < STEPS; step++) {
    await page.keyboard.press('ArrowDown')
    await new Promise((done) => setTimeout(done, 30))
  }
  // The work of all 60 presses is shared out evenly, so this is a mean, and 600 ms of work would
  // give 10.
  const key = ((await workOf(cdp)) - before) / STEPS
  await page.keyboard.press('Escape')
  return [across, edge, wheel, { what: 'an arrow key that carries a card', value: key, unit: 'ms', bar: 16 }]
}

export default {
  name: 'board',
  async run() {
    const program = await Program.start({ scenario: 'large', as: 'ada' })
    try {
      const { page } = program
      await page.setViewportSize({ width: 1440, height: 900 })
      await program.goTo(`/o/acme/w/default/projects/${LARGE_PROJECT.id}`)
      await page.locator(CARD).first().waitFor()
      await page.waitForTimeout(2000)
      return await measure(page, await page.context().newCDPSession(page))
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
