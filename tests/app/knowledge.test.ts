/*
 * Drives the document library of a running program through its page and compares what is shown
 * with the rows stored in the cloud. The tests each start their own program and keep it in
 * `program`; the helpers read that variable when they are called, so they work only after the
 * start. Words on the page are looked up in the program's language, while `rows()` gives the
 * stored side. Changes made directly to the rows stand for other people, and faults added to the
 * cloud stand for requests that fail.
 */
import { afterEach, expect, it } from 'vitest'
import { documents, type DocumentRow } from '../../cloud/documents/documents.ts'
import { PEOPLE, WORKSPACE } from '../../cloud/seed/ids.ts'
import { PLACES } from '../../cloud/seed/plan.ts'
import { Program, SPEAKERS, type Language } from '../support/program.ts'
import { textIn, type Words } from '../support/texts.ts'

let program: Program
afterEach(() => program.dispose())

/**
 * The workspace part of the address depends on the language: an English program opens
 * `/o/acme/w/default/…`, a French one `/o/acme/w/atelier/…`.
 */
const HOME = { en: 'default', fr: 'atelier' } as const
/**
 * Used to aim faults at requests. It names the workspace `default`, so it fits only tests that
 * open that one.
 */
const API = '/orgs/acme/workspaces/default/documents'
/**
 * A function rather than fixed texts, because the language is known only once the program has
 * started.
 */
const say = (...words: Words) => textIn(program.language, ...words)
const openKnowledge = (query = '') => program.goTo(`/o/acme/w/${HOME[program.language]}/knowledge${query}`)
/**
 * Asked for anew on each call, since the cloud belongs to the program of the current test.
 */
const rows = () => documents(program.cloud.cloud)
/**
 * Finds the first row with exactly this title that is in WORKSPACE and not archived. If there is
 * none, the `!` hides it from the type checker and the test fails where it first uses the row.
 */
const stored = (title: string) =>
  rows().find((row) => row.title === title && row.workspaceId === WORKSPACE && !row.archivedAt)!
/**
 * The name must match as a whole, so a button whose longer name merely contains these words is not
 * taken for it.
 */
const button = (...words: Words) => program.page.getByRole('button', { name: say(...words), exact: true })
/** Its name says of what. */
const restore = () => program.page.getByRole('button', { name: say('documents.archive.restore') })
/**
 * Without `exact`, part of the row's accessible name is enough, so the title finds the row
 * whatever else the row says.
 */
const row = (name: string) => program.page.getByRole('row', { name })
/**
 * The query stands behind the hash, where `location.search` doesn't see it. From
 * `#/o/acme/w/default/knowledge?document=x` the part after `?` gives `x`; without a query or
 * without that parameter the result is null.
 */
const shownId = () => program.page.evaluate(() => new URLSearchParams(location.hash.split('?')[1]).get('document'))

/** As when somebody else saves the text meanwhile. */
const write = ({ id }: DocumentRow, content: string) =>
  rows().change(id, {
    content,
    contentFormat: 'markdown',
    contentRevision: rows().get(id)!.contentRevision + 1,
    updatedById: PEOPLE.marc,
  })

it.each<Language>(['en', 'fr'])(
  'shows the library, a text that is written, the archive, nothing and a failure (%s)',
  async (language) => {
    program = await Program.start({ language, as: SPEAKERS[language] })
    const { page } = program
    const { cloud } = program.cloud
    await openKnowledge()
    await page.getByRole('article').waitFor()
    await program.look('knowledge')
    await button('knowledge.filter').click()
    await button('docView.edit').click()
    await page.getByRole('textbox', { name: say('editor.label') }).waitFor()
    await program.look('knowledge-writing')
    await button('docView.preview').click()
    await button('knowledge.showArchive').click()
    await restore().first().waitFor()
    await program.look('knowledge-archive')

    // The place is chosen by language, so that the project document found next lies in the
    // workspace that HOME names in the address.
    const { workspaceId } = PLACES.find((place) => place.language === language)!
    const ofProject = rows().find((one) => one.workspaceId === workspaceId && one.contextType === 'project')!
    await program.goTo(
      `/o/acme/w/${HOME[language]}/projects/${ofProject.projectId}?view=documents&document=${ofProject.id}`,
    )
    await page.getByRole('heading', { level: 2, name: ofProject.title }).waitFor()
    await program.look('knowledge-project')
    // Back to the library first: the reloads below load whatever address is open, and the empty
    // and failed states are expected there.
    await openKnowledge()

    // The rows go directly from the table, not through the page. The reload that follows makes the
    // page load the now empty list.
    for (const { id } of rows().all()) rows().remove(id)
    await page.reload()
    await page.getByText(say('knowledge.empty.titleNone')).waitFor()
    await program.look('knowledge-empty')
    // One refusal could be hidden by a second attempt. With 99 of them the list keeps failing
    // until the error is shown.
    cloud.faults.add({
      kind: 'refuse',
      status: 500,
      method: 'GET',
      times: 99,
      path: `/orgs/acme/workspaces/${HOME[language]}/documents/all`,
    })
    await page.reload()
    await page.getByText(say('documents.loadError')).first().waitFor()
    await program.look('knowledge-failed')
  },
)

it('keeps what two people write into the same document until one of them has chosen', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  const document = stored('Ideas for the spring')
  // Reads the row again on each call, which is what lets `expect.poll` see a later save.
  const words = () => rows().get(document.id)!.content
  const text = page.getByRole('textbox', { name: say('editor.label') })
  await openKnowledge(`?document=${document.id}`)
  await button('docView.edit').click()
  await text.waitFor()
  await page.keyboard.type('First. ')
  // The first words must have reached the cloud before somebody else writes. Otherwise the page's
  // first save could itself meet the foreign text, and the conflict would come at another point.
  await expect.poll(words, { timeout: 10_000 }).toContain('First. ')

  // Replaces the content and raises its revision by one behind the page's back, so that what is
  // typed next builds on an older revision.
  write(document, 'Their words')
  await page.keyboard.type('Second. ')
  const conflict = page.getByRole('alert').filter({ hasText: say('docView.conflict.title') })
  await conflict.waitFor()
  await program.look('knowledge-conflict')
  // While the conflict is open, the words typed here must not have overwritten the stored ones.
  expect(words()).toBe('Their words')
  // Neither a look at something else nor a reload loses the words.
  await button('docView.preview').click()
  await page.getByText('Second.', { exact: false }).last().waitFor()
  await row('How we write').click()
  await page.getByRole('heading', { level: 2, name: 'How we write' }).waitFor()
  await page.reload()
  await openKnowledge(`?document=${document.id}`)
  await conflict.waitFor()
  await page.getByText('Second.', { exact: false }).last().waitFor()
  expect(words()).toBe('Their words')
  await button('docView.conflict.keepMine').click()
  await conflict.waitFor({ state: 'detached' })
  // Both typed pieces have to arrive together: `First. ` was saved before the conflict and
  // `Second. ` was held back by it.
  await expect.poll(words).toContain('First. Second. ')

  await button('docView.edit').click()
  await text.waitFor()
  // A second conflict, this time settled the other way round.
  write(document, 'Their last words')
  await page.keyboard.type('Third. ')
  await button('docView.conflict.takeTheirs').click()
  // Typing goes on only when their text stands in the editor; earlier keys could still land in the
  // text that is being given up.
  await text.getByText('Their last words').waitFor()
  // Whoever goes on at once to something else has saved nevertheless.
  await text.click()
  // The caret goes to the end of the line, so that the result reads `Their last words and mine`.
  await page.keyboard.press('End')
  await page.keyboard.type(' and mine')
  await row('How we write').click()
  await expect.poll(words).toContain('Their last words and mine')
})

it('opens what the address names after a failed load, and takes fifty of sixty files', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  const { cloud } = program.cloud
  const { id } = stored('Meeting notes')
  // The list is refused until `faults.clear()`, so the page meets the failure before it can open
  // the document named in the address.
  cloud.faults.add({ kind: 'refuse', status: 500, method: 'GET', path: `${API}/all`, times: 99 })
  await openKnowledge(`?document=${id}`)
  await page.getByText(say('documents.loadError')).first().waitFor()
  cloud.faults.clear()
  // With the link to the cloud it may come back by itself.
  await button('common.retry')
    .first()
    .click({ timeout: 2000 })
    .catch(() => {})
  await page.getByRole('heading', { level: 2, name: 'Meeting notes' }).waitFor()
  expect(await shownId()).toBe(id)

  // A DataTransfer can only be made inside the page. The handle keeps it there, and both drag
  // events below carry the same sixty files, `dropped-0.txt` to `dropped-59.txt`.
  const files = await page.evaluateHandle(() => {
    const dropped = new DataTransfer()
    for (let at = 0; at < 60; at++) dropped.items.add(new File([`Text ${at}`], `dropped-${at}.txt`))
    return dropped
  })
  const list = page.getByRole('region', { name: say('knowledge.title') })
  // The drag has to enter first: the drop happens only once the page has shown that it would take
  // the files.
  await list.getByRole('searchbox').dispatchEvent('dragenter', { dataTransfer: files })
  await page.getByText(say('documents.importDropTitle')).waitFor()
  await list.getByRole('searchbox').dispatchEvent('drop', { dataTransfer: files })
  await page.getByText(say('documents.importTruncated', { max: 50 })).waitFor()
  // Read once without polling, so the fifty rows must exist by the time the message about the
  // limit is shown.
  expect(rows().filter(({ title }) => title.startsWith('dropped-'))).toHaveLength(50)
  await page.getByRole('heading', { level: 2, name: 'dropped-0.txt' }).waitFor()
})

it('works by keyboard: choosing, beginning, archiving and taking that back', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  await openKnowledge()
  await row('How we write').focus()
  await page.keyboard.press('ArrowDown')
  // The address follows the key press with a delay, so it is polled before the id is kept for
  // comparison.
  await expect.poll(shownId).toBeTruthy()
  const next = await shownId()
  expect(next).not.toBe(stored('How we write').id)
  // With the focus on a button outside the rows, the same arrow key must leave the chosen document
  // alone.
  await button('docView.edit').focus()
  await page.keyboard.press('ArrowDown')
  expect(await shownId()).toBe(next)

  await page.getByRole('searchbox', { name: say('knowledge.searchPlaceholder') }).focus()
  await page.keyboard.press('Control+n')
  await page.getByRole('menu').waitFor()
  // The menu is used by keyboard alone; the entry reached this way makes a document of type
  // `spec`, as checked below.
  await page.keyboard.press('ArrowDown')
  await page.keyboard.press('Enter')
  // Its title waits to be written over.
  await page.getByRole('textbox', { name: say('docView.documentTitle') }).waitFor()
  const { id } = stored(say('knowledge.untitled'))
  expect(rows().get(id)).toMatchObject({ docType: 'spec', contextType: 'workspace', contextId: WORKSPACE })

  await row(say('knowledge.untitled')).focus()
  await page.keyboard.press('Shift+F10')
  await page.getByRole('menuitem', { name: say('common.delete') }).press('Enter')
  const dialog = page.getByRole('dialog')
  const archive = dialog.getByRole('button', { name: say('common.archive') })
  // Refuses the first attempt only. The dialog must stay open with its alert, so that the same
  // button can be pressed again and then succeed.
  program.cloud.cloud.faults.add({ kind: 'refuse', path: `${API}/${id}`, method: 'DELETE', status: 500, times: 1 })
  await archive.press('Enter')
  await dialog.getByRole('alert').waitFor()
  await archive.press('Enter')
  await row(say('knowledge.untitled')).waitFor({ state: 'detached' })
  // Archiving sets a date and keeps the row, which is why undo can bring back the same id with
  // `archivedAt` null again.
  expect(rows().get(id)!.archivedAt).toBeTruthy()
  await button('common.undo').press('Enter')
  await expect.poll(shownId).toBe(id)
  expect(rows().get(id)!.archivedAt).toBeNull()
})

it('lets those read who may not change anything, and sends nothing for them', async () => {
  program = await Program.start({ as: 'victor' })
  const { page } = program
  // A snapshot of the whole table as text. Comparing it at the end reveals a change to any field,
  // as well as an added or removed row.
  const before = JSON.stringify(rows().all())
  const file = rows().find(({ source, workspaceId }) => source !== null && workspaceId === WORKSPACE)!
  await openKnowledge(`?document=${file.id}`)
  await page.getByRole('figure').waitFor()
  await row('Checkout in three steps').click()
  await page.getByRole('heading', { level: 2, name: 'Checkout in three steps' }).waitFor()
  // `count()` doesn't wait, so zero means something only because the heading above has already
  // appeared.
  for (const key of ['docView.edit', 'docView.approve', 'knowledge.newDoc', 'documents.importAction'] as const)
    expect(await button(key).count()).toBe(0)
  await button('knowledge.showArchive').click()
  // An archived row has to be visible first; before that, a missing restore button would prove
  // nothing.
  await page.getByRole('row', { name: 'Old price list' }).waitFor()
  expect(await restore().count()).toBe(0)
  expect(JSON.stringify(rows().all())).toBe(before)
})
