/*
 * Opens one card in its panel and follows what happens to typed text: when it is saved, what it
 * does when somebody else writes too, and how it survives a cloud that refuses. Before each test
 * the program is started and the card, its page address and its API path are put into shared
 * variables that the helpers read. Text reaches the cloud either through the editor or directly
 * through the tables, which plays the part of another writer. Faults added to the cloud slow down
 * or refuse chosen paths until they are used up or cleared.
 */
import { afterEach, beforeEach, expect, it } from 'vitest'
import { comments } from '../../cloud/projects/card-talk.ts'
import { cards, changeCard } from '../../cloud/projects/cards.ts'
import { columns, scopes } from '../../cloud/projects/scopes.ts'
import type { TextKey } from '../../renderer/core/texts.ts'
import { openInBrowser } from '../support/browser.ts'
import { visit } from '../support/cloud-visitor.ts'
import { Program } from '../support/program.ts'
import { signInByForm } from '../support/sign-in.ts'
import { textsIn } from '../support/texts.ts'

const t = textsIn('en')
const TITLE = 'Shorten the checkout to three steps'

let program: Program
let card: { id: string; projectId: string }
/**
 * The card and its panel are part of the address, so one visit or a reload leads straight to them.
 */
let address: string
/**
 * The start of the paths under which faults are added and the agent sends its changes.
 */
let api: string
beforeEach(async () => {
  program = await Program.start({ as: 'ada' })
  card = cards(program.cloud.cloud).find(({ title }) => title === TITLE)!
  address = `/o/acme/w/default/projects/${card.projectId}?card=${card.id}&panel=overview`
  api = `/orgs/acme/workspaces/default/projects/${card.projectId}`
})
afterEach(() => program.dispose())

/**
 * Reads the row anew at each call, so that polling sees later changes.
 */
const stored = () => cards(program.cloud.cloud).get(card.id)!
/**
 * Writes past the page, and returns the changed card with its new time of change.
 */
const write = (description: string) => changeCard(program.cloud.cloud, card.id, { description })
/**
 * Looks for the card's title within the dialog, so other dialogs do not match. Another browser's
 * page can be passed in to ask the same question there.
 */
const panel = (page = program.page) => page.getByRole('dialog').filter({ hasText: TITLE })
const editor = (page = program.page) => panel(page).getByRole('textbox', { name: t('cardModal.description') })

/**
 * Saving follows typing with a delay, so this polls for up to ten seconds. It returns an
 * unfinished expectation: the caller adds the matcher and awaits it.
 */
const expectStored = () => expect.poll(() => stored().description, { timeout: 10_000 })

/**
 * After this the caret stands at the end of the text, and callers type at once: "Ours" followed by
 * " and more" becomes "Ours and more".
 */
async function edit(page = program.page) {
  await panel(page)
    .getByRole('button', { name: t('cardModal.editDescription') })
    .click()
  await editor(page).waitFor()
}

/**
 * Markdown that is easily changed by reading it and writing it out again: a table with alignment
 * and padding, nested tasks, a fence of four backticks around one of three, and raw HTML. The
 * tests compare it character by character.
 */
const HARD = `# Plan

Read *this* first.

| Step | Who |
| :--- | ---: |
| One  | Ada |

- [ ] outer
  - [x] inner
  - [ ] other

\`\`\`\`md
\`\`\`js
let a
\`\`\`
\`\`\`\`

<details><summary>More</summary>

Inside.

</details>

- [x] done`

it('saves nothing that nobody typed, and nothing but the typed word', async () => {
  const { page } = program
  const { updatedAt } = write(HARD)
  await program.goTo(address)
  await edit()
  await program.look('card-writing', '[role=dialog]')
  // Leaves time for a save that must not come. The unchanged time of change below proves that
  // nothing was written, which an equal text alone would not.
  await page.waitForTimeout(1500)
  await page.keyboard.press('Escape')
  await editor().waitFor({ state: 'detached' })
  expect(stored()).toMatchObject({ updatedAt, description: HARD })

  await edit()
  await editor().getByText('first.').click()
  // End moves the caret behind the full stop, so "Read *this* first." becomes "Read *this* first.
  // Twice." and everything around it has to stay the same.
  await page.keyboard.press('End')
  await page.keyboard.type(' Twice.')
  await page.keyboard.press('Escape')
  await editor().waitFor({ state: 'detached' })
  expect(stored().description).toBe(HARD.replace('first.', 'first. Twice.'))
})

it('never writes over somebody else, and goes back to what an undo brings back', async () => {
  const { page } = program
  const { cloud } = program.cloud
  write('Ours')
  await program.goTo(address)
  const other = await openInBrowser(program.cloud.webUrl!)
  try {
    await signInByForm(other.page)
    await other.page.goto(program.cloud.webUrl! + address)
    // Both editors are opened on "Ours" before either is typed in, so the second one builds on a
    // text that the first is about to replace.
    for (const each of [page, other.page]) await edit(each)
    await page.keyboard.type(' and more')
    // The first text has to be stored before the other window types, or there would be nothing to
    // collide with.
    await expectStored().toBe('Ours and more')
    await other.page.keyboard.type(', theirs')
    const keep = panel(other.page).getByRole('button', { name: t('docView.conflict.keepMine') })
    await keep.waitFor()
    // Nobody chooses blindly: it shows where the two texts differ.
    await panel(other.page).getByText('Ours and more', { exact: true }).waitFor()
    // The question stays open while typing goes on, and the shown version follows. What is kept is
    // the newest text, "Ours, theirs still", and not the one from when the question came up.
    await other.page.keyboard.type(' still')
    await panel(other.page).getByRole('group').getByText('Ours, theirs still', { exact: true }).waitFor()
    await keep.click()
    await expectStored().toBe('Ours, theirs still')

    // Now the first window is the one behind: it types onto its own text while the cloud holds the
    // other's. Taking theirs puts the cloud's text into its editor.
    await page.keyboard.type('!')
    const take = panel().getByRole('button', { name: t('docView.conflict.takeTheirs') })
    await take.waitFor()
    await program.look('card-two-versions', '[role=dialog]')
    await take.click()
    await editor().getByText('Ours, theirs still').waitFor()
    await page.getByText(t('docView.conflict.reloadedCopied')).waitFor()
  } finally {
    await other.close()
  }
  // Holds the save of "?" for a second and a half, long enough to undo while it is still on its
  // way.
  cloud.faults.add({ kind: 'delay', delayMs: 1500, method: 'PATCH', path: `${api}/cards/${card.id}` })
  await editor().click()
  await page.keyboard.press('Control+End')
  await page.keyboard.type('?')
  await panel().getByText(t('common.saving')).waitFor()
  await page.keyboard.press('Control+z')
  // The order matters: the cloud first gets the text with the question mark, and the undone text
  // has to follow as a save of its own. If the undo counted as no change, the question mark would
  // stay.
  await expectStored().toBe('Ours, theirs still?')
  await expectStored().toBe('Ours, theirs still')
})

it('keeps a card open whose text can’t be saved, also while an agent moves it and through a reload', async () => {
  const { page } = program
  const { cloud } = program.cloud
  write('Start')
  await program.goTo(address)
  await edit()
  // Columns belong to a scope, so the project's default scope is found first. Its last column is
  // where the agent moves the card.
  const scopeId = scopes(cloud).find(({ projectId, isDefault }) => projectId === card.projectId && isDefault)!.id
  const done = columns(cloud)
    .filter((column) => column.scopeId === scopeId)
    .at(-1)!
  await page.keyboard.type(' here')
  const agent = await visit(program.cloud, 'lea')
  // Changes the column and nothing else, while the editor is open. Once the panel shows the new
  // column, typing goes on without a click, so caret and text must have outlived the update.
  await agent('PATCH', `${api}/scopes/${scopeId}/tasks/${card.id}`, { columnId: done.id })
  await panel().getByText(done.name, { exact: true }).waitFor()
  await page.keyboard.type(', on')
  expect(await editor().innerText()).toBe('Start here, on')

  // Refuses every save of this card until the faults are cleared, so trying again does not help
  // either.
  cloud.faults.add({ kind: 'refuse', status: 503, method: 'PATCH', path: `${api}/cards/${card.id}`, times: Infinity })
  await page.keyboard.type(' and lost')
  await panel()
    .getByRole('button', { name: t('common.close') })
    .click()
  await page.getByRole('alert').or(page.getByRole('status')).getByText(t('common.saveError')).first().waitFor()
  // The close button was pressed, yet the panel has to stay, because closing would lose the
  // unsaved words.
  expect(await panel().count()).toBe(1)
  // The cloud has refused the last words, so after the reload they can only come from what was
  // kept on this side.
  await page.reload()
  await editor().getByText('Start here, on and lost').waitFor()
  cloud.faults.clear()
  await editor().click()
  // Leaving the editor sends the kept text, now that the cloud accepts it. After that the same
  // close button works.
  await page.keyboard.press('Escape')
  await expectStored().toBe('Start here, on and lost')
  await panel()
    .getByRole('button', { name: t('common.close') })
    .click()
  await panel().waitFor({ state: 'detached' })
})

it('goes back step by step, and past no subtask whose text can’t be saved', async () => {
  const { page } = program
  const { cloud } = program.cloud
  const subtask = cards(cloud).find(({ parentTaskId }) => parentTaskId === card.id)!
  await program.goTo(address)
  // Not tied to the title as panel is, because the dialog goes on to show the list of subtasks and
  // then a subtask.
  const top = () => page.getByRole('dialog')
  // The heading tells which step the dialog is at.
  const titleOf = (name: string) => top().getByRole('heading', { level: 2, name })
  await top()
    .getByRole('button', { name: t('cardTemplate.item.subtasks') })
    .click()
  await titleOf(t('cardTemplate.item.subtasks')).waitFor()
  await top().getByRole('button', { name: subtask.title }).first().click()
  await titleOf(subtask.title).waitFor()
  await program.look('card-subtask', '[role=dialog]')

  cloud.faults.add({
    kind: 'refuse',
    status: 503,
    method: 'PATCH',
    path: `${api}/cards/${subtask.id}`,
    times: Infinity,
  })
  await top()
    .getByRole('tab', { name: t('card.properties.tabOverview') })
    .click()
  // The conversation, which slides away, has a button of the same name, but no picture on it.
  await top()
    .locator('button:has(svg)', { hasText: t('cardModal.addDescription') })
    .click()
  await top()
    .getByRole('textbox', { name: t('cardModal.description') })
    .waitFor()
  await page.keyboard.type('Not yet')
  const back = top().getByRole('button', { name: t('common.back') })
  // Going back has to save first. The save is refused, so the subtask stays in view with its text.
  await back.click()
  await page.getByText(t('common.saveError')).first().waitFor()
  await titleOf(subtask.title).waitFor()
  cloud.faults.clear()
  await back.click()
  await titleOf(t('cardTemplate.item.subtasks')).waitFor()
  // Read without polling: the list came back into view, and that may happen only after the text
  // has been stored.
  expect(cards(cloud).get(subtask.id)!.description).toBe('Not yet')
  // A hand that rests where it has pressed would still mean the panel before.
  await page.mouse.move(0, 0)
  await back.click()
  await titleOf(TITLE).waitFor()
  await page.reload()
  await titleOf(TITLE).waitFor()
})

it('takes the words of whoever answers a comment, and goes on after an emoji', async () => {
  const { page, cloud } = program
  // The same address with the other panel leads to the conversation.
  await program.goTo(address.replace('overview', 'activity'))
  const button = (key: TextKey) => panel().getByRole('button', { name: t(key) })
  // Pressed by key and followed by typing without a click, so the focus has to move to the field
  // by itself.
  await button('comments.reply').last().press('Enter')
  await page.keyboard.type('So do I')
  await button('comments.addEmoji').click()
  await page.getByRole('menuitem').first().click()
  // Choosing from the menu has to return the focus to just behind the emoji, or these words would
  // be lost or land in front of it.
  await page.keyboard.type(' today')
  await page.keyboard.press('Enter')
  // The whole list of answers is compared, so a second one sent by mistake would fail the test
  // too.
  const answers = () => comments(cloud.cloud).filter(({ replyToId }) => replyToId !== null)
  await expect.poll(() => answers().map(({ content }) => content)).toEqual(['So do I 👍 today'])
})
