/*
 * Checks that a restricted folder guards what lies in it, at any step in which somebody reads,
 * changes, moves or shares things. Ada builds the folders and documents once, and the tests then
 * act on them as Marc, an editor by share, and as Nora, who has no share of the folder. Later
 * tests meet what earlier ones changed.
 */
import { beforeAll, expect, it } from 'vitest'
import { testCloud } from '../../tests/support/test-cloud.ts'
import { PEOPLE } from '../seed/ids.ts'
import { PROJECTS } from '../seed/plan.ts'

const WS = '/orgs/acme/workspaces/default'

const local = testCloud()
const ada = local.as('ada')
const marc = local.as('marc')
const nora = local.as('nora')

/** Ada's folder is shared with Marc, who may write in it, and with nobody else. */
const ids = { folder: '', inside: '', note: '', open: '' }
beforeAll(async () => {
  const add = async (path: string, body: object) => (await ada('POST', `${WS}/${path}`, body)).body.id
  ids.folder = await add('document-folders', { name: 'Salaries' })
  ids.open = await add('document-folders', { name: 'Menus' })
  // The document lies one folder deeper than the restricted one, so access has to be passed down
  // through a folder that has no shares of its own.
  const below = await add('document-folders', { name: '2026', parentId: ids.folder })
  ids.inside = await add('documents', { title: 'Raises', content: 'Nora', folderId: below })
  ids.note = await add('documents', { title: 'Note', accessMode: 'restricted' })
  const shares = [{ granteeUserId: PEOPLE.marc, role: 'editor' }]
  // The folder is closed after it has been filled, which shows that access follows its present
  // state and not the one at creation.
  await ada('PATCH', `${WS}/document-folders/${ids.folder}`, { accessMode: 'restricted' })
  await ada('PUT', `${WS}/document-folders/${ids.folder}/shares`, { shares })
  await ada('PUT', `${WS}/documents/${ids.note}/shares`, { shares })
})

it('keeps what lies in a restricted folder from those who may not see the folder', async () => {
  const titles = async (who: typeof ada) =>
    (await who('GET', `${WS}/documents/explorer`)).body.documents.map(({ title }: { title: string }) => title)
  // Both ask for the same listing, so the difference comes from their roles alone.
  expect([(await titles(marc)).includes('Raises'), (await titles(nora)).includes('Raises')]).toEqual([true, false])
  expect((await nora('GET', `${WS}/documents/${ids.inside}`)).status).toBe(404)
  expect((await marc('PATCH', `${WS}/documents/${ids.inside}`, { content: 'Marc' })).status).toBe(200)
  // A share on the document itself lets Nora in although the folder stays closed to her. Its path
  // is empty, because even the names of the folders around it are kept from her.
  await ada('PUT', `${WS}/documents/${ids.inside}/shares`, {
    shares: [{ granteeUserId: PEOPLE.nora, role: 'viewer' }],
  })
  const shown = (await nora('GET', `${WS}/documents/${ids.inside}`)).body
  expect(shown).toMatchObject({ effectiveRole: 'viewer', folderPath: [] })
})

// Each case is a function because the table is built when the module loads, before beforeAll has
// filled in the ids.
it.each<[what: string, call: (id: typeof ids) => [method: string, path: string, body: object], status: number]>([
  ['open a document', ({ note }) => ['PATCH', `documents/${note}`, { accessMode: 'inherited' }], 403],
  ['close a folder', ({ open }) => ['PATCH', `document-folders/${open}`, { accessMode: 'restricted' }], 403],
  ['carry it out', ({ inside }) => ['POST', `documents/${inside}/move`, { folderId: null }], 403],
  ['carry it elsewhere', ({ inside, open }) => ['PATCH', `documents/${inside}`, { folderId: open }], 403],
  ['file it again', ({ inside, folder }) => ['POST', `documents/${inside}/move`, { folderId: folder }], 200],
])('an editor of a shared folder tries to %s', async (_, call, status) => {
  // The first four cases would change who sees a thing, which takes more than an editor. The last
  // names the folder that restricts the document already, so its audience stays the same.
  const [method, path, body] = call(ids)
  expect((await marc(method, `${WS}/${path}`, body)).status).toBe(status)
})

it('shares with members only, and files things only in folders of their own place', async () => {
  const share = (granteeUserId: string) =>
    ada('PUT', `${WS}/documents/${ids.note}/shares`, { shares: [{ granteeUserId, role: 'viewer' }] })
  expect((await share(PEOPLE.tom)).body.code).toBe('USER_NOT_FOUND')
  const place = { contextType: 'project', contextId: PROJECTS.relaunch.id }
  // The folder belongs to the workspace and the new document to a project, so their places do not
  // match.
  const file = { title: 'Plan', folderId: ids.open, ...place }
  expect((await ada('POST', `${WS}/documents`, file)).status).toBe(400)
  expect((await ada('POST', `${WS}/document-folders`, { name: 'Plans', parentId: ids.open, ...place })).status).toBe(
    400,
  )
  // Nora gets 404 and not 403, since a refusal would tell her that the folder exists.
  expect((await nora('POST', `${WS}/documents`, { title: 'Spy', folderId: ids.folder })).status).toBe(404)
})
