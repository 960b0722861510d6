import type { Page } from 'playwright-core'
import { REPORTS } from '../../cloud/seed/mail-letters.ts'
import { PROJECTS, type SeedProject } from '../../cloud/seed/plan.ts'
import texts from '../../renderer/locales/en/mail/list.ts'
import { Program } from '../support/program.ts'
import type { Bench } from './bench.ts'
import { measureScroll } from './rows.ts'

const more = texts['mail.loadMore'].split(' (')[0]!

/** From the press on a row until something of its conversation is painted. */
const openRow = (page: Page, row: number, shown: string) =>
  page.evaluate(
    async ([at, selector]) => {
      const rows = document.querySelectorAll<HTMLElement>('.mail-list .quillon-row')
      const subject = rows[at]!.querySelector('.text-sm')!.textContent
      const start = performance.now()
      rows[at]!.click()
      while (document.querySelector('.mail-reader h2')?.textContent !== subject || !document.querySelector(selector))
        await new Promise((done) => requestAnimationFrame(done))
      await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
      return performance.now() - start
    },
    [row, shown] as const,
  )

export default {
  name: 'mail',
  async run() {
    const program = await Program.start({ scenario: 'large', as: 'ada' })
    const { page } = program
    const open = ({ id }: SeedProject) => program.goTo(`/o/acme/w/default/projects/${id}?view=messages`)
    try {
      await open(PROJECTS.onboarding)
      const report = page.getByRole('row').filter({ hasText: REPORTS.line.subject[0] })
      await report.waitFor()
      const at = Number(await report.getAttribute('data-index')) - 1
      const first = await openRow(page, at, '.mail-reader iframe:not(.opacity-0)')

      await open(PROJECTS.mobile)
      const next = page.getByRole('button', { name: more })
      await openRow(page, 1, '.mail-reader article p')
      await openRow(page, 0, '.mail-reader article p')
      const again = await openRow(page, 1, '.mail-reader article p')
      while (await next.isVisible()) {
        await next.click()
        await page.waitForFunction(() => !document.querySelector('.mail-list button[aria-busy="true"]'))
      }
      return [
        { what: 'read a conversation of 100 newsletters', value: first, unit: 'ms', bar: 300 },
        { what: 'open a conversation read before', value: again, unit: 'ms', bar: 50 },
        ...(await measureScroll(page, 'a mailbox of 2,000 conversations')),
      ]
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
