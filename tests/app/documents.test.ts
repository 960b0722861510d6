import { readFileSync } from 'node:fs'
import { afterEach, expect, it } from 'vitest'
import { documents, folders } from '../../cloud/documents/documents.ts'
import { PEOPLE } from '../../cloud/seed/ids.ts'
import { PLACES } from '../../cloud/seed/plan.ts'
import { Program, SPEAKERS, type Language } from '../support/program.ts'
import { textIn, type Words } from '../support/texts.ts'

let program: Program
afterEach(() => program.dispose())

const PLACE = { en: { slug: 'default', ...PLACES[0]! }, fr: { slug: 'atelier', ...PLACES[1]! } }
const say = (...words: Words) => textIn(program.language, ...words)
const place = () => PLACE[program.language]
const openDocuments = (query = '', project: 'web' | 'app' | 'dispute' = 'web') =>
  program.goTo(`/o/acme/w/${place().slug}/projects/${place()[project].id}?view=documents${query}`)
const rows = () => documents(program.cloud.cloud)
const named = (title: string) => rows().find((row) => row.title === title && row.projectId === place().web.id)!
const folder = (name: string) =>
  folders(program.cloud.cloud).find((row) => row.name === name && row.projectId === place().web.id)!
const button = (...words: Words) => program.page.getByRole('button', { name: say(...words), exact: true })
const row = (name: string) => program.page.getByRole('row', { name })
const heading = (name: string) => program.page.getByRole('heading', { level: 2, name, exact: true })
const shownId = () => program.page.evaluate(() => new URLSearchParams(location.hash.split('?')[1]).get('document'))

it.each<Language>(['en', 'fr'])(
  'shows the documents of a project in their folders, their properties, pictures and archive (%s)',
  async (language) => {
    program = await Program.start({ language, as: SPEAKERS[language] })
    const { page } = program
    const [research, report, old] = { en: ['Research', 'Five price pages compared', 'Old price list'], fr: ['Recherches', 'Cinq pages de tarifs comparées', 'Ancienne liste de prix'] }[language] as [string, string, string] // prettier-ignore
    await openDocuments()
    await row(research).waitFor()
    await page.getByRole('article').waitFor()
    await program.look('documents-list')
    for (const view of ['docSidebar.viewModeGrid', 'docSidebar.viewModeIcons'] as const) {
      await page.getByRole('tab', { name: say(view) }).click()
      await page.getByRole('listitem').getByRole('button', { name: research }).waitFor()
      await program.look(view.replace('docSidebar.viewMode', 'documents-'))
    }
    await page.getByRole('listitem').getByRole('button', { name: research }).click()
    await page.getByRole('tab', { name: say('docSidebar.viewModeList') }).click()
    await button('docProperties.folderPropertiesOpen').click()
    await page.getByRole('dialog').getByText(say('docProperties.noShares')).waitFor()
    await program.look('documents-folder')
    await page.getByTestId('stacked-panel-close').click()
    await row(report).click()
    await heading(report).waitFor()
    await button('docProperties.title').click()
    await page.getByRole('dialog').getByText(say('docProperties.noShares')).waitFor()
    await program.look('documents-properties')
    await page.getByTestId('stacked-panel-close').click()

    await button('docSidebar.mediaLibrary').click()
    await page.getByText(/^31 (pictures|images)$/).waitFor()
    await program.look('documents-media')
    await button('docSidebar.archived').click()
    await row(old).waitFor()
    await program.look('documents-archive')

    const { cloud } = program.cloud
    for (const part of ['explorer', 'archived'])
      cloud.faults.add({
        kind: 'refuse',
        status: 500,
        method: 'GET',
        path: `/orgs/acme/workspaces/${place().slug}/documents/${part}`,
        times: 99,
      })
    await page.reload()
    await page.getByText(say('documents.loadError')).first().waitFor()
    await program.look('documents-failed')
    cloud.faults.clear()
    rows()
      .filter(({ projectId }) => projectId === place().customers.id)
      .forEach(({ id }) => rows().remove(id))
    await program.goTo(`/o/acme/w/${place().slug}/projects/${place().customers.id}?view=documents`)
    await page.getByText(say('documents.createFirst')).waitFor()
    await program.look('documents-empty')
  },
  120_000,
)

it('opens a link to an archived document as soon as it is restored, and a folder with all that lies in it', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  const old = named('Old price list')
  await openDocuments(`&document=${old.id}`)
  await page.getByText(say('documents.missing')).waitFor()
  await button('documents.missingArchive').click()
  await row('Old price list')
    .getByRole('button', { name: say('documents.archive.restore') })
    .click()
  await heading('Old price list').waitFor()
  expect(await shownId()).toBe(old.id)

  await row('Research').getByText('Research').click({ button: 'right' })
  await page.getByRole('menuitem', { name: say('common.delete') }).click()
  await page.getByRole('dialog').getByText(say('docSidebar.subfolders')).waitFor()
  await program.look('documents-delete-folder')
  await button('docSidebar.archiveFolderCascade').click()
  await row('Research').waitFor({ state: 'detached' })
  await button('docSidebar.archived').click()
  await row('Nine people at the checkout').waitFor()
  // The outermost folder takes along all that is in it.
  await row('Research')
    .getByRole('button', { name: say('documents.archive.restore') })
    .click()
  await page.getByText(say('documents.archive.empty')).waitFor()
  expect(named('Nine people at the checkout').archivedAt).toBeNull()
})

it('keeps what two managers change about the shares of one folder', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  await openDocuments()
  await row('Research').click()
  await button('docProperties.folderPropertiesOpen').click()
  const panel = page.getByRole('dialog')
  await panel.getByText(say('docProperties.noShares')).waitFor()
  folder('Research').shares = [{ granteeUserId: PEOPLE.marc, role: 'editor' }]
  await panel.getByRole('button', { name: say('docProperties.member') }).click()
  await page.getByRole('option', { name: /Nora/ }).click()
  await panel.getByRole('button', { name: say('docProperties.addShare'), exact: true }).click()
  await panel.getByText(/Marc/).waitFor()
  expect(folder('Research').shares).toEqual([
    { granteeUserId: PEOPLE.marc, role: 'editor' },
    { granteeUserId: PEOPLE.nora, role: 'viewer' },
  ])

  // By keyboard and by hand, a document gets where it belongs; only a folder takes it.
  await page.getByTestId('stacked-panel-close').click()
  await button('docSidebar.recent').click()
  await row('Goals of the relaunch').dragTo(row('Text of the price page'))
  await button('docSidebar.allDocuments').click()
  await row('Goals of the relaunch').getByText('Goals').dragTo(row('Decisions').getByText('Decisions'))
  await row('Goals of the relaunch').waitFor({ state: 'detached' })
  await expect.poll(() => named('Goals of the relaunch').folderId).toBe(folder('Decisions').id)
})

it('takes what fits of sixty files, says what it left out, and puts a picture into a text for good', async () => {
  program = await Program.start({ as: 'ada' })
  const { page } = program
  await openDocuments()
  await row('Research').waitFor()
  const chosen = [
    { name: 'offer.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF-1.4') },
    { name: 'logo.png', mimeType: 'image/png', buffer: readFileSync('assets/icon.png') },
    { name: 'setup.exe', mimeType: '', buffer: Buffer.from('MZ') },
    { name: 'table.csv', mimeType: 'text/csv', buffer: Buffer.from('Caf\u00E9;10\n', 'latin1') },
    ...Array.from({ length: 56 }, (_, at) => ({
      name: `note-${at}.txt`,
      mimeType: 'text/plain',
      buffer: Buffer.from(`Note ${at}`),
    })),
  ]
  await page.locator('input[type=file]').first().setInputFiles(chosen)
  const left = page.getByRole('alert').filter({ hasText: say('documents.importTruncated', { max: 50 }) })
  await left.waitFor({ timeout: 60_000 })
  expect(await left.textContent()).toContain('1 file is of a kind')
  expect(named('table.csv').content).toBe('Café;10\n')
  expect(await shownId()).toBe(named('offer.pdf').id)

  await page.getByRole('searchbox', { name: say('docSidebar.searchDocument') }).fill('Goals')
  await row('Goals of the relaunch').click()
  await heading('Goals of the relaunch').waitFor()
  await button('docView.edit').click()
  await page.getByRole('textbox', { name: say('editor.label') }).waitFor()
  await button('editorToolbar.image').click()
  const dialog = page.getByRole('dialog')
  await dialog.getByRole('searchbox').fill('logo')
  await dialog.getByText('1 picture').waitFor()
  await program.look('documents-choose-picture')
  await dialog.getByRole('button', { name: say('mediaLibrary.insert') }).click()
  const words = () => named('Goals of the relaunch').content
  await expect.poll(words, { timeout: 10_000 }).toContain('/media-assets/')
  await button('docSidebar.mediaLibrary').click()
  await page.getByRole('listitem').filter({ hasText: 'logo.png' }).getByRole('button', { name: say('common.delete') }).click() // prettier-ignore
  await page
    .getByRole('alertdialog')
    .getByRole('button', { name: say('common.delete') })
    .click()
  await page.getByText('logo.png', { exact: true }).waitFor({ state: 'detached' })
  await page.goBack()
  await page.getByRole('article').locator('img[alt="logo.png"]').waitFor()
  expect(words()).toContain('/media-assets/')
}, 120_000)

it('lets those read who may not change anything, and offers them nothing that is refused', async () => {
  program = await Program.start({ as: 'victor' })
  const { page } = program
  const refused: string[] = []
  page.on('console', (message) => {
    if (/ 403 /.test(message.text())) refused.push(message.text())
  })
  const before = JSON.stringify(rows().all())
  await openDocuments()
  await row('Research').click()
  await row('Five price pages compared').click()
  await heading('Five price pages compared').waitFor()
  await button('docProperties.title').click()
  await page.getByRole('dialog').getByText(say('docProperties.noShares')).waitFor()
  expect(await page.getByRole('dialog').getByRole('textbox').count()).toBe(0)
  await page.getByTestId('stacked-panel-close').click()
  for (const place of ['docSidebar.mediaLibrary', 'docSidebar.archived'] as const) {
    await button(place).click()
    await page.getByRole('heading', { level: 2 }).nth(1).waitFor()
  }
  for (const key of [
    'docView.edit',
    'docView.approve',
    'docSidebar.newDocument',
    'docSidebar.newFolder',
    'common.delete',
    'mediaLibrary.upload',
    'projectContextBrief.refresh',
    'documents.archive.restore',
  ] as const)
    // In a row its name also says of what.
    expect(await page.getByRole('button', { name: new RegExp(`^${say(key)}`) }).count(), key).toBe(0)
  expect([JSON.stringify(rows().all()) === before, refused, program.output.match(/ -> 403/g)]).toEqual([true, [], null])
})
