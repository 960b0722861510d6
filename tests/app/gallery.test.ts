/*
 * Checks the gallery of controls in a real page: that words fit at several widths in two
 * languages, and that the controls can be worked by keyboard with the focus going where it should.
 * The tests of a block share one program, started before the first and stopped after the last.
 * What keeps them apart is openGallery, which loads the page anew and waits until its layout has
 * settled. A test that skipped it would inherit open layers and typed text from the one before.
 */
import type { Page } from 'playwright-core'
import { afterAll, beforeAll, describe, expect, it } from 'vitest'
import { Program, type Language } from '../support/program.ts'

let program: Program
/**
 * The question mark matters when the start itself fails: the hook still runs, and there may be no
 * program to dispose of.
 */
const stop = () => program?.dispose()

async function openGallery() {
  const { page } = program
  await page.setViewportSize({ width: 1200, height: 900 })
  // Changing the hash alone loads nothing, so the reload is what gives a fresh page, also when the
  // gallery is already open.
  await page.evaluate(() => (location.hash = '#/gallery'))
  await page.reload()
  await page.locator('[data-control=Button]').waitFor()
  // What loads a moment later moves the page, and a menu closes when its page moves.
  const height = () => page.evaluate(() => document.querySelector('main')!.scrollHeight)
  // Ends after four equal readings in a row, each followed by 150 ms. With a height of 5000 from
  // the start, the first reading differs from 0 and sets still to 0, and the loop makes it 1;
  // three more equal readings bring it to 4. A change at any point starts the count again, so a
  // page that never settles runs into the test's time limit.
  for (let last = 0, still = 0; still < 4; still++) {
    const now = await height()
    if (now !== last) still = 0
    last = now
    await page.waitForTimeout(150)
  }
  return page
}

/** Makes the window as high as its content, so that one picture and one check hold it all. */
async function showAll(page: Page, width: number) {
  // Back to a low window first: scrollHeight is never less than the height of the element itself,
  // so a main still stretched by the last, taller window could give too large a number.
  await page.setViewportSize({ width, height: 900 })
  const height = await page.evaluate(() => document.querySelector('main')!.scrollHeight)
  await page.setViewportSize({ width, height })
}

/** Words that stick out of their control, unless they end in an ellipsis or can be scrolled to. */
const cutOff = (page: Page) =>
  page.evaluate(() =>
    [document.querySelector<HTMLElement>('main')!, ...document.querySelectorAll<HTMLElement>('article *')]
      .filter((element) => {
        // Looks only at text directly inside the element, so that a long word is reported where it
        // stands and not once more for each box around it.
        const holdsWords = [...element.childNodes].some((child) => child.nodeType === Node.TEXT_NODE)
        const { textOverflow, overflowX } = getComputedStyle(element)
        const isWhole = textOverflow === 'ellipsis' || overflowX === 'auto' || element.matches('.sr-only')
        // Both widths are rounded to whole pixels, hence the one pixel of tolerance: 101 in 100
        // passes, 102 is reported. Inline elements have a clientWidth of 0 and are left out.
        const sticksOut = element.clientWidth > 0 && element.scrollWidth > element.clientWidth + 1
        // For main the words do not matter: anything that makes it wider than its box is a fault
        // of the whole page.
        return sticksOut && (element.matches('main') || (holdsWords && !isWhole))
      })
      .map((element) => element.outerHTML.slice(0, 160)),
  )

describe.each<Language>(['en', 'fr'])('the gallery in %s', (language) => {
  beforeAll(async () => {
    program = await Program.start({ language })
  })
  afterAll(stop)

  it('shows every control, readable and whole, from the widest window to a phone’s width', async () => {
    const page = await openGallery()
    for (const width of [1440, 720, 320]) {
      await showAll(page, width)
      // Compared with an empty list rather than a count, so that a failure prints the beginning of
      // each element that sticks out.
      expect(await cutOff(page)).toEqual([])
      if (width !== 720) await program.look(`gallery-${width}`)
    }
  })
})

describe('with the keyboard alone', () => {
  beforeAll(async () => {
    program = await Program.start()
  })
  afterAll(stop)

  // Names the focused element by its label, or by its text if it has none. When nothing has the
  // focus, the active element is the body, and the text of the whole page comes back, which
  // matches no expected name.
  const focused = (page: Page) =>
    page.evaluate(() => {
      const element = document.activeElement
      return element?.ariaLabel ?? element?.textContent
    })

  it('closes a select in a question in a dialog with three Escapes, and gives the focus back each time', async () => {
    const page = await openGallery()
    // Focuses before it presses Enter, so that each layer has an opener to which the focus can
    // return.
    const press = async (name: string | RegExp) => {
      await page.getByRole('button', { name }).focus()
      await page.keyboard.press('Enter')
    }
    await press('Open md')
    await press('Delete board')
    await page.getByRole('alertdialog').waitFor()
    await press(/^Its cards/)
    await page.locator('[role=option]:focus').waitFor()
    await page.keyboard.press('ArrowDown')
    expect(await focused(page)).toBe('Delete too')
    await program.look('gallery-three-layers', '[role=alertdialog]')

    await page.keyboard.press('Escape')
    // The arrow had reached 'Delete too', but Escape closes the list without choosing it: the
    // select keeps its value, and the question below stays open.
    expect(await focused(page)).toBe('Move to the archive')
    expect(await page.getByRole('alertdialog').count()).toBe(1)
    await page.keyboard.press('Escape')
    await expect.poll(() => focused(page)).toBe('Delete board')
    expect(await page.getByRole('alertdialog').count()).toBe(0)
    await page.keyboard.press('Escape')
    await expect.poll(() => focused(page)).toBe('Open md')
    expect(await page.getByRole('dialog').count()).toBe(0)
    // The same dialog, opened from elsewhere.
    await press('Open lg')
    await page.keyboard.press('Escape')
    await page.getByRole('dialog').waitFor({ state: 'detached' })
    expect(await focused(page)).toBe('Open lg')
  })

  it('speaks another language at once, and keeps what was typed', async () => {
    const page = await openGallery()
    const field = page.locator('[data-control=Textarea] textarea').first()
    await field.fill('Not saved yet')
    const dates = page.locator('[data-control=DateRangeField]')
    await dates.getByText('Mar 9, 2026 → Mar 20, 2026').waitFor()
    // The change happens without a reload, so the typed text survives only if the field stays in
    // place. The later tests expect English dates again, which rests on openGallery loading the
    // page anew.
    await page.getByRole('button', { name: 'Français' }).click()
    await dates.getByText('9 mars 2026 → 20 mars 2026').waitFor()
    expect(await field.inputValue()).toBe('Not saved yet')
  })

  it('chooses from a select with letters, unfolds its groups once a press, and tabs on', async () => {
    const page = await openGallery()
    const trigger = page.locator('[data-control=SelectField]').getByRole('button', { name: /^Status/ })
    await trigger.focus()
    await page.keyboard.press('ArrowDown')
    await page.locator('[role=option]:focus').waitFor()
    await page.keyboard.type('re')
    expect(await focused(page)).toBe('Review')
    await page.keyboard.press('Space')
    expect(await trigger.textContent()).toBe('Review')
    await page.keyboard.press('Enter')
    await page.locator('[role=option]:focus').waitFor()
    // Tab with the list open has to close it and go on to the next control, not walk through the
    // options.
    await page.keyboard.press('Tab')
    expect(await focused(page)).toBe('Codex large')

    await page.keyboard.press('Enter')
    const group = page.getByRole('button', { name: 'Of your organization' })
    await group.waitFor()
    await group.focus()
    for (const [key, open] of [
      ['Space', 'true'],
      ['Enter', 'false'],
    ] as const) {
      // Each key has to turn the group once. If a press were handled twice, once as a key and once
      // as a click, Space would open and close it again and the state would read false.
      await page.keyboard.press(key)
      expect(await group.getAttribute('aria-expanded')).toBe(open)
    }
    await page.keyboard.press('Tab')
    expect(await focused(page)).toBe('Add a model')
  })

  it('walks through a menu and its submenu, and returns to what opened it', async () => {
    const page = await openGallery()
    await page.getByRole('button', { name: 'Open menu' }).focus()
    await page.keyboard.press('Enter')
    await expect.poll(() => focused(page)).toBe('In progress')
    await page.keyboard.press('ArrowUp')
    expect(await focused(page)).toBe('Delete…')
    await page.keyboard.press('ArrowUp')
    await page.keyboard.press('ArrowRight')
    await expect.poll(() => focused(page)).toBe('Ada Lindqvist')
    await program.look('gallery-menu', '[role=menu]')
    await page.keyboard.press('Escape')
    // Escape closes one layer at a time: first the submenu, back to the item from which ArrowRight
    // opened it, then the menu, back to its button.
    expect(await focused(page)).toContain('Assign')
    await page.keyboard.press('Escape')
    expect(await focused(page)).toBe('Open menu')
  })

  it('keeps the place of each record, and offers what can be done with chosen rows', async () => {
    const page = await openGallery()
    const screen = page.locator('[data-control^="ScreenHeader, Toolbar"]')
    await screen.getByRole('tab', { name: /^All/ }).focus()
    await page.keyboard.press('ArrowRight')
    expect(await focused(page)).toContain('To review')
    expect(await screen.getByRole('tab', { selected: true }).textContent()).toContain('To review')

    const reader = () => screen.getByRole('region', { name: 'Open document' }).getByRole('region')
    const placeOf = () => reader().evaluate((element) => element.scrollTop)
    await reader().evaluate((element) => (element.scrollTop = 120))
    await expect.poll(placeOf).toBe(120)
    await screen.getByRole('row', { name: /Weekly meeting/ }).click()
    await reader().getByText('Weekly meeting').waitFor()
    expect(await placeOf()).toBe(0)
    await page.keyboard.press('Home')
    await page.keyboard.press('Enter')
    await reader().getByText('What people say').waitFor()
    // The first document was left at 120 and the second opened at 0, so the place has to be kept
    // for each record and not for the pane they share.
    expect(await placeOf()).toBe(120)

    await page.keyboard.press('Space')
    const choice = screen.getByRole('group', { name: '1 chosen' })
    await choice.getByRole('button', { name: 'Archive' }).waitFor()
    expect(await screen.getByRole('searchbox').count()).toBe(0)
    await program.look('gallery-chosen-rows', '[data-control^="ScreenHeader, Toolbar"]')
    await choice.getByRole('button', { name: 'Clear the choice' }).focus()
    await page.keyboard.press('Enter')
    // The pressed button goes away with the choice. The focus has to move to the search field,
    // which was gone while a row was chosen, or the keyboard would lose its place.
    await expect.poll(() => focused(page)).toBe('Search titles and tags')
  })

  it('leads through the steps of a dialog and back to one that is done', async () => {
    const page = await openGallery()
    await page.getByRole('button', { name: 'Plan a project' }).click()
    const dialog = page.getByRole('dialog')
    const step = dialog.locator('[aria-current=step]')
    // The number and the title are separate pieces that textContent joins without a space.
    expect(await step.textContent()).toBe('2Questions')
    await dialog.getByRole('button', { name: 'Continue' }).click()
    expect(await step.textContent()).toBe('3Roadmap')
    await program.look('gallery-steps', '[role=dialog]')
    await dialog.getByRole('button', { name: 'Done: Brief' }).click()
    expect(await step.textContent()).toBe('1Brief')
    expect(await dialog.getByRole('button', { name: 'Back' }).count()).toBe(0)
  })

  it('picks a date by arrows, opened without one', async () => {
    const page = await openGallery()
    const field = page.getByRole('button', { name: /^Due date/ })
    await field.focus()
    await page.keyboard.press('Enter')
    await expect.poll(() => focused(page)).toBe('March 12, 2026')
    await page.keyboard.press('ArrowDown')
    await page.keyboard.press('ArrowDown')
    await page.keyboard.press('ArrowDown')
    // Each ArrowDown is a week, so three are 21 days: 19 lead from March 12 to March 31, and two
    // more to April 2. The walk thus crosses into the next month.
    expect(await focused(page)).toBe('April 2, 2026')
    await program.look('gallery-date', '[role=dialog]')
    await page.keyboard.press('Enter')
    expect(await field.textContent()).toBe('Apr 2, 2026')
    expect(await focused(page)).toBe('Apr 2, 2026')
  })
})
