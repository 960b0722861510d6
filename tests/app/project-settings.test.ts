/*
 * Drives the running program through a project's settings and its mind map, in English and French.
 * The tests act through the page and then read the cloud's own stores, so they check what was
 * saved as well as what is shown. Some steps write to those stores directly, which stands for a
 * change made by someone else while a panel is open. The program is started inside each test and
 * disposed of after it, and the address helpers pick the workspace that belongs to the language.
 */
import { afterEach, expect, it } from 'vitest'
import { columns, scopes, scopeTasks, scopeViews } from '../../cloud/projects/scopes.ts'
import { cards, cardsOf } from '../../cloud/projects/cards.ts'
import { PLACES } from '../../cloud/seed/plan.ts'
import { Program, SPEAKERS, type Language } from '../support/program.ts'
import { textsIn } from '../support/texts.ts'

let program: Program
afterEach(() => program.dispose())

const PANELS = {
  share: 'projectModals.membersTitle',
  labels: 'projectModals.labelsTitle',
  automations: 'projectModals.automationsTitle',
  customFields: 'projectModals.customFieldsTitle',
  knowledge: 'toolbar.projectKnowledge',
  workflows: 'pipelines.sidebar',
  progress: 'progressStatuses.projectTitle',
  columns: 'overview.columns',
  archivedCards: 'projectModals.archivedCardsTitle',
} as const
const placeOf = (language: Language) => PLACES.find((place) => place.language === language)!
const addressOf = (language: Language, projectId: string) =>
  `/o/acme/w/${language === 'fr' ? 'atelier' : 'default'}/projects/${projectId}`

it.each<Language>(['en', 'fr'])('sets up a project in panels beside its board (%s)', async (language) => {
  program = await Program.start({ language, as: SPEAKERS[language] })
  const { page } = program
  const { cloud } = program.cloud
  const t = textsIn(language)
  const { web } = placeOf(language)
  // A locator is looked up anew at each use, so this means whichever dialog is last on the page at
  // that moment, also after later navigations.
  const panel = page.getByRole('dialog').last()
  for (const [kind, title] of Object.entries(PANELS)) {
    await program.goTo(`${addressOf(language, web.id)}?projectPanel=${kind}`)
    await page.getByRole('dialog', { name: t(title) }).waitFor()
    await program.look(`project-settings-${kind}`, '[role=dialog]')
  }

  // Somebody else fills a column of the other board while the panel is open.
  const launch = scopes(cloud).find(({ projectId, isDefault }) => projectId === web.id && !isDefault)!
  // Destructuring takes the first two columns in stored order. The code below relies on the panel
  // listing them in that order: the second list item, nth(1), has to be the column held in second.
  const [first, second] = columns(cloud).filter(({ scopeId }) => scopeId === launch.id)
  await program.goTo(`${addressOf(language, web.id)}?projectPanel=columns`)
  const row = panel.getByRole('region', { name: launch.name }).getByRole('listitem').nth(1)
  await row.hover()
  const { id: taskId } = cardsOf(cloud, web.id)[0]!
  // Written to the store only after the panel has shown its rows, so the deletion meets a card
  // that was not there when the panel opened.
  scopeTasks(cloud).add({ scopeId: launch.id, columnId: second!.id, taskId, order: 0 })
  await row.getByRole('button', { name: t('common.delete') }).click()
  await page.getByRole('alertdialog').waitFor()
  await program.look('project-settings-delete-column', '[role=alertdialog]')
  await page.getByRole('alertdialog').getByRole('button').last().click()
  // Deleting the second column must not lose its card: it has to turn up in the first one. Polling
  // is needed because the store changes some time after the click.
  await expect.poll(() => scopeTasks(cloud).find((task) => task.scopeId === launch.id)?.columnId).toBe(first!.id)

  await panel
    .getByRole('button', { name: t('overview.openColumnProperties', { name: first!.name }) })
    .last()
    .click()
  const name = panel.getByRole('textbox', { name: t('column.name') })
  await name.fill('Ready')
  await name.press('Enter')
  await expect.poll(() => columns(cloud).get(first!.id)?.name).toBe('Ready')
  await program.look('project-settings-column', '[role=dialog]')
})

it.each<Language>(['en', 'fr'])(
  'shows a board as trees, and hangs a card elsewhere by keyboard (%s)',
  async (language) => {
    program = await Program.start({ language, as: SPEAKERS[language] })
    const { page } = program
    const { cloud } = program.cloud
    const t = textsIn(language)
    const place = placeOf(language)
    // The first mind map whose scope belongs to this project. Both ids go into the address, since
    // a view is shown within its scope.
    const view = scopeViews(cloud).find(
      ({ type, scopeId }) => type === 'mindmap' && scopes(cloud).get(scopeId)?.projectId === place.app.id,
    )!
    await program.goTo(`${addressOf(language, place.app.id)}?scope=${view.scopeId}&view=${view.id}`)
    const card = (title: string) => page.getByRole('group', { name: title, exact: true })
    await card(place.cards.offline.title).focus()
    await program.look('mindmap-overview')
    await page.keyboard.press('Enter')
    await page.getByRole('button', { name: t('mindmap.relations') }).click()
    await program.look('mindmap-relations')

    // Only cards that hang under another one qualify, because a card without a parent has nothing
    // to be detached from.
    const [part, step] = cardsOf(cloud, place.app.id).filter(({ parentTaskId }) => parentTaskId)
    await card(step!.title).focus()
    // Shift+F10 opens the context menu of the focused card, so the card must have focus first and
    // no mouse is needed to reach the menu.
    await page.keyboard.press('Shift+F10')
    await page.getByRole('menuitem', { name: t('mindmap.detach') }).click()
    await expect.poll(() => cards(cloud).get(step!.id)?.parentTaskId).toBeNull()
    expect(cards(cloud).get(step!.id)?.id).not.toBe(part!.id)
    // Losing its parent must not take the card off the board: it still needs a column there.
    await expect.poll(() => scopeTasks(cloud).find(({ taskId }) => taskId === step!.id)?.columnId).toBeTruthy()

    // An edge that was clicked is cut with a key.
    await card(place.cards.offline.title).click()
    const { id: rootId } = place.cards.offline
    // Filtered after the detaching above, so a card that has just lost its parent cannot be
    // picked. Index 1 is the second child still hanging under this root.
    const cut = cardsOf(cloud, place.app.id).filter(({ parentTaskId }) => parentTaskId === rootId)[1]!
    // The edge's id is made of parent and child, in that order. The click goes to React Flow's
    // interaction path, the wider invisible stroke that lies along the thin drawn line.
    await page.locator(`[data-id="structure:${rootId}:${cut.id}"] .react-flow__edge-interaction`).click()
    await page.keyboard.press('Delete')
    await expect.poll(() => cards(cloud).get(cut.id)?.parentTaskId).toBeNull()
  },
)
