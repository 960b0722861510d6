/*
 * Measures a large workflow on its canvas: opening it twice, moving the canvas, dragging one step,
 * and typing in a step's panel. Each opening starts from the list view of the same project, so
 * that the graph has to be built up on the screen. The drags send mouse events through the
 * browser's debugging protocol while the frames are counted. The typing comes last, in the panel
 * that a click on another step opens.
 */
import type { CDPSession, Page } from 'playwright-core'
import { LARGE_PROJECT } from '../../cloud/seed/projects.ts'
import { defaultScopeOf } from '../../cloud/projects/projects.ts'
import { scopeViews } from '../../cloud/projects/scopes.ts'
import { Program } from '../support/program.ts'
import type { Bench } from './bench.ts'
import { framesDuring } from './rows.ts'

/** From the way to the view until all steps can be seen. */
const openWorkflow = (page: Page, address: string) =>
  page.evaluate(async (hash) => {
    const start = performance.now()
    location.hash = hash
    // The edges are the sign that the graph stands; the wait ends once there are at least 300 of
    // them.
    while (document.querySelectorAll('.react-flow__edge').length < 300) await new Promise((done) => setTimeout(done))
    await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
    return performance.now() - start
  }, address)

/**
 * Holds a button down for about a second and swings the pointer around the point where it was
 * pressed. The caller chooses a point on what should move, and counts the frames meanwhile.
 */
export async function drag(cdp: CDPSession, button: 'left' | 'right', x: number, y: number) {
  const send = (type: 'mousePressed' | 'mouseMoved' | 'mouseReleased', by: number) =>
    cdp.send('Input.dispatchMouseEvent', {
      type,
      button,
      x: x + by,
      y: y + by / 2,
      clickCount: 1,
      buttons: button === 'left' ? 1 : 2,
    })
  await send('mousePressed', 0)
  const end = performance.now() + 1000
  for (let step = 0; performance.now() < end; step++) {
    // The sine keeps the pointer within 150 pixels to either side, and half as far up and down. At
    // step 31 it is about 150 to the right and 75 down, and a whole swing takes some 126 steps.
    await send('mouseMoved', 150 * Math.sin(step / 20))
    await new Promise((done) => setTimeout(done, 8))
  }
  // Let go where it was pressed, so the net movement of the pointer is zero.
  await send('mouseReleased', 0)
}

/** How long the page works for a letter, until it can be seen. */
const typeLetter = (page: Page) =>
  page.getByLabel('Name', { exact: true }).evaluate(async (field: HTMLInputElement) => {
    const times: number[] = []
    for (let count = 0; count < 20; count++) {
      // Lets the frame of the previous letter pass first, so that its painting is not counted with
      // this one.
      await new Promise((done) => requestAnimationFrame(() => setTimeout(done)))
      const start = performance.now()
      field.focus()
      document.execCommand('insertText', false, 'x')
      times.push(performance.now() - start)
    }
    // Of the 20 sorted times this is the eleventh, the upper of the two in the middle, so a few
    // slow letters hardly matter.
    return times.toSorted((one, other) => one - other)[10]!
  })

export default {
  name: 'workflow',
  async run() {
    const program = await Program.start({ scenario: 'large', as: 'ada' })
    try {
      const { page } = program
      await page.setViewportSize({ width: 1440, height: 900 })
      const scopeId = defaultScopeOf(program.cloud.cloud, LARGE_PROJECT.id)!.id
      const addressOf = (wanted: 'list' | 'pipeline') => {
        // The view's own scope is renamed here, because the same name outside holds the scope that
        // is looked for.
        const view = scopeViews(program.cloud.cloud).find(({ scopeId: of, type }) => of === scopeId && type === wanted)!
        return `/o/acme/w/default/projects/${LARGE_PROJECT.id}?scope=${scopeId}&view=${view.id}`
      }
      await program.goTo(addressOf('list'))
      await page.locator('main .quillon-row').first().waitFor()
      await page.waitForTimeout(1500)
      const first = await openWorkflow(page, addressOf('pipeline'))
      await program.goTo(addressOf('list'))
      // The old graph must be gone before the next opening. Its edges would otherwise satisfy the
      // wait at once, and the time would be far too short.
      await page.locator('.react-flow').waitFor({ state: 'detached' })
      await page.waitForTimeout(500)
      const again = await openWorkflow(page, addressOf('pipeline'))
      await page.waitForTimeout(1000)
      const cdp = await page.context().newCDPSession(page)
      const panning = await framesDuring(cdp, () => drag(cdp, 'right', 500, 500))
      // Read after the canvas was moved, since the place of the step on the screen depends on
      // that.
      const step = (await page.locator('.react-flow__node[data-id="44"]').boundingBox())!
      const dragging = await framesDuring(cdp, () => drag(cdp, 'left', step.x + 30, step.y + 8))
      // Another one: what was dragged may lie under its neighbours.
      await page.locator('.react-flow__node[data-id="100"]').click()
      await page.getByLabel('Name', { exact: true }).waitFor()
      await page.waitForTimeout(500)
      return [
        { what: '200 steps of a workflow', value: first, unit: 'ms', bar: 300 },
        { what: 'the same when they are shown again', value: again, unit: 'ms', bar: 300 },
        { what: 'a frame while the canvas moves', value: 1000 / panning, unit: 'ms', bar: 17 },
        { what: 'a frame while a step is dragged', value: 1000 / dragging, unit: 'ms', bar: 17 },
        { what: 'a letter in the panel of a step', value: await typeLetter(page), unit: 'ms', bar: 16 },
      ]
    } finally {
      await program.dispose()
    }
  },
} satisfies Bench
