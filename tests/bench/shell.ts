/*
 * Measures how the window copes with a crowded sidebar: switching between projects, typing in the
 * palette, and the processor time it takes when nobody does anything. The local cloud is filled
 * before the sign-in. The clicks come first, then the palette, which is closed again, and the
 * measurement at rest comes last, after a pause.
 */
import type { Page } from 'playwright-core'
import type { Cloud } from '../../cloud/server/cloud.ts'
import { addProject, defaultScopeOf } from '../../cloud/projects/projects.ts'
import { missions } from '../../cloud/agents/missions.ts'
import { scopeViews } from '../../cloud/projects/scopes.ts'
import { PEOPLE, SEED_PASSWORD, WORKSPACE } from '../../cloud/seed/ids.ts'
import { processorTime } from '../support/processes.ts'
import { Program } from '../support/program.ts'
import { median, type Bench } from './bench.ts'

const PROJECTS = 300
const VIEWS_EACH = 8
const REST_MS = 20_000
const ROWS = 'nav[aria-label="Projects"] .quillon-row'

function fill(cloud: Cloud) {
  // Nothing is at rest while an agent works.
  for (const { id } of missions(cloud).all()) missions(cloud).remove(id)
  // Views hang on a scope and not on the project itself, so each new project's default scope is
  // looked up to receive its eight.
  for (let at = 0; at < PROJECTS; at++) {
    const project = addProject(cloud, { workspaceId: WORKSPACE, name: `Project number ${at}` }, PEOPLE.ada, false)
    const { id: scopeId } = defaultScopeOf(cloud, project.id)!
    for (let view = 0; view < VIEWS_EACH; view++)
      scopeViews(cloud).add({
        scopeId,
        name: `Saved view ${at}.${view}`,
        type: 'board',
        isDefault: false,
        settings: {},
      })
  }
}

/** How long the page works on each click, until it can be painted. */
async function clicks(page: Page) {
  return page.evaluate(async (rows) => {
    const took: number[] = []
    // Begins at the second row and goes to the eleventh, so at least eleven rows must be in the
    // sidebar. They are looked up anew each time, as a click may have replaced the elements.
    for (let at = 1; at <= 10; at++) {
      const link = document.querySelectorAll<HTMLElement>(rows)[at]!
      const start = performance.now()
      link.click()
      await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
      took.push(performance.now() - start)
    }
    return took
  }, ROWS)
}

/** The same for each letter in the palette. */
async function letters(page: Page) {
  await page.keyboard.press('Control+k')
  const palette = page.getByRole('dialog')
  await page.keyboard.type('saved')
  // The palette has to list the views before any letter is timed; otherwise the wait for their
  // first arrival would count as typing.
  await palette
    .getByRole('option', { name: /^Saved view/ })
    .first()
    .waitFor({ timeout: 60_000 })
  const took = await page.evaluate(() => {
    const field = document.querySelector<HTMLInputElement>('[role=dialog] input')!
    // React keeps its own record of a field's value by shadowing the property on the element. The
    // setter of the prototype goes past that record, so the input event below counts as a real
    // change.
    const { set } = Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, 'value')!
    return Array.from('saved view 123', (_, at) => {
      const start = performance.now()
      // The field gets a growing piece of the text: "s" at 0, "sa" at 1, and all 14 characters at
      // 13.
      set!.call(field, 'saved view 123'.slice(0, at + 1))
      field.dispatchEvent(new Event('input', { bubbles: true }))
      // Reading the height forces the layout now, so its cost falls within the measured time.
      // Painting is not part of it.
      void document.body.offsetHeight
      return performance.now() - start
    })
  })
  await page.keyboard.press('Escape')
  return took
}

export default {
  name: 'shell',
  async run() {
    const program = await Program.start()
    try {
      const { page } = program
      fill(program.cloud.cloud)
      await page.getByLabel('E-mail').fill('ada@acme.test')
      await page.getByLabel('Password').fill(SEED_PASSWORD)
      await page.keyboard.press('Enter')
      await page.locator(ROWS, { hasText: 'Project number' }).first().waitFor()

      const switching = await clicks(page)
      const typing = await letters(page)
      // Lets the work that the clicks and letters left behind run out before the rest is measured.
      await page.waitForTimeout(5000)
      const before = processorTime(program.pid!)
      await page.waitForTimeout(REST_MS)
      // Scales the 20 seconds up to a minute: 200 ms of processor time in that span gives 200 *
      // 60,000 / 20,000 = 600 ms.
      const rest = ((processorTime(program.pid!) - before) * 60_000) / REST_MS
      return [
        { what: 'other project, 300 in the sidebar', value: median(switching), unit: 'ms', bar: 50 },
        { what: 'letter in the palette, 3,000 views', value: median(typing), unit: 'ms', bar: 16 },
        { what: 'slowest letter', value: Math.max(...typing), unit: 'ms' },
        { what: 'processor for each minute at rest', value: rest, unit: 'ms' },
      ]
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
