/*
 * Times the opening of a very large project during the start of the program, after a reload and on
 * repeated visits, then the letters of a search and the work caused by a steady stream of changes.
 * Every opening has to begin on another page, which is why the team page comes between them. The
 * last opening leaves the project on the screen for the search and the changes that follow.
 */
import type { Page } from 'playwright-core'
import { cardsOf, changeCard } from '../../cloud/projects/cards.ts'
import { LARGE_PROJECT } from '../../cloud/seed/projects.ts'
import { Program } from '../support/program.ts'
import { median, type Bench } from './bench.ts'
import { workOf } from './rows.ts'

const HOME = '/o/acme/w/default'
const PROJECT = `${HOME}/projects/${LARGE_PROJECT.id}`
const EVENTS_A_SECOND = 50
const SECONDS = 5

/** From the step to the project until its first cards are painted. */
const open = (page: Page) =>
  page.evaluate(async (address) => {
    const start = performance.now()
    location.hash = address
    // The observer is set up in the same task as the change of address, before the page can react
    // to it, so no change is missed. It looks only when something changes: were the cards already
    // there and the page quiet, this would wait forever.
    await new Promise<void>((done) => {
      const changes = new MutationObserver(() => {
        if (!document.querySelector('[data-column] [data-drag]:not(button)')) return
        changes.disconnect()
        done()
      })
      changes.observe(document.body, { childList: true, subtree: true })
    })
    await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
    return performance.now() - start
  }, PROJECT)

/** What each letter of a search costs, until the cards that are left are painted. */
const search = (page: Page, words: string) =>
  page
    .getByRole('searchbox')
    .first()
    .evaluate(async (field: HTMLInputElement, letters) => {
      field.focus()
      const times: number[] = []
      for (const letter of letters) {
        const start = performance.now()
        document.execCommand('insertText', false, letter)
        await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
        times.push(performance.now() - start)
        // The pause lies outside the measured time and lets work that a letter leaves behind
        // finish before the next one.
        await new Promise((done) => setTimeout(done, 100))
      }
      return times
    }, words)

/** How much of a second the page works while others change cards, and how long it stands still at most. */
async function followEvents(program: Program) {
  const { page } = program
  const { cloud } = program.cloud
  const cards = cardsOf(cloud, LARGE_PROJECT.id)
  const cdp = await page.context().newCDPSession(page)
  // Not awaited here, so that it runs in the page while the changes below are made. Its result is
  // collected at the end.
  const longest = page.evaluate(async (ms) => {
    let most = 0
    const end = performance.now() + ms
    for (let last = performance.now(); last < end;) {
      await new Promise((done) => setTimeout(done))
      // The loop asks for a turn again and again, and the gap between two turns is how long
      // something else held the thread. A task of 80 ms shows up as a gap of at least about that
      // length.
      most = Math.max(most, performance.now() - last)
      last = performance.now()
    }
    return most
  }, SECONDS * 1000)
  const before = await workOf(cdp)
  for (let event = 0; event < EVENTS_A_SECOND * SECONDS; event++) {
    // The step of 37 spreads the changes over the project: cards 0, 37, 74 and so on. With 5,000
    // cards event 136 wraps around to 5,032 - 5,000 = 32, and all 250 events hit different cards.
    // The priority alternates from one event to the next.
    changeCard(cloud, cards[(event * 37) % cards.length]!.id, { priority: event % 2 ? 'high' : 'low' })
    // The wait of 1000 / 50 = 20 ms comes on top of the time that the change itself takes, so 50 a
    // second is the upper limit.
    await new Promise((done) => setTimeout(done, 1000 / EVENTS_A_SECOND))
  }
  return { perSecond: ((await workOf(cdp)) - before) / SECONDS, longest: await longest }
}

export default {
  name: 'projects',
  async run() {
    const program = await Program.start({ scenario: 'large', as: 'ada' })
    try {
      const { page } = program
      // Nothing is waited for after the start, so this opening competes with whatever the program
      // still loads.
      const atStart = await open(page)
      await program.goTo(`${HOME}/team`)
      // The reload drops what the page held in memory from the first opening. It happens on the
      // team page, so the project isn't opened by the reload itself.
      await page.reload()
      await page.waitForTimeout(3000)
      const first = await open(page)
      const again: number[] = []
      for (let time = 0; time < 7; time++) {
        await program.goTo(`${HOME}/team`)
        await page.waitForTimeout(1500)
        again.push(await open(page))
        await page.waitForTimeout(1500)
      }
      const letters = await search(page, 'tents')
      await page.keyboard.press('Escape')
      await page.waitForTimeout(1000)
      const { perSecond, longest } = await followEvents(program)
      return [
        { what: 'a project of 5,000 cards while the program still starts', value: atStart, unit: 'ms', bar: 1000 },
        { what: 'the same once it has started', value: first, unit: 'ms', bar: 800 },
        { what: 'the same, visited before', value: median(again), unit: 'ms', bar: 50, isPainted: true },
        { what: 'a letter of a search in it', value: median(letters), unit: 'ms', bar: 100 },
        { what: 'work a second while 50 cards change', value: perSecond, unit: 'ms', bar: 200 },
        { what: 'its longest stretch', value: longest, unit: 'ms', bar: 50 },
      ]
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
