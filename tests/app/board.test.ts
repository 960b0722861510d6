/*
 * Plays the project board in a real page against a cloud that runs beside the test, with keyboard,
 * mouse and changes made behind the page's back. Each test starts its own program and keeps it in
 * one shared variable, from which the helpers take the page and the cloud's tables, so none of
 * them works before the start has resolved. Steps are checked on two sides: locators tell what the
 * page draws, and a look into the tables tells what the cloud has stored. The page may be ahead of
 * the cloud, so stored places are polled after a drop.
 */
import { afterEach, expect, it } from 'vitest'
import { placeInSight } from '../../cloud/projects/card-places.ts'
import { cards } from '../../cloud/projects/cards.ts'
import { projects } from '../../cloud/projects/projects.ts'
import { columns, scopes, scopeTasks, scopeViews } from '../../cloud/projects/scopes.ts'
import { Program, SPEAKERS, type Language } from '../support/program.ts'
import { textIn, textsIn } from '../support/texts.ts'

/**
 * Assigned by each test rather than in a shared setup, because the language and the account differ
 * between tests.
 */
let program: Program
afterEach(() => program.dispose())

/**
 * Finds the project by its name and waits until a card stands in "In progress". Without that wait
 * a test could press keys before there is a card to focus. The id it returns serves to build
 * addresses and fault paths.
 */
const openBoard = async () => {
  const { id } = projects(program.cloud.cloud).find(({ name }) => name === 'Website relaunch')!
  await program.page.setViewportSize({ width: 1440, height: 900 })
  await program.goTo(`/o/acme/w/default/projects/${id}`)
  await program.page.getByRole('region', { name: 'In progress' }).getByRole('group').first().waitFor()
  return id
}
/**
 * The name has to match exactly, because a locator that finds two cards makes the next action
 * fail.
 */
const card = (name: string) => program.page.getByRole('group', { name, exact: true })
/**
 * Proves that the card is drawn in that column, which can be true before the cloud knows of it.
 */
const inColumn = (column: string, name: string) =>
  program.page.getByRole('region', { name: column, exact: true }).getByRole('group', { name, exact: true })
/** Where the cloud has a card. */
const placeOf = (title: string) => {
  // Goes from the title to the card's id, from there to its row in a scope, and then to the
  // column's name. The result is a pair such as ['In progress', 2]. A title that no card has
  // throws here.
  const { cloud } = program.cloud
  const { id } = cards(cloud).find((row) => row.title === title)!
  const { columnId, order } = scopeTasks(cloud).find(({ taskId }) => taskId === id)!
  return [columns(cloud).get(columnId!)?.name, order]
}

it('moves, undoes and archives by keyboard alone', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  await openBoard()
  const press = async (...keys: string[]) => {
    for (const key of keys) await page.keyboard.press(key)
  }
  const title = 'Write the new pricing page'
  const before = placeOf(title)
  await card(title).focus()
  // Space picks the card up and the arrows carry it, so it is already drawn in Review before
  // anything is dropped. Escape then has to bring it back on the page and leave the cloud's place
  // as it was.
  await press('Space', 'ArrowRight', 'ArrowDown')
  await inColumn('Review', title).waitFor()
  await press('Escape')
  await inColumn('In progress', title).waitFor()
  expect(placeOf(title)).toEqual(before)

  await press('Space', 'ArrowRight', 'ArrowRight', 'Home', 'Space')
  // The second Space drops the card. Two steps to the right lead from In progress past Review to
  // Done, and after Home the order number expected there equals the one it had in its old column.
  await expect.poll(() => placeOf(title)).toEqual(['Done', before[1]])
  // It is enough that this message is in the document; it need not be visible.
  await page.getByText(textIn('en', 'board.dnd.end', { item: title, column: 'Done' })).waitFor({ state: 'attached' })

  await press('Shift+F10')
  const archive = page.getByRole('menuitem', { name: textIn('en', 'common.archive') })
  await archive.waitFor()
  // Walks down the menu until Archive has the focus, whatever stands above it. The limit of 20
  // presses keeps a menu that never gets there from looping forever: the wait for the card to go
  // then fails instead.
  for (let at = 0; at < 20 && !(await archive.evaluate((item) => item === document.activeElement)); at++)
    await press('ArrowDown')
  await press('Enter')
  await card(title).waitFor({ state: 'detached' })
  expect(cards(program.cloud.cloud).find((row) => row.title === title)!.archived).toBe(true)
  // The focused card is gone now, and the focus has to land somewhere within a column. Had it
  // fallen back to the body, closest would find nothing and give null.
  expect(await page.evaluate(() => document.activeElement?.closest('[data-column]') !== null)).toBe(true)
})

it('leaves the focus where it is while a colleague moves cards, and on a card whose move was refused', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  const { cloud } = program.cloud
  const projectId = await openBoard()
  const title = 'Write the new pricing page'
  await card('Delivery times per country').focus()
  // Home moves the focus to another card, whose title is read from its label instead of being
  // fixed here. That same card is moved by the colleague below.
  await page.keyboard.press('Home')
  const focused = (await page.evaluate(() => document.activeElement?.getAttribute('aria-label')))!
  await page.getByRole('region', { name: 'To do' }).locator('[data-adds]').click()
  await page.keyboard.type('Ask the ')
  const review = columns(cloud).find((column) => column.projectId === projectId && column.name === 'Review')!
  // Changes the cloud directly, so the page learns of the move as it would of anybody else's. It
  // happens in the middle of a sentence: if the redrawing took the focus, "printer" would go
  // elsewhere and the field would still read "Ask the ".
  placeInSight(
    cloud,
    cards(cloud).find((row) => row.title === focused)!,
    {
      scopeId: review.scopeId,
      columnId: review.id,
    },
  )
  await inColumn('Review', focused).waitFor()
  await page.keyboard.type('printer')
  expect(await page.getByPlaceholder(textIn('en', 'card.titlePlaceholder')).inputValue()).toBe('Ask the printer')

  const path = `/orgs/acme/workspaces/default/projects/${projectId}/scopes/`
  // Added once the board is open, and limited to changes below this project's scopes. The drop is
  // therefore refused, and the card that goes back to its column has to have the focus again.
  cloud.faults.add({ kind: 'refuse', status: 403, method: 'PATCH', path })
  await card(title).focus()
  for (const key of ['Space', 'ArrowRight', 'Space']) await page.keyboard.press(key)
  await page.getByRole('alert').waitFor()
  await expect.poll(() => card(title).evaluate((tile) => tile === document.activeElement)).toBe(true)
})

it('drops a card where the line is, and scrolls to what is out of sight', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  await openBoard()
  // Where the card is dropped first, nothing scrolls yet.
  await page.setViewportSize({ width: 1440, height: 1100 })
  const title = 'Delivery times per country'
  // Takes the card near its upper left corner and moves on with the button held, since a press
  // without movement is no drag. The box is measured at each call, because the first drop changes
  // where the card is.
  const pick = async () => {
    const { x, y } = (await card(title).boundingBox())!
    await page.mouse.move(x + 60, y + 12)
    await page.mouse.down()
    await page.mouse.move(x + 70, y + 24, { steps: 3 })
  }
  await pick()
  const target = (await inColumn('In progress', 'Write the new pricing page').boundingBox())!
  // Twelve pixels below the upper edge is in the upper part of the card, so the line has to appear
  // above it. Waiting for the line makes sure that the drop place is known before the button is
  // let go.
  await page.mouse.move(target.x + 80, target.y + 12, { steps: 5 })
  await page.locator('[data-line=above]').waitFor()
  await page.mouse.up()
  await expect.poll(() => placeOf(title)).toEqual(['In progress', 2])
  // A drag is no click.
  expect(page.url()).not.toContain('card=')

  await pick()
  const todo = (await page.getByRole('region', { name: 'To do' }).boundingBox())!
  // The pointer rests 12 pixels above the lower edge of the column and moves no more, so the last
  // card has to come into sight by the board's own scrolling.
  await page.mouse.move(todo.x + 100, todo.y + todo.height - 12, { steps: 5 })
  const last = inColumn('To do', 'Let visitors compare two products')
  await last.waitFor()
  // Escape comes while the button is still down and ends the drag. Letting go afterwards must not
  // drop anything, so the card keeps place 2.
  await page.keyboard.press('Escape')
  await page.mouse.up()
  expect(placeOf(title)).toEqual(['In progress', 2])
})

it.each<Language>(['en', 'fr'])('shows a scope as a board and as a calendar (%s)', async (language) => {
  program = await Program.start({ language, as: SPEAKERS[language] })
  const { page } = program
  const { cloud } = program.cloud
  const t = textsIn(language)
  // Projects, columns and cards keep their English names in both languages, as they are data of
  // the cloud. Labels of the program go through t.
  const projectId = await openBoard()
  await program.look('board')
  await card('Shorten the checkout to three steps').click({ button: 'right' })
  await page.getByRole('menuitem', { name: t('taskCard.labels') }).hover()
  await page.getByRole('listbox').waitFor()
  await program.look('board-card-menu', '.quillon-menu')
  // One Escape for the list that hovering opened, and one for the menu below it.
  await page.keyboard.press('Escape')
  await page.keyboard.press('Escape')
  await page
    .getByRole('region', { name: 'Review' })
    .getByRole('button', { name: t('toolbar.moreActions') })
    .click()
  await page.getByRole('menuitem', { name: t('common.delete') }).click()
  await program.look('board-column-deletion', '[role=alertdialog]')
  await page.keyboard.press('Escape')

  // Takes the project's first two scopes in the order of the table: the first has cards to show,
  // the second is expected to be empty.
  const [board, other] = scopes(cloud).filter((scope) => scope.projectId === projectId)
  const calendar = scopeViews(cloud).find(({ scopeId, type }) => scopeId === board!.id && type === 'calendar')!
  const show = (scopeId: string, viewId = '') =>
    program.goTo(`/o/acme/w/default/projects/${projectId}?scope=${scopeId}&view=${viewId}`)
  await show(board!.id, calendar.id)
  await page.getByRole('table', { name: t('calendar.label') }).waitFor()
  await program.look('calendar')

  await show(other!.id)
  await page.getByText(t('boardColumn.dropHere')).first().waitFor()
  await program.look('board-empty')
  const empty = scopeViews(cloud).add({
    scopeId: other!.id,
    name: 'Month',
    type: 'calendar',
    isDefault: false,
    settings: {},
  })
  // The new view was written straight into the cloud's table, so the page loads afresh before it
  // is sent there.
  await page.reload()
  await show(other!.id, empty.id)
  await page.getByText(t('calendar.noScheduledCards')).waitFor()
  await program.look('calendar-empty')
})
