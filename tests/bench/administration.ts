/*
 * Measures the administration pages on the large scenario: how fast each tab opens again, what
 * each typed letter costs, and how soon a search has its answer. The clocks run inside the page,
 * so the way between the test and the browser is not counted. The tabs are opened in rounds first,
 * and the searches follow on the list of users.
 */
import type { Page } from 'playwright-core'
import { SIGNED_UP } from '../../cloud/seed/customers.ts'
import { Program } from '../support/program.ts'
import { median, type Bench, type Measurement } from './bench.ts'

const TIMES = 7
const SEARCHES = ['guest 4321', 'guest 1234', 'guest 7070']

/** From a click on a tab until its content stands on the page and was painted. */
const openTab = (page: Page, tab: string, seen: string) =>
  page.evaluate(
    async ([name, words]) => {
      const tabs = [...document.querySelectorAll<HTMLButtonElement>('nav button')]
      const start = performance.now()
      tabs.find(({ textContent }) => textContent === name)!.click()
      while (!document.querySelector('main')?.textContent.includes(words)) await new Promise((done) => setTimeout(done))
      // A frame callback runs before the paint and the timeout set in it runs afterwards, so the
      // time includes the painting.
      await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
      return performance.now() - start
    },
    [tab, seen] as const,
  )

/** How long the page is busy with each letter, and how long after the last one the person stands there. */
const search = (page: Page, text: string) =>
  page.locator('main input[role=searchbox]').evaluate(async (field: HTMLInputElement, words) => {
    // The old words are selected, so the first letter replaces them and a search does not add to
    // the one before.
    field.select()
    const busy: number[] = []
    let start = 0
    for (const letter of words) {
      // The pause keeps work left over from one letter out of the time of the next.
      await new Promise((done) => setTimeout(done, 120))
      start = performance.now()
      // This fires the input events of real typing, which setting the value would not do.
      document.execCommand('insertText', false, letter)
      await Promise.resolve()
      // Asking for a size forces the layout now, so its cost falls within the measured time.
      document.body.getBoundingClientRect()
      busy.push(performance.now() - start)
    }
    // `start` still belongs to the last letter here, so the answer is timed from that one. The
    // words must be in lower case, as the text of the row is.
    for (;;) {
      const rows = document.querySelectorAll('main .quillon-row')
      if (rows.length === 1 && rows[0]!.textContent.toLowerCase().includes(words)) break
      await new Promise((done) => setTimeout(done))
    }
    return { busy, answered: performance.now() - start }
  }, text)

export default {
  name: 'administration',
  async run() {
    const program = await Program.start({ scenario: 'large', as: 'ada' })
    try {
      const { page } = program
      await page.setViewportSize({ width: 1440, height: 900 })
      await program.goTo('/super-admin')
      await page.getByText('Latest sign-ups').waitFor()
      const measurements: Measurement[] = []
      // In an order in which none shows the words of the next.
      const tabs = [
        ['Workspaces', 'Studio'],
        ['Users', 'Guest '],
        ['Dashboard', 'Latest sign-ups'],
      ] as const
      const times = new Map(tabs.map(([tab]) => [tab, [] as number[]]))
      // Eight rounds are run for seven values, as the first opening of each tab is dropped below.
      for (let time = 0; time <= TIMES; time++)
        for (const [tab, seen] of tabs) {
          times.get(tab)!.push(await openTab(page, tab, seen))
          await page.waitForTimeout(1000)
        }
      for (const [tab, values] of times)
        measurements.push({
          what: `the tab "${tab}" with ${SIGNED_UP} accounts, seen before`,
          value: median(values.slice(1)),
          unit: 'ms',
          bar: 50,
          isPainted: true,
        })
      // The last round ended on the dashboard, which has not the list that is searched.
      await openTab(page, 'Users', 'Guest ')
      const runs = []
      for (const text of SEARCHES) runs.push(await search(page, text))
      return [
        ...measurements,
        {
          what: 'a letter of a search among them',
          value: median(runs.flatMap(({ busy }) => busy)),
          unit: 'ms',
          bar: 16,
        },
        { what: 'its answer', value: median(runs.map(({ answered }) => answered)), unit: 'ms', bar: 200 },
      ]
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
