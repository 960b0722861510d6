import type { DocumentPlace } from '../../renderer/api/documents.ts'
import type { Cloud } from '../server/cloud.ts'
import { addDocument, documentLinks, folders } from '../documents/documents.ts'
import { files } from '../server/files.ts'
import { now } from '../server/input.ts'
import { meetings, newMeeting, reportOf } from '../chat/meetings.ts'
import { write } from '../server/pictures.ts'
import { defaultScopeOf } from '../projects/projects.ts'
import type { Seed } from '../server/seeds.ts'
import { DOCUMENTS, FOLDERS, type DocumentLine } from './document-lines.ts'
import { daysFromNow, ORG, PEOPLE } from './ids.ts'
import { PLACES, seedId, type SeedPlace } from './plan.ts'
import type { Both } from './project-lines.ts'
import { pickIn } from '../server/words.ts'

/** Where the lines say that a document lies. Boards exist by now: this file's name comes after the projects'. */
function placeOf(cloud: Cloud, place: SeedPlace, at: DocumentLine['at']): DocumentPlace {
  if (at === 'organization') return { contextType: at, contextId: ORG, organizationId: ORG }
  if (at === 'workspace') return { contextType: at, contextId: place.workspaceId, workspaceId: place.workspaceId }
  const projectId = place[at === 'board' ? 'web' : at].id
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
    const dates = { createdAt: daysFromNow(-age - 10), updatedAt: daysFromNow(-age, 8) }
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
    if (more?.reviewedAt) document.reviewedAt = dates.updatedAt
    if (more?.reviewNote) document.reviewNote = say(['Name the price first.', "Le prix d'abord, s'il te plaît."])
    if (more?.archivedAt) document.archivedAt = daysFromNow(-20)
    if (card) documentLinks(cloud).add({ cardId: place.cards[card].id, documentId: document.id, linkedAt: now() })
  }
  sowFile(cloud, place, say)
  sowMeeting(cloud, place, say)
}

/** A document that was made from a PDF, whose text nobody has read yet. */
function sowFile(cloud: Cloud, place: SeedPlace, say: (text: Both) => string) {
  const name = say(['delivery-contract.pdf', 'contrat-de-livraison.pdf'])
  const lines = [
    say(['Contract of delivery', 'Contrat de livraison']),
    '',
    say(['1. Deliveries arrive within five days.', '1. Les livraisons arrivent sous cinq jours.']),
    say(['2. What comes late costs two percent a day.', '2. Chaque jour de retard coûte deux pour cent.']),
  ]
  const file = files(cloud).add({ name, type: 'application/pdf', bytes: write(lines) })
  addDocument(cloud, {
    ...placeOf(cloud, place, 'dispute'),
    workspaceId: place.workspaceId,
    ownerId: PEOPLE.marc,
    title: name,
    docType: 'reference',
    tags: ['imported-file', 'source-file'],
    indexStatus: 'pending',
    lastIndexedAt: null,
    source: { fileId: file.id, extracted: false },
  })
}

function sowMeeting(cloud: Cloud, place: SeedPlace, say: (text: Both) => string) {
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

/** A library that a company has written for years. */
export const large: Seed = (cloud) => {
  const [place] = PLACES
  if (!place) return
  const types = ['document', 'spec', 'brief', 'adr', 'note', 'reference']
  const text = DOCUMENTS[0]!.text[0]
  for (let at = 0; at < 2000; at++)
    addDocument(cloud, {
      ...placeOf(cloud, place, at % 3 ? 'workspace' : 'web'),
      workspaceId: place.workspaceId,
      ownerId: PEOPLE.ada,
      title: `Measured document ${at}`,
      docType: types[at % types.length]!,
      tags: [`part-${at % 40}`],
      content: text,
      updatedAt: daysFromNow(-(at % 400), 8),
    })
}

const sow: Seed = (cloud) => {
  for (const [number, place] of PLACES.entries()) sowDocuments(cloud, place, number)
}
export default sow
