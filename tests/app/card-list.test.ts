/*
 * Checks the table view of a project, and its figures, by choosing, moving, sorting and dragging
 * rows. Opening a view finds the project, its default scope and the view in the cloud's tables,
 * and returns the scope's API path for adding faults. What the table shows is read from the page
 * as a list of titles per status, so the tests compare order and not just presence. The helpers
 * depend on the program that the running test has started, also for its language.
 */
import { afterEach, expect, it } from 'vitest'
import { cards } from '../../cloud/projects/cards.ts'
import { projects } from '../../cloud/projects/projects.ts'
import { scopes, scopeViews } from '../../cloud/projects/scopes.ts'
import { Program, SPEAKERS, type Language } from '../support/program.ts'
import { textIn, type Words } from '../support/texts.ts'

let program: Program
afterEach(() => program.dispose())

/**
 * Takes the language from the running program, so it can be called only once a test has started
 * one.
 */
const t = (...words: Words) => textIn(program.language, ...words)

/** Opens a view of the project that has the most to show. */
async function open(type: 'list' | 'stats', language: Language = 'en') {
  const { cloud } = program.cloud
  // Each language has a project and a workspace of its own.
  const [name, workspace] = language === 'en' ? ['Website relaunch', 'default'] : ['Refonte du site', 'atelier']
  const { id: projectId } = projects(cloud).find((project) => project.name === name)!
  const { id: scopeId } = scopes(cloud).find((scope) => scope.projectId === projectId && scope.isDefault)!
  const view = scopeViews(cloud).find((other) => other.scopeId === scopeId && other.type === type)!
  await program.page.setViewportSize({ width: 1400, height: 1200 })
  await program.goTo(`/o/acme/w/${workspace}/projects/${projectId}?scope=${scopeId}&view=${view.id}`)
  // This is the path of the API, not the address of the page.
  return `/orgs/acme/workspaces/${workspace}/projects/${projectId}/scopes/${scopeId}`
}

const table = () => program.page.getByRole('main').getByRole('treegrid')
/**
 * The name matches in part, so "Newsletter" is enough to find "Newsletter sign-up on the receipt".
 * A part that fits two rows would make actions on it fail.
 */
const row = (title: string) => table().getByRole('row', { name: title })
/** What stands where, from top to bottom: the titles below the name of their status. */
const listed = (status: string) =>
  table().evaluate((element, name) => {
    // The order in the document need not be the order on the screen, so rows are sorted by their
    // index, as numbers: as text, 10 would come before 9.
    const rows = [...element.querySelectorAll<HTMLElement>('.quillon-row')].toSorted(
      (a, b) => Number(a.dataset['index']) - Number(b.dataset['index']),
    )
    // Rows of level 1 are the statuses. Reading starts behind the one asked for and stops at the
    // next, and rows without a title are passed over. Only rows that are in the document are seen.
    const from = rows.findIndex((other) => other.ariaLevel === '1' && other.textContent.startsWith(name))
    const titles: string[] = []
    for (const other of rows.slice(from + 1)) {
      if (other.ariaLevel === '1') break
      const title = other.querySelector('[data-title]')
      if (title) titles.push(title.textContent)
    }
    return titles
  }, status)
const focused = () => program.page.evaluate(() => document.activeElement?.getAttribute('aria-label'))

it.each<Language>(['en', 'fr'])('shows a board as a table and in figures (%s)', async (language) => {
  program = await Program.start({ language, as: SPEAKERS[language] })
  const { page } = program
  await open('list', language)
  const unfold = table()
    .getByRole('button', { name: t('listView.subtasks') })
    .first()
  await unfold.click()
  // A ticked box appears among the unfolded subtasks. Waiting for it keeps the picture from
  // showing a half-open row.
  await table().getByRole('checkbox', { checked: true }).first().waitFor()
  await table().locator('[data-choose]').first().click()
  await program.look('card-list')
  await page.keyboard.press('Escape')
  await page
    .getByRole('columnheader', { name: t('listView.header.dueDate') })
    .getByRole('button')
    .click()
  // Sorted by date, the rows no longer stand below their status, and each carries it on a button
  // instead. Such a button shows that the new order is drawn.
  await page
    .getByRole('button', { name: `${t('listView.header.status')}: ` })
    .first()
    .waitFor()
  await program.look('card-list-by-date', 'main')
  await open('stats', language)
  await page.getByRole('group', { name: t('cockpit.widgets.missions'), exact: true }).waitFor()
  await program.look('card-figures', 'main')
})

it('moves chosen cards to the top of a status as they are listed, and keeps chosen what fails', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  const api = await open('list')
  await row('Cookie notice').waitFor()
  const before = await listed('To do')
  // Five neighbours in the order they are listed. The middle one is made to fail, so a gap in the
  // middle is tested: of a, b, c, d, e the cards a, b, d, e move.
  const moved = before.slice(before.indexOf('Cookie notice in one sentence')).slice(0, 5)
  const failing = cards(program.cloud.cloud).find(({ title }) => title === moved[2])!
  program.cloud.cloud.faults.add({ kind: 'refuse', status: 500, path: `${api}/tasks/${failing.id}` })

  // The last is chosen first and Shift then extends the choice upwards. The moved cards must
  // follow the order of the list and not the order of choosing.
  await row(moved[4]!).locator('[data-choose]').click()
  await row(moved[0]!)
    .locator('[data-choose]')
    .click({ modifiers: ['Shift'] })
  const bar = page.getByRole('group', { name: /chosen/ })
  await bar.getByRole('button', { name: t('listView.bulk.move') }).click()
  await page.getByRole('option', { name: 'Done' }).click()
  await page.getByRole('alert').getByText('1 of 5').waitFor()
  // The four that moved are no longer chosen, and the one left over can be tried again. This also
  // marks the end of the whole move, so the lists can be read at once.
  await bar.getByText('1 chosen').waitFor()
  expect((await listed('Done')).slice(0, 4)).toEqual(moved.filter((title) => title !== failing.title))
  expect(await row(failing.title).getAttribute('aria-selected')).toBe('true')
})

it('does everything with the keyboard alone: the menu of a row, a move two statuses on, and its undoing', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  await open('list')
  await row('Cookie notice').focus()
  await page.keyboard.press('Shift+F10')
  await page.getByRole('menuitem', { name: t('common.archive') }).focus()
  await page.keyboard.press('Enter')
  await row('Cookie notice').waitFor({ state: 'detached' })

  const title = 'Let visitors compare two products'
  await row(title).focus()
  const pickUp = async () => {
    // Goes by the label of the button and not by a number of presses, so another button in the row
    // does not matter.
    while ((await focused()) !== t('automation.action.moveCard')) await page.keyboard.press('ArrowRight')
    await page.keyboard.press('Space')
    await page.keyboard.press('ArrowRight')
    await expect.poll(() => listed('In progress')).toContain(title)
  }
  // The first time the card is carried to In progress and given up with Escape, which has to bring
  // it back to To do. The second time one more arrow takes it on to Review before Space drops it.
  await pickUp()
  await page.keyboard.press('Escape')
  await expect.poll(() => listed('To do')).toContain(title)
  await pickUp()
  await page.keyboard.press('ArrowRight')
  await page.keyboard.press('Space')
  await expect.poll(() => listed('Review')).toContain(title)
  // Enter on a button presses the button, and opens no card.
  while (!(await focused())?.startsWith(t('listView.header.priority'))) await page.keyboard.press('ArrowRight')
  await page.keyboard.press('Enter')
  await page.getByRole('option', { name: t('common.priority.high') }).click()
  await row(title).getByText(t('common.priority.high')).waitFor()
  // An opened card would show in the address.
  expect(page.url()).not.toContain('card=')
})

it('drops a row where the line stood, without scrolling away from it', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  await open('list')
  // Opening made the window 1200 high. At 700 the rows no longer fit, so there is something to
  // scroll.
  await page.setViewportSize({ width: 1400, height: 700 })
  const scroller = page.locator('main .quillon-rows')
  await row('Newsletter').waitFor()
  await scroller.evaluate((element) => element.scrollTo({ top: 90 }))
  // The pointer goes to the row before it goes to its grip, as a hand would.
  await row('Newsletter').hover()
  await row('Newsletter').locator('[data-grip]').hover()
  await page.mouse.down()
  const target = (await row('Make the help').boundingBox())!
  await page.mouse.move(target.x + 200, target.y + 4, { steps: 4 })
  await page.mouse.move(target.x + 200, target.y + 18)
  // Holds the row still for a moment, so that scrolling set off by the drag would have begun by
  // now. The position is compared with the 90 pixels set above.
  await page.waitForTimeout(100)
  await page.mouse.up()
  const titles = await listed('To do')
  // Directly in front of the target: if that stands at 4, the dropped row has to be at 3.
  expect(titles.indexOf('Newsletter sign-up on the receipt')).toBe(titles.indexOf('Make the help pages printable') - 1)
  expect(await scroller.evaluate((element) => element.scrollTop)).toBe(90)
  expect(page.url()).not.toContain('card=')
})
