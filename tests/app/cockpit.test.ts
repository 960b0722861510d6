/*
 * Plays through the cockpit in the running program and compares what the page shows with what the
 * cloud has stored. The tests act by buttons and keys, then poll `stored` or wait for text,
 * because a change may reach the cloud some time after the key press. Delays and refusals are put
 * into the cloud just before the step they are meant for. In the last test marc changes the same
 * data through the API while ada's page is open.
 */
import { afterEach, expect, it } from 'vitest'
import { cockpitViews } from '../../cloud/pilotage/cockpit-views.ts'
import { briefings, cockpitMissions } from '../../cloud/pilotage/pilotage.ts'
import { WORKSPACE } from '../../cloud/seed/ids.ts'
import { visit } from '../support/cloud-visitor.ts'
import { Program, SPEAKERS, type Language } from '../support/program.ts'
import { textIn, type Words } from '../support/texts.ts'

let program: Program
afterEach(() => program.dispose())

const say = (...words: Words) => textIn(program.language, ...words)
const HOME = '/o/acme/w/default'
const API = '/orgs/acme/workspaces/default/cockpit/views'
const button = (name: string) => program.page.getByRole('button', { name, exact: true })
const tabs = () => program.page.getByRole('toolbar', { name: say('cockpit.views.tabsLabel'), exact: true })
const openView = (name: string) => tabs().getByRole('button', { name, exact: true }).click()
/**
 * Looks in the cloud's own data, by the name of the moment: after a rename the old name finds
 * nothing. In spite of the `!` the result is undefined until such a view exists, which is why the
 * polls read it with `?.`.
 */
const stored = (name: string) =>
  cockpitViews(program.cloud.cloud).find((view) => view.workspaceId === WORKSPACE && view.name === name)!

it.each<Language>(['en', 'fr'])('shows every widget and every slide (%s)', async (language) => {
  program = await Program.start({ language, as: SPEAKERS[language] })
  const { page } = program
  await page.setViewportSize({ width: 1440, height: 900 })
  await program.goTo(HOME)
  await openView('Flow')
  const widget = (key: Parameters<typeof say>[0]) => page.getByRole('group', { name: say(key), exact: true }).first()
  await widget('cockpit.widgets.throughput').getByRole('img').waitFor()
  await program.look('cockpit-flow')
  for (const key of ['agingWip', 'agentSwimlanes', 'missionGraph'] as const) {
    await widget(`cockpit.widgets.${key}`).scrollIntoViewIfNeeded()
    await program.look(`cockpit-${key}`)
  }
  await openView('Attention')
  await widget('cockpit.widgets.attentionInbox').getByRole('grid').waitFor()
  await program.look('cockpit-attention')
  await widget('cockpit.widgets.agentComparison').scrollIntoViewIfNeeded()
  await program.look('cockpit-agents')
  await openView('Meeting')
  const deck = page.getByRole('group', { name: say('cockpit.boardroom.deckLabel') })
  await deck.focus()
  // Counts the buttons whose name ends in a digit, one for each slide. The check against 7 keeps a
  // nearly empty deck from passing the loop below.
  const slides = await deck.getByRole('button', { name: /\d$/ }).count()
  expect(slides).toBeGreaterThan(7)
  for (let at = 1; at <= slides; at++) {
    await deck
      .getByRole('button', { name: say('cockpit.boardroom.goToSlide', { number: at }), exact: true })
      .and(page.locator('[aria-current=step]'))
      .waitFor()
    await program.look(`cockpit-slide-${at}`)
    // Two quick presses are one step.
    await deck.evaluate(async (element) => {
      const press = () => element.dispatchEvent(new KeyboardEvent('keydown', { key: ' ', bubbles: true }))
      press()
      // Only a microtask lies between the two presses. If both counted, slide 1 would be followed
      // by slide 3, and the next round would wait in vain for slide 2.
      await Promise.resolve()
      press()
    })
    await page.waitForTimeout(750)
  }
})

it('is arranged by keyboard alone, and keeps what was typed when another view is opened at once', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  await program.goTo(HOME)
  const press = async (name: string) => {
    await button(name).first().focus()
    await page.keyboard.press('Enter')
  }
  // Whoever types the name at once loses none of it, however late the view comes.
  program.cloud.cloud.faults.add({ kind: 'delay', delayMs: 500, method: 'POST', path: API })
  await press(say('cockpit.views.new'))
  // Twelve characters at 50 ms each take about 600 ms, longer than the delay of 500 ms, so the
  // view can arrive in the middle of the name.
  await page.keyboard.type('Our own week', { delay: 50 })
  await page.keyboard.press('Enter')
  await button('Our own week').waitFor()
  await press(say('cockpit.widgets.addTitle'))
  const search = page.getByRole('dialog').getByRole('searchbox')
  await search.waitFor()
  await search.focus()
  await page.keyboard.type(say('cockpit.widgets.throughput'))
  await page
    .getByRole('dialog')
    .getByRole('button', {
      name: new RegExp(`${say('cockpit.widgets.addShort')}.*${say('cockpit.widgets.throughput')}`),
    })
    .first()
    .focus()
  await page.keyboard.press('Enter')
  await page.keyboard.press('Escape')
  // An empty list until the view and its layout are stored, so that the polls try again instead of
  // failing on undefined.
  const items = () => stored('Our own week')?.layout?.items ?? []
  await expect.poll(() => items().map(({ widgetType }) => widgetType)).toEqual(['throughput'])

  const handle = page.getByRole('group', {
    name: say('cockpit.widgets.dragHandle', { title: say('cockpit.widgets.throughput') }),
  })
  await handle.focus()
  await page.keyboard.press('ArrowRight')
  await expect.poll(() => items()[0]?.x).toBe(1)
  await press(say('cockpit.widgets.configure'))
  await page.getByRole('textbox', { name: say('cockpit.widgets.configTitle') }).focus()
  await page.keyboard.type('Our pace')
  await page.keyboard.press('Escape')
  // The view is left right after typing, with no wait for the title to be stored. The poll still
  // looks into `Our own week`, so it passes only if the title went to the view it was typed in.
  await openView('Team')
  await expect.poll(() => items()[0]?.config?.title).toBe('Our pace')
})

it('keeps what two people change at once, and follows the work of others', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  const marc = await visit(program.cloud, 'marc')
  await program.goTo(HOME)
  await openView('Team')
  const { id, layout } = stored('Team')
  await page.getByRole('group', { name: say('cockpit.widgets.todos'), exact: true }).waitFor()
  const moved = layout!.items.map((item, at) => (at ? item : { ...item, w: 12 }))
  expect((await marc('PATCH', `${API}/${id}`, { layout: { ...layout, items: moved } })).status).toBe(200)
  await button(say('cockpit.views.editLayout')).click()
  await button(say('cockpit.views.rename')).click()
  await page.getByRole('textbox', { name: say('cockpit.views.renameLabel') }).fill('Crew')
  await page.keyboard.press('Enter')
  // Found under the new name and with marc's 12, the view holds both changes; a rename that sent
  // an older layout along would have put the old value back.
  await expect.poll(() => stored('Crew')?.layout?.items[0]?.w).toBe(12)
  await button(say('cockpit.views.doneEditing')).click()

  // The one mission that holds up others ends in another window: nothing says any longer that it blocks them.
  await openView('Flow')
  const graph = page.getByRole('group', { name: say('cockpit.widgets.missionGraph'), exact: true }).first()
  await graph.scrollIntoViewIfNeeded()
  await graph.getByText(say('cockpit.widgets.missionGraph.unblockFirst')).waitFor()
  // Several missions can wait for the same one, so the ids go through a Set. They are read before
  // anything is finished, and the first is used again below to reopen a mission.
  const blockers = new Set(
    cockpitMissions(program.cloud.cloud)
      .filter(({ trashedAt }) => !trashedAt)
      .flatMap(({ blockedByIds }) => blockedByIds),
  )
  for (const blocker of blockers)
    await marc('PATCH', `/orgs/acme/workspaces/default/pilotage/missions/${blocker}`, { status: 'done' })
  await graph.getByText(say('cockpit.widgets.missionGraph.empty')).waitFor()

  // By keyboard: an order that the cloud refuses to pause is paused at the second try, and the focus stays on it.
  await openView('Attention')
  const agent = page.getByRole('group', { name: say('cockpit.widgets.agentObservability'), exact: true }).first()
  await agent.getByRole('tab', { name: say('cockpit.widgets.agentObs.tabs.orders') }).click()
  program.cloud.cloud.faults.add({
    method: 'PATCH',
    path: '/orgs/acme/workspaces/default/pilotage/standing-orders',
    kind: 'refuse',
    status: 500,
  })
  await agent.getByRole('button', { name: say('cockpit.widgets.agentObs.orderPause') }).focus()
  await page.keyboard.press('Enter')
  await page.getByText(say('api.error.serverError')).waitFor()
  // No new focus is set: this press reaches the button only if the focus stayed on it through the
  // refusal.
  await page.keyboard.press('Enter')
  await agent.getByText(say('cockpit.widgets.agentObs.orderDisabled')).waitFor()
  await page
    .locator(':focus')
    .and(button(say('cockpit.widgets.agentObs.orderResume')))
    .waitFor()

  // The last slide goes away while it is shown: the one before it takes its place, and the keys go on from there.
  await openView('Meeting')
  const deck = page.getByRole('group', { name: say('cockpit.boardroom.deckLabel') })
  const slide = (number: number) =>
    deck
      .locator('[aria-current=step]')
      .and(deck.getByLabel(say('cockpit.boardroom.goToSlide', { number }), { exact: true }))
  await deck.focus()
  // From the first slide the key goes round to the last, here the ninth.
  await page.keyboard.press('ArrowLeft')
  await slide(9).waitFor()
  // The briefing has to be gone before marc's request, so that a page which reads again on his
  // change finds one slide less.
  briefings(program.cloud.cloud).remove(WORKSPACE)
  await marc('PATCH', `/orgs/acme/workspaces/default/pilotage/missions/${[...blockers][0]}`, { status: 'in_progress' })
  await slide(8).waitFor()
  await page.waitForTimeout(750)
  // From 8 to 7 without focusing the deck again, which shows that the keys outlast the loss of the
  // slide.
  await page.keyboard.press('ArrowLeft')
  await slide(7).waitFor()
})
