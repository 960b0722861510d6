import type { Locator } from 'playwright-core'
import { REPORTS } from '../../cloud/seed/mail-letters.ts'
import { PROJECTS, type SeedProject } from '../../cloud/seed/plan.ts'
import texts from '../../renderer/locales/en/mail/list.ts'
import { Program } from '../support/program.ts'
import type { Bench } from './bench.ts'
import { measureScroll } from './rows.ts'

const more = texts['mail.loadMore'].split(' (')[0]!

/** From the press on a conversation until something of it is painted. */
const openThread = (row: Locator, shown: string) =>
  row.evaluate(async (element: HTMLElement, selector) => {
    const subject = element.querySelector('.text-sm')!.textContent
    const start = performance.now()
    element.click()
    while (document.querySelector('.mail-reader h2')?.textContent !== subject || !document.querySelector(selector))
      await new Promise((done) => requestAnimationFrame(done))
    await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
    return performance.now() - start
  }, shown)

export default {
  name: 'mail',
  async run() {
    const program = await Program.start({ scenario: 'large', as: 'ada' })
    const { page } = program
    const open = ({ id }: SeedProject) => program.goTo(`/o/acme/w/default/projects/${id}?view=messages`)
    try {
      await open(PROJECTS.onboarding)
      const report = page.getByRole('row').filter({ hasText: REPORTS.line.subject[0] })
      const first = await openThread(report, '.mail-reader iframe:not(.opacity-0)')

      await open(PROJECTS.mobile)
      await report.waitFor({ state: 'detached' })
      const next = page.getByRole('button', { name: more })
      const rows = page.locator('.mail-list .quillon-row')
      for (const at of [1, 0]) await openThread(rows.nth(at), '.mail-reader article p')
      const again = await openThread(rows.nth(1), '.mail-reader article p')
      while (await next.isVisible()) {
        await next.click()
        await page.waitForFunction(() => !document.querySelector('.mail-list button[aria-busy="true"]'))
      }
      // The button stands at the end of the list.
      await page.locator('.mail-list .quillon-rows').evaluate((list) => list.scrollTo(0, 0))
      return [
        { what: 'read a conversation of 100 newsletters', value: first, unit: 'ms', bar: 300 },
        { what: 'open a conversation read before', value: again, unit: 'ms', bar: 50, isPainted: true },
        ...(await measureScroll(page, 'a mailbox of 2,000 conversations')),
      ]
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
