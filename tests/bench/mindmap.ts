import type { Page } from 'playwright-core'
import { defaultScopeOf } from '../../cloud/projects/projects.ts'
import { scopeViews } from '../../cloud/projects/scopes.ts'
import { LARGE_PROJECT } from '../../cloud/seed/projects.ts'
import { Program } from '../support/program.ts'
import type { Bench, Measurement } from './bench.ts'

const PROJECT = `/o/acme/w/default/projects/${LARGE_PROJECT.id}`

/** The frames that the page draws in a second while something is done on it. */
async function framesWhile(page: Page, act: () => Promise<unknown>): Promise<number> {
  const frames = await page.evaluateHandle(() => {
    const times: number[] = []
    const next = (time: number) => {
      times.push(time)
      requestAnimationFrame(next)
    }
    requestAnimationFrame(next)
    return times
  })
  await act()
  return frames.evaluate((times) => (1000 * (times.length - 1)) / (times.at(-1)! - times[0]!))
}

async function measurePanel(page: Page): Promise<Measurement> {
  const members = page.getByRole('button', { name: 'Members and sharing' })
  const close = page.getByTestId('stacked-panel-close')
  // The first one brings the code of all.
  await members.click()
  await close.click()
  await close.waitFor({ state: 'detached' })
  const value = await members.evaluate(async (button: HTMLElement) => {
    const start = performance.now()
    button.click()
    while (!document.querySelector('[data-testid=stacked-panel] li')) await new Promise(requestAnimationFrame)
    return performance.now() - start
  })
  await close.click()
  await close.waitFor({ state: 'detached' })
  return { what: 'a panel of a project', value, unit: 'ms', bar: 100 }
}

export default {
  name: 'mind map',
  async run() {
    const program = await Program.start({ scenario: 'large', as: 'ada' })
    try {
      const { page } = program
      // The loader of the measurements names the functions that it hands to the page.
      await page.evaluate('globalThis.__name = (work) => work')
      const { cloud } = program.cloud
      const { id: scopeId } = defaultScopeOf(cloud, LARGE_PROJECT.id)!
      const view = scopeViews(cloud).find((other) => other.scopeId === scopeId && other.type === 'mindmap')!
      await program.goTo(`${PROJECT}?view=${view.id}`)
      const cards = page.locator('.react-flow__node')
      await cards.first().waitFor()
      const { x, y, width, height } = (await cards.nth(12).boundingBox())!
      const [left, top] = [x + width / 2, y + height / 2]
      const sweep = async (step: number) => {
        for (let at = 0; at < 60; at++) await page.mouse.move(left + at * step, top + (at % 20) * step)
      }
      const frames = async (what: string, act: () => Promise<unknown>) => ({
        what: `${what} a map of 5,000 cards`,
        value: await framesWhile(page, act),
        unit: 'frames/s',
      })
      const pressed = async (button: 'left' | 'middle') => {
        await page.mouse.move(left, top)
        await page.mouse.down({ button })
        await sweep(4)
        await page.mouse.up({ button })
      }
      return [
        await frames('pointing at cards of', () => sweep(8)),
        await frames('moving', () => pressed('middle')),
        await frames('dragging a card of', () => pressed('left')),
        await measurePanel(page),
      ]
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
