import { mkdirSync, readFileSync } from 'node:fs'
import { createRequire } from 'node:module'
import path from 'node:path'
import type { Page } from 'playwright-core'

/** Where journeys leave what they saw. */
export const PICTURES = path.join(import.meta.dirname, '..', '..', 'artifacts')
const axe = readFileSync(createRequire(import.meta.url).resolve('axe-core/axe.min.js'), 'utf8')

/**
 * Waits for what is on its way in: half there, it is neither a picture nor readable. What stands out of sight may never
 * end, since the browser lets it rest.
 */
const comeToRest = (page: Page) =>
  page.evaluate(async () => {
    const ending = document.getAnimations().filter(({ effect }) => Number(effect?.getComputedTiming().endTime) < 1500)
    const limit = new Promise((resolve) => setTimeout(resolve, 1500))
    await Promise.race([Promise.allSettled(ending.map(({ finished }) => finished)), limit])
  })

export async function takePicture(page: Page, name: string) {
  await comeToRest(page)
  mkdirSync(PICTURES, { recursive: true })
  await page.screenshot({ path: path.join(PICTURES, `${name}.png`) })
}

interface Axe {
  configure(changes: object): void
  run(
    part: Node | string,
    options: object,
  ): Promise<{ violations: { id: string; help: string; nodes: { html: string }[] }[] }>
}

/** `part` is a selector, where the rest of a large page has been checked already. */
export async function checkAccessibility(page: Page, name: string, part?: string) {
  // The page's policy refuses a script tag, but not the debugger. Taking it in lasts longer than a check.
  if (!(await page.evaluate(() => 'axe' in window))) await page.evaluate(axe)
  const violations = await page.evaluate(async (selector) => {
    const { axe } = window as unknown as { axe: Axe }
    // Menus, dropdowns and tooltips float outside the page's landmarks by design.
    const floating =
      'dialog, svg, [role=dialog], [role=alertdialog], [role=menu], [role=tooltip], [data-quillon-portal]'
    axe.configure({ checks: [{ id: 'region', options: { regionMatcher: floating } }] })
    // What is in order, and by which selectors it would be found, takes a fifth of the time and is never read.
    return (await axe.run(selector ?? document, { resultTypes: ['violations'], selectors: false })).violations
  }, part)
  if (violations.length === 0) return
  const lines = violations.map(
    ({ id, help, nodes }) => `${id}: ${help}\n  ${nodes.map(({ html }) => html).join('\n  ')}`,
  )
  throw new Error(`The screen "${name}" is not accessible.\n${lines.join('\n')}`)
}
