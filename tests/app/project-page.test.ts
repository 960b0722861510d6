/*
 * Checks the board page of one project against slow, refused and cut connections, a second window,
 * filters and the deletion of the project. Before each test a new program is started and the ids
 * of the project and of its default board are looked up in that program's cloud. The helpers then
 * read columns and cards by their accessible roles, and the place from the address. Faults are
 * aimed at paths below the project's API address, and results are compared with the page, the
 * address or the cloud's tables.
 */
import type { Page } from 'playwright-core'
import { afterEach, beforeEach, expect, it } from 'vitest'
import { missions } from '../../cloud/agents/missions.ts'
import { scopes, columns as columnTable, scopeTasks } from '../../cloud/projects/scopes.ts'
import { projects } from '../../cloud/projects/projects.ts'
import { openInBrowser } from '../support/browser.ts'
import { visit } from '../support/cloud-visitor.ts'
import { Program } from '../support/program.ts'
import { signInByForm } from '../support/sign-in.ts'
import { textsIn } from '../support/texts.ts'

const t = textsIn('en')
const WORKSPACE = '/o/acme/w/default'

let program: Program
let projectId: string
let scopeId: string
let api: string
// The program has to come first, because the ids are read from its cloud. The API path built from
// them serves both the faults and the requests of another visitor.
beforeEach(async () => {
  program = await Program.start({ as: 'ada' })
  const { cloud } = program.cloud
  const project = projects(cloud).find(({ name }) => name === 'Website relaunch')!
  projectId = project.id
  scopeId = scopes(cloud).find((scope) => scope.projectId === projectId && scope.isDefault)!.id
  api = `/orgs/acme/workspaces/default/projects/${projectId}`
})
afterEach(() => program.dispose())

const open = (query = '') => program.goTo(`${WORKSPACE}/projects/${projectId}${query}`)
/**
 * The app keeps its place behind the hash, so the query is cut out of there:
 * '#/o/acme?scope=1&card=2' gives { scope: '1', card: '2' }, and a hash without a question mark
 * gives an empty object.
 */
const query = () =>
  program.page.evaluate(() => Object.fromEntries(new URLSearchParams(location.hash.split('?')[1] ?? '')))
/**
 * The default page is looked up at each call, so it belongs to the program of the running test.
 */
const columnOf = (name: string, page: Page = program.page) => page.getByRole('region', { name, exact: true })
/**
 * Reads what is drawn at that moment without waiting. Callers first wait for the column or poll
 * the result.
 */
const cardsOf = (name: string, page?: Page) => columnOf(name, page).getByRole('group').allInnerTexts()
/** Lists draw what is in sight. */
const beTall = (page: Page) => page.setViewportSize({ width: 1700, height: 3000 })
const card = (name: string) => program.page.getByRole('group', { name, exact: true })

it('opens the first board however late the boards come, and comes back to the same place after a reload', async () => {
  const { page } = program
  program.cloud.cloud.faults.add({ kind: 'delay', delayMs: 2000, method: 'GET', path: `${api}/scopes` })
  await open()
  await columnOf('In progress').waitFor()
  // The address was opened without a board, and the page must have filled in the default one,
  // although the list of boards came two seconds late.
  expect(await query()).toEqual({ scope: scopeId })

  await card('Delivery times per country').click()
  await expect.poll(async () => Object.keys(await query())).toContain('card')
  const { card: cardId = '' } = await query()
  // The address doesn't show the view yet, so its id is taken from the list of open tabs that the
  // app keeps in localStorage, whose key is known by its beginning.
  const view = await page.evaluate(
    () => JSON.parse(Object.entries(localStorage).find(([key]) => key.startsWith('quillon-open-tabs'))![1]) as string[],
  )
  const address = { scope: scopeId, view: view[0]!, card: cardId, projectPanel: 'duplicate' }
  await open(`?${new URLSearchParams(address)}`)
  await page.reload()
  await page
    .getByRole('dialog')
    .filter({ hasText: t('projectModals.duplicateTitle') })
    .waitFor()
  // Attached is enough here, since the dialog lies over the board.
  await columnOf('In progress').waitFor({ state: 'attached' })
  // An exact comparison: after the reload no parameter may be lost, changed or added.
  expect(await query()).toEqual(address)
})

it('shows nothing of the last board, and adds nothing, while the next one can’t be loaded', async () => {
  const { page } = program
  const { cloud } = program.cloud
  await open()
  await columnOf('In progress').waitFor()
  const other = scopes(cloud).find((scope) => scope.projectId === projectId && !scope.isDefault)!
  // Declared const so that 'refuse' and 'GET' keep their literal types when the object is spread
  // into the fault.
  const failing = { kind: 'refuse', status: 500, method: 'GET', path: `${api}/scopes/${other.id}/columns` } as const
  cloud.faults.add({ ...failing, times: Infinity })
  await open(`?scope=${other.id}`)
  await page.getByText(t('project.scopeLoadError')).waitFor()
  expect(await page.getByText(t('card.addCard')).count()).toBe(0)
  // The board left behind had a column of this name, so finding none proves that it is gone. The
  // other board has one as well, which is what the retry waits for.
  expect(await columnOf('In progress').count()).toBe(0)
  await program.look('board-failed', '[role=alert]')
  // The fault is endless and would refuse the retry too if it were not cleared first.
  cloud.faults.clear()
  await page.getByRole('button', { name: t('common.retry') }).click()
  await columnOf('In progress').waitFor()
})

it('shows the cards of a deleted status at the end of another in every window', async () => {
  const { page } = program
  await open()
  await columnOf('Review').getByRole('group').first().waitFor()
  // Read before the deletion, as the column can't be asked afterwards. The wait above makes sure
  // there is at least one card: with none, slice(-0) below would return the whole target column.
  const moved = await cardsOf('Review')
  const web = await openInBrowser(program.cloud.webUrl!)
  // The hook disposes of the program but knows nothing of this second browser, which has to be
  // closed here even when a check fails.
  try {
    await Promise.all([page, web.page].map(beTall))
    await signInByForm(web.page)
    await web.page.goto(`${program.cloud.webUrl}${WORKSPACE}/projects/${projectId}?scope=${scopeId}`)
    await columnOf('Review', web.page).waitFor()
    await columnOf('Review')
      .getByRole('button', { name: t('toolbar.moreActions') })
      .click()
    await page.getByRole('menuitem', { name: t('common.delete') }).click()
    const dialog = page.getByRole('alertdialog')
    await dialog.getByText('Done', { exact: true }).click()
    await dialog.getByRole('button', { name: /Move/ }).click()
    for (const window of [page, web.page]) {
      await expect.poll(() => columnOf('Review', window).count()).toBe(0)
      // Compares the end of the column in order: if three cards were moved, the last three of
      // 'Done' must be the same three.
      await expect.poll(async () => (await cardsOf('Done', window)).slice(-moved.length)).toEqual(moved)
    }
  } finally {
    await web.close()
  }
})

it('catches up with what happened while the link was cut', async () => {
  await open()
  await columnOf('To do').waitFor()
  const { cloud } = program.cloud
  const as = await visit(program.cloud, 'lea')
  const [first] = columnTable(cloud).filter((column) => column.scopeId === scopeId)
  const context = program.page.context()
  // Offline comes before the drop, so that the page can't connect again while the cards are being
  // made.
  await context.setOffline(true)
  cloud.realtime.drop()
  await beTall(program.page)
  const titles = [1, 2, 3, 4, 5].map((at) => `While away ${at}`)
  // Created by another person through the API, one after another, so the page can learn of them
  // just by catching up.
  for (const title of titles) await as('POST', `${api}/columns/${first!.id}/cards`, { title })
  await context.setOffline(false)
  await expect
    .poll(async () => (await cardsOf('To do')).filter((text) => text.startsWith('While away')).length, {
      timeout: 20_000,
    })
    .toBe(5)
})

it('says where a new card is that the filters hide, and shows it', async () => {
  const { page } = program
  await open()
  await columnOf('Review').waitFor()
  await page.getByRole('searchbox').first().fill('delivery')
  // Fewer than five cards show that the filter has taken hold. A card added earlier might not
  // count as hidden.
  await expect.poll(() => page.getByRole('group').count()).toBeLessThan(5)
  await columnOf('Review')
    .getByRole('button', { name: t('card.addCard') })
    .click()
  await page.keyboard.type('Out of sight')
  await page.keyboard.press('Enter')
  await page.getByText(t('card.createdHiddenByFilters', { title: 'Out of sight' })).waitFor()
  await page.getByRole('button', { name: t('card.createdHiddenShow'), exact: true }).click()
  await card('Out of sight').waitFor({ state: 'attached' })
  // Showing the hidden card opens it, which puts its id in the address.
  expect(Object.keys(await query())).toContain('card')
})

it('keeps a dropped card through a slow refresh, and puts it back with one line when it is refused', async () => {
  const { page } = program
  const { cloud } = program.cloud
  await open()
  const title = 'Delivery times per country'
  await card(title).waitFor()
  cloud.faults.add({ kind: 'delay', delayMs: 3000, method: 'GET', path: `${api}/scopes/${scopeId}/tasks` })
  // Pretends that the window came back into sight, which makes the page load its cards again. That
  // request is the one held back for 3000 ms.
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')))
  // Leaves time for the request to go out before the card is moved, so that its answer describes
  // the board as it was before the drop.
  await page.waitForTimeout(600)
  // Moves the card by keyboard: Space picks it up, the arrow takes it one column to the right, and
  // Space drops it.
  const carry = async () => {
    await card(title).focus()
    for (const key of ['Space', 'ArrowRight', 'Space']) await page.keyboard.press(key)
  }
  await carry()
  // About 2400 of the 3000 ms are left when the card is dropped, so watching for 4000 ms includes
  // the arrival of the old answer. Every look must find the card in 'Done'; a poll would be
  // content with one and miss a jump back.
  const end = Date.now() + 4000
  while (Date.now() < end) {
    expect((await cardsOf('Done')).some((text) => text.startsWith(title))).toBe(true)
    await page.waitForTimeout(100)
  }
  const place = () => scopeTasks(cloud).filter((task) => task.scopeId === scopeId)
  expect(place().length).toBeGreaterThan(0)

  // Refuses the next move, so the card must return to 'Done', where the first move left it.
  cloud.faults.add({ kind: 'refuse', status: 409, method: 'PATCH', path: `${api}/scopes/${scopeId}/tasks` })
  await card(title).focus()
  for (const key of ['Space', 'ArrowLeft', 'Space']) await page.keyboard.press(key)
  await page.getByRole('alert').getByText(t('api.scopes.moveTaskError')).waitFor()
  await expect.poll(async () => (await cardsOf('Done')).some((text) => text.startsWith(title))).toBe(true)
  // One failed move may produce one message, not a second from another part of the page.
  expect(await page.getByText(t('api.scopes.moveTaskError')).count()).toBe(1)
})

it('deletes a project whose documents go to the archive, and leaves nothing of it in the frame', async () => {
  const { page } = program
  const { cloud } = program.cloud
  // Missions tied to this project are taken out of the cloud beforehand, so that the deletion
  // meets none.
  for (const { id, project } of missions(cloud).all()) if (project?.id === projectId) missions(cloud).remove(id)
  await open(`?scope=${scopeId}&projectPanel=delete`)
  await page.getByRole('button', { name: t('projectModals.deleteForever') }).click()
  // The first button doesn't finish the deletion: a second dialog asks what becomes of the
  // documents.
  const choice = page.getByRole('dialog').filter({ hasText: t('docDelete.title') })
  await choice.waitFor()
  await program.look('project-deletion', '[role=dialog]')
  await choice.getByRole('button', { name: t('docDelete.archiveDocs') }).click()
  await page.getByText(t('project.projectDeletedAfterArchivingDocs')).waitFor()
  // The address must be that of the bare workspace, with neither the project nor the panel left in
  // it.
  await expect.poll(() => page.evaluate(() => location.hash)).toBe(`#${WORKSPACE}`)
  await expect.poll(() => page.getByText('Website relaunch').count()).toBe(0)
  expect(projects(cloud).get(projectId)).toBeUndefined()
})
