import { Program } from '../support/program.ts'
import type { Bench } from './bench.ts'
import { framesDuring } from './rows.ts'

const VIEW = 'Flow'

/** The charts of a workspace with 5,000 open cards. */
export default {
  name: 'cockpit',
  async run() {
    const program = await Program.start({ scenario: 'large', as: 'ada' })
    try {
      const { page } = program
      const cdp = await page.context().newCDPSession(page)
      await program.goTo('/o/acme/w/default')
      const tab = (name: string) => page.getByRole('button', { name, exact: true })
      await tab(VIEW).click()
      const plot = page.getByRole('img', { name: /^Age of open work/ })
      await plot.scrollIntoViewIfNeeded()
      await page.waitForTimeout(3000)
      const { x, y, width, height } = (await plot.boundingBox())!
      const hover = await framesDuring(cdp, async () => {
        for (let step = 0; step < 180; step++) {
          await page.mouse.move(x + ((step * 7) % width), y + height * (0.5 + 0.4 * Math.sin(step / 9)))
          await new Promise((done) => setTimeout(done, 16))
        }
      })
      const scroll = await framesDuring(cdp, () =>
        cdp.send('Input.synthesizeScrollGesture', {
          x: x + width / 2,
          y: y + height / 2,
          yDistance: -3000,
          speed: 2000,
          gestureSourceType: 'mouse',
          preventFling: true,
        }),
      )
      await tab('Team').click()
      await page.waitForTimeout(1000)
      const again = await tab(VIEW).evaluate(async (button: HTMLElement) => {
        const start = performance.now()
        button.click()
        while (!document.querySelector('[role=img][aria-label^="Age of open work"]'))
          await new Promise((done) => setTimeout(done))
        return performance.now() - start
      })
      return [
        { what: 'a frame while the pointer crosses 5,000 dots', value: 1000 / hover, unit: 'ms', bar: 17 },
        { what: 'a frame while a view of twenty widgets scrolls', value: 1000 / scroll, unit: 'ms', bar: 17 },
        { what: 'a view seen before, with its figures', value: again, unit: 'ms', bar: 50 },
      ]
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
