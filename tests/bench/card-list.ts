/*
 * Measures the list view of a project with thousands of cards: first how it scrolls, then how long
 * the choice of a row takes. The address needs the id of that view, which is looked up in the data
 * of the running cloud.
 */
import type { Page } from 'playwright-core'
import { defaultScopeOf } from '../../cloud/projects/projects.ts'
import { scopeViews } from '../../cloud/projects/scopes.ts'
import { LARGE_PROJECT } from '../../cloud/seed/projects.ts'
import { Program } from '../support/program.ts'
import type { Bench } from './bench.ts'
import { measureScroll } from './rows.ts'

/**
 * A project can have views in several scopes, so both the default scope and the type have to
 * match. Without such a view this throws.
 */
function listIn({ cloud: { cloud } }: Program) {
  const { id } = defaultScopeOf(cloud, LARGE_PROJECT.id)!
  return scopeViews(cloud).find(({ scopeId, type }) => scopeId === id && type === 'list')!.id
}

/** From the press on a row's box until the row and the bar are painted. */
const choose = (page: Page) =>
  page
    .locator('main [data-choose]')
    .nth(2)
    .evaluate(async (box: HTMLElement) => {
      const start = performance.now()
      box.click()
      // Nothing is polled here: the time ends with the first frame after the click, whatever that
      // frame shows.
      await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
      return performance.now() - start
    })

export default {
  name: 'card list',
  async run() {
    const program = await Program.start({ scenario: 'large', as: 'ada' })
    try {
      const { page } = program
      await program.goTo(`/o/acme/w/default/projects/${LARGE_PROJECT.id}?view=${listIn(program)}`)
      const scrolled = await measureScroll(page, 'a list of 5,000 cards')
      return [...scrolled, { what: 'a chosen card in it', value: await choose(page), unit: 'ms', bar: 100 }]
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
