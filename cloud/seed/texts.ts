/*
 * Fills each place with folders, documents, imported files, a text with pictures and a meeting
 * report. The lines in the document table say where each one belongs, and one helper turns that
 * into the context fields that folders and documents share. Folders come first, because documents
 * look up their folder's id by key. Briefs are written after the table's documents, and the files,
 * pictures and meeting follow. A separate seed adds two thousand documents of equal length to one
 * project.
 */
import type { DocumentPlace } from '../../renderer/api/documents.ts'
import type { Cloud } from '../server/cloud.ts'
import { addDocument, documentLinks, folders } from '../documents/documents.ts'
import { files } from '../server/files.ts'
import { now } from '../server/input.ts'
import { meetings, newMeeting, reportOf } from '../chat/meetings.ts'
import { paint, write } from '../server/pictures.ts'
import { defaultScopeOf, projects } from '../projects/projects.ts'
import type { Seed } from '../server/seeds.ts'
import { DOCUMENTS, FOLDERS, type DocumentLine } from './document-lines.ts'
import { daysFromNow, ORG, PEOPLE } from './ids.ts'
import { PLACES, seedId, type SeedPlace } from './plan.ts'
import type { Both } from './project-lines.ts'
import { pickIn } from '../server/words.ts'
import { writeBrief } from '../work/project-brief.ts'

/** Where the lines say that a document lies. Boards exist by now: this file's name comes after the projects'. */
function placeOf(cloud: Cloud, place: SeedPlace, at: DocumentLine['at']): DocumentPlace {
  if (at === 'organization') return { contextType: at, contextId: ORG, organizationId: ORG }
  if (at === 'workspace') return { contextType: at, contextId: place.workspaceId, workspaceId: place.workspaceId }
  // A board belongs to the web project; the other values name their project directly, so 'dispute'
  // reads place.dispute.
  const projectId = place[at === 'board' ? 'web' : at].id
  // This is false for anything but a board, and undefined for a board whose project has no default
  // scope. Both cases fall through to the plain project context below.
  const scopeId = at === 'board' && defaultScopeOf(cloud, projectId)?.id
  return scopeId
    ? { contextType: 'scope', contextId: scopeId, projectId, scopeId }
    : { contextType: 'project', contextId: projectId, projectId }
}

function sowDocuments(cloud: Cloud, place: SeedPlace, number: number) {
  const { workspaceId, language } = place
  const say = pickIn(language)
  const ownerId = PEOPLE.ada
  const folderIds = new Map<string, string>()
  // A parent must stand before its children in FOLDERS, because its id is looked up in the map
  // filled so far. A child that came first would silently get parentId null and land at the top.
  // The map's size also serves as the order, giving 0, 1, 2 and so on across all folders.
  for (const [key, { name, at, inside, archived }] of Object.entries(FOLDERS)) {
    const folder = folders(cloud).add({
      ...placeOf(cloud, place, at),
      workspaceId,
      ownerId,
      name: say(name),
      parentId: folderIds.get(inside ?? '') ?? null,
      order: folderIds.size,
      accessMode: 'inherited',
      shares: [],
      archivedAt: archived ? daysFromNow(-20) : null,
      createdAt: daysFromNow(-200),
      updatedAt: daysFromNow(-20),
    })
    folderIds.set(key, folder.id)
  }
  for (const [order, { title, text, type, at, folder, age, tags = [], card, more }] of DOCUMENTS.entries()) {
    // Dates are relative to now, so the data never grows old: an age of 3 gives an update 3 days
    // ago and a creation 13 days ago.
    const dates = { createdAt: daysFromNow(-age - 10), updatedAt: daysFromNow(-age, 8) }
    // The place's number picks the id range, 40 for the first place and 41 for the second. The
    // fields in more are spread last and override the ones above them.
    const document = addDocument(cloud, {
      ...placeOf(cloud, place, at),
      ...dates,
      id: seedId(40 + number, order),
      workspaceId,
      ownerId,
      order,
      tags,
      title: say(title),
      content: say(text),
      docType: type,
      folderId: folderIds.get(folder ?? '') ?? null,
      lastIndexedAt: dates.updatedAt,
      ...more,
    })
    // In these three fields the table's value acts as a mere switch. The real date or the note in
    // the right language is set afterwards on the returned document, which has to be the stored
    // one for this to take effect.
    if (more?.reviewedAt) document.reviewedAt = dates.updatedAt
    if (more?.reviewNote) document.reviewNote = say(['Name the price first.', "Le prix d'abord, s'il te plaît."])
    if (more?.archivedAt) document.archivedAt = daysFromNow(-20)
    if (card) documentLinks(cloud).add({ cardId: place.cards[card].id, documentId: document.id, linkedAt: now() })
  }
  // Comes after the documents of the table have been added. Projects whose briefUpdatedAt is null
  // get no brief.
  for (const project of projects(cloud).filter((row) => row.workspaceId === workspaceId && row.briefUpdatedAt !== null))
    writeBrief(cloud, project, ownerId)
  sowFiles(cloud, place, say)
  sowPictures(cloud, place, say)
  sowMeeting(cloud, place, say)
}

/** Documents that were made from files: one whose text nobody has read yet, a picture, and two that nobody can read. */
function sowFiles(cloud: Cloud, place: SeedPlace, say: (text: Both) => string) {
  const add = (
    at: DocumentLine['at'],
    name: string,
    type: string,
    bytes: Buffer,
    state?: 'encrypted' | 'conversion_error',
  ) => {
    // The file is stored first because the document's source needs its id. Without a state the
    // document waits as pending; with one it is marked as failed, and the state is kept in the
    // source.
    const file = files(cloud).add({ name, type, bytes })
    addDocument(cloud, {
      ...placeOf(cloud, place, at),
      workspaceId: place.workspaceId,
      ownerId: PEOPLE.marc,
      title: name,
      docType: 'reference',
      tags: ['imported-file', 'source-file'],
      indexStatus: state ? 'failed' : 'pending',
      lastIndexedAt: null,
      source: { fileId: file.id, extracted: false, ...(state && { state }) },
    })
  }
  const lines = [
    say(['Contract of delivery', 'Contrat de livraison']),
    '',
    say(['1. Deliveries arrive within five days.', '1. Les livraisons arrivent sous cinq jours.']),
    say(['2. What comes late costs two percent a day.', '2. Chaque jour de retard coûte deux pour cent.']),
  ]
  const pdf = write(lines)
  add('dispute', say(['delivery-contract.pdf', 'contrat-de-livraison.pdf']), 'application/pdf', pdf)
  const scan = paint(480, 640, [250, 246, 236], [212, 202, 184])
  add('dispute', say(['signed-page.png', 'page-signee.png']), 'image/png', scan)
  // The bytes are the same PDF as the contract's. It is the given state, not the content, that
  // marks this document and the next as unreadable.
  add('dispute', say(['salaries.pdf', 'salaires.pdf']), 'application/pdf', pdf, 'encrypted')
  add('dispute', say(['old-letter.doc', 'ancienne-lettre.doc']), 'application/msword', pdf, 'conversion_error')
}

/** A text that somebody has brought along with its pictures in it. */
function sowPictures(cloud: Cloud, place: SeedPlace, say: (text: Both) => string) {
  // The picture becomes part of the Markdown as a data URL, so no file is added for it.
  const picture = (from: [number, number, number], to: [number, number, number]) =>
    `data:image/png;base64,${paint(240, 120, from, to).toString('base64')}`
  const before = say(['Before', 'Avant'])
  const after = say(['After', 'Après'])
  addDocument(cloud, {
    ...placeOf(cloud, place, 'app'),
    workspaceId: place.workspaceId,
    ownerId: PEOPLE.nora,
    title: say(['The two start screens', 'Les deux écrans de départ']),
    content: [
      `## ${before}`,
      `![${before}](${picture([226, 232, 240], [84, 98, 118])})`,
      `## ${after}`,
      `![${after}](${picture([206, 232, 210], [44, 104, 82])})`,
    ].join('\n\n'),
  })
}

function sowMeeting(cloud: Cloud, place: SeedPlace, say: (text: Both) => string) {
  // One meeting object feeds both the report and the meeting's row, so the two tell the same
  // story. The document comes first, as the row needs its id.
  const heard = newMeeting(place.language)
  const document = addDocument(cloud, {
    ...placeOf(cloud, place, 'web'),
    workspaceId: place.workspaceId,
    ownerId: PEOPLE.ada,
    title: say(['Weekly meeting', 'Réunion de la semaine']),
    docType: 'meeting',
    content: reportOf(heard, place.language),
    updatedAt: daysFromNow(-1, 11),
  })
  meetings(cloud).add({ workspaceId: place.workspaceId, documentId: document.id, ...heard })
}

export const needs = ['projects']

/** What a team has written for years about one project. */
export const large: Seed = (cloud) => {
  const [place] = PLACES
  if (!place) return
  const types = ['document', 'spec', 'brief', 'adr', 'note', 'reference']
  const [text] = DOCUMENTS[0]!.text
  // Repeats the text until it covers 8192 characters, then cuts it to exactly that. A text of 3000
  // is repeated three times to 9000 and trimmed. An empty one would make the count infinite, and
  // repeat would throw.
  const content = text.repeat(Math.ceil(8192 / text.length)).slice(0, 8192)
  // The remainders spread the rows evenly: 50 documents for each of the 40 tags, and five for each
  // of the 400 days.
  for (let at = 0; at < 2000; at++)
    addDocument(cloud, {
      ...placeOf(cloud, place, 'web'),
      workspaceId: place.workspaceId,
      ownerId: PEOPLE.ada,
      title: `Measured document ${at}`,
      docType: types[at % types.length]!,
      tags: [`part-${at % 40}`],
      content,
      updatedAt: daysFromNow(-(at % 400), 8),
    })
}

const sow: Seed = (cloud) => {
  for (const [number, place] of PLACES.entries()) sowDocuments(cloud, place, number)
}
export default sow
