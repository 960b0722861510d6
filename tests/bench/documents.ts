import type { Page } from 'playwright-core'
import { PROJECTS } from '../../cloud/seed/plan.ts'
import { Program } from '../support/program.ts'
import { median, type Bench } from './bench.ts'
import { measureScroll } from './rows.ts'
import { typeInto } from './typing.ts'

const PARTS = 60
const PART_BYTES = 1_830_000
const PROJECT = `/o/acme/w/default/projects/${PROJECTS.relaunch.id}`

/** From the press on the tab until the list of documents, seen before, has been painted. */
const openAgain = (page: Page) =>
  page
    .getByRole('button', { name: 'Documents', exact: true })
    .first()
    .evaluate(async (link: HTMLElement) => {
      const start = performance.now()
      link.click()
      while (!document.querySelector('main .quillon-row')) await new Promise((done) => setTimeout(done))
      await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
      return performance.now() - start
    })

/** Hands over a meeting of five hours, and notes the longest time in which the page drew nothing. */
const handOver = (page: Page) =>
  page.evaluate(
    async ({ address, parts, bytes }) => {
      const form = new FormData()
      const sound = crypto.getRandomValues(new Uint8Array(65_536))
      for (let at = 1; at <= parts; at++) {
        const part = new Blob(Array.from({ length: Math.ceil(bytes / sound.length) }, () => sound))
        form.append('files', new File([part], `meeting-part-${at}.webm`, { type: 'audio/webm' }))
      }
      let longest = 0
      let last = performance.now()
      let isDone = false
      requestAnimationFrame(function frame() {
        const now = performance.now()
        longest = Math.max(longest, now - last)
        last = now
        if (!isDone) requestAnimationFrame(frame)
      })
      const start = performance.now()
      const response = await fetch(address, { method: 'POST', body: form })
      isDone = true
      if (!response.ok) throw new Error(`The meeting was refused: ${response.status}`)
      return { whole: performance.now() - start, longest }
    },
    {
      address: `/orgs/acme/workspaces/default/projects/${PROJECTS.relaunch.id}/meetings/finalize`,
      parts: PARTS,
      bytes: PART_BYTES,
    },
  )

export default {
  name: 'documents',
  async run() {
    const program = await Program.start({ scenario: 'large', as: 'ada' })
    try {
      const { page } = program
      // The loader of the measurements names the functions that it hands to the page.
      await page.evaluate('globalThis.__name = (work) => work')
      await program.goTo(`${PROJECT}?view=documents`)
      await page.getByRole('article').waitFor({ timeout: 90_000 })
      await page.waitForTimeout(2000)
      const opened: number[] = []
      for (let time = 0; time < 5; time++) {
        await page.getByRole('button', { name: 'Overview', exact: true }).first().click()
        await page.waitForTimeout(500)
        opened.push(await openAgain(page))
        await page.waitForTimeout(1000)
      }
      const letters = await typeInto(
        page.getByRole('searchbox', { name: 'Search titles and tags' }),
        'measured document 1',
      )
      await page.getByRole('searchbox', { name: 'Search titles and tags' }).fill('')
      const scrolls = await measureScroll(page, 'the documents of a project')
      const meeting = await handOver(page)
      return [
        {
          what: '2,000 documents of a project, seen before',
          value: median(opened),
          unit: 'ms',
          bar: 50,
          isPainted: true,
        },
        { what: 'a letter of the search through their folders', value: median(letters), unit: 'ms', bar: 16 },
        { what: 'the slowest of them', value: Math.max(...letters), unit: 'ms' },
        ...scrolls,
        { what: 'the page stands still while a meeting of 110 MB is handed over', value: meeting.longest, unit: 'ms' },
        { what: 'all of that', value: meeting.whole, unit: 'ms' },
      ]
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
