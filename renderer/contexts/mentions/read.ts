/*
 * Fetches members, documents, projects, cards and scopes of one workspace and trims some of them
 * to what references need. Requests go through `readPiece`, which shares an answer among all who
 * ask until it is too old. Members, projects, cards and scopes fall back to empty lists on
 * failure, while a failure of documents reaches the caller. Projects are worked through in rounds:
 * after each one the caller gets everything found so far, and before each one it is asked whether
 * anybody still waits.
 */
import { listCards } from '../../api/cards.ts'
import type { DocumentFolder } from '../../api/document-folders.ts'
import {
  getDocumentExplorer,
  listDocumentSummaries,
  type Document,
  type DocumentContextType,
  type DocumentSummary,
} from '../../api/documents.ts'
import { listWorkspaceProjects } from '../../api/projects.ts'
import { listProjectScopes, type Scope } from '../../api/scopes.ts'
import { listWorkspaceMembers } from '../../api/workspaces.ts'
import { warnOnFailureReturnEmpty } from '../../core/warnings.ts'
import { readPiece } from './pieces.ts'
import type { MentionData } from './types.ts'

export interface MentionPlace {
  orgSlug: string
  wsSlug: string
  /** `global`, or the kind of place whose documents are offered. */
  mode: DocumentContextType | 'global'
  /**
   * Needed in any mode but `global`: without it no documents are asked for.
   */
  contextId?: string | undefined
  /** The project that people most likely mean: it is read first. */
  projectId?: string | undefined
}

/** What was read so far; the rest is undefined. */
export interface Read {
  /**
   * Members and tasks already have the shape of the menus. Scopes, documents and folders are kept
   * as the cloud gives them and get their labels later.
   */
  members?: NonNullable<MentionData['members']>
  projects?: { id: string; name: string }[]
  scopes?: Scope[]
  tasks?: NonNullable<MentionData['tasks']>
  documents?: (Document | DocumentSummary)[]
  folders?: DocumentFolder[]
}

const MINUTE = 60_000
/**
 * Each project takes two requests, so a round has at most twelve of them under way.
 */
const PROJECTS_AT_ONCE = 6

/**
 * The fallback is attached outside of `readPiece`, so the piece itself still rejects and is
 * dropped. Inside, the empty list would count as a good answer for a whole minute.
 */
export const readMembers = ({ orgSlug, wsSlug }: MentionPlace) =>
  readPiece(`${orgSlug}/${wsSlug}/members`, MINUTE, async () =>
    (await listWorkspaceMembers(orgSlug, wsSlug)).map(({ userId, name, email, isAgent }) => ({
      id: userId,
      name,
      email,
      isAgent,
    })),
  ).catch(warnOnFailureReturnEmpty('reference mention members load'))

const readProjects = ({ orgSlug, wsSlug }: MentionPlace) =>
  readPiece(`${orgSlug}/${wsSlug}/projects`, MINUTE, () => listWorkspaceProjects(orgSlug, wsSlug)).catch(
    warnOnFailureReturnEmpty('reference mention projects load'),
  )

async function readProject({ orgSlug, wsSlug }: MentionPlace, { id, name }: { id: string; name: string }, age: number) {
  // Piece names start with both slugs, as in `acme/main/projects/p7/cards`. A refresh forgets
  // pieces by that start, so a name built otherwise would survive it.
  const piece = `${orgSlug}/${wsSlug}/projects/${id}`
  // Each request has its own fallback, so a project whose cards fail still gives its scopes.
  const [cards, scopes] = await Promise.all([
    readPiece(`${piece}/cards`, age, async () =>
      // No more of each card than its name: there may be thousands.
      (await listCards(orgSlug, wsSlug, id)).map((card) => ({
        id: card.id,
        title: card.title,
        number: card.number,
        projectName: name,
        projectId: id,
      })),
    ).catch(warnOnFailureReturnEmpty(`reference mention cards load for project ${id}`)),
    readPiece(`${piece}/scopes`, age, () => listProjectScopes(orgSlug, wsSlug, id)).catch(
      warnOnFailureReturnEmpty(`reference mention scopes load for project ${id}`),
    ),
  ])
  return { cards, scopes }
}

/**
 * A failure is not caught here, unlike those of the other lists: the reader turns it into its
 * `error` flag.
 */
export async function readDocuments({ orgSlug, wsSlug, mode, contextId }: MentionPlace) {
  const name = `${orgSlug}/${wsSlug}/documents/${mode}/${contextId}`
  // The summaries come without a folder list. The empty one makes the labels take folders from the
  // paths of the documents.
  if (mode === 'global')
    return readPiece(name, MINUTE, async () => ({
      documents: (await listDocumentSummaries(orgSlug, wsSlug)).data,
      folders: [],
    }))
  if (!contextId) return { documents: [], folders: [] }
  return readPiece(name, MINUTE, () => getDocumentExplorer(orgSlug, wsSlug, mode, contextId, mode === 'project'))
}

/** Cards and boards of every project, the own one first; each call of `add` has more of them. */
export async function readEveryProject(
  place: MentionPlace,
  add: (read: Pick<Read, 'projects' | 'scopes' | 'tasks'>) => void,
  isWanted: () => boolean,
) {
  const projects = await readProjects(place)
  const [scopes, tasks]: [Scope[], NonNullable<Read['tasks']>] = [[], []]
  // Projects can be offered at once, before any card is there. If they could not be read, this is
  // the only report.
  add({ projects, scopes, tasks })
  const own = projects.filter(({ id }) => id === place.projectId)
  const others = projects.filter(({ id }) => id !== place.projectId)
  // The own project makes a round of its own, which is empty when there is none or it is not in
  // the list.
  const batches = [own]
  for (let at = 0; at < others.length; at += PROJECTS_AT_ONCE) batches.push(others.slice(at, at + PROJECTS_AT_ONCE))
  for (const batch of batches) {
    // Asked before each round, also the first. A round that has begun is finished, and its pieces
    // stay for the next one who asks.
    if (!isWanted()) return
    // The own project is read again after 30 seconds, the others only after ten minutes, since
    // each of them costs requests that are less likely to matter.
    const age = batch === own ? MINUTE / 2 : 10 * MINUTE
    // oxlint-disable-next-line no-await-in-loop -- a workspace can have hundreds of projects
    const found = await Promise.all(batch.map((project) => readProject(place, project, age)))
    for (const each of found) {
      scopes.push(...each.scopes)
      tasks.push(...each.cards)
    }
    // The caller gets copies, as later rounds go on pushing into both lists. An empty own round
    // has nothing to report.
    if (found.length > 0) add({ projects, scopes: [...scopes], tasks: [...tasks] })
  }
}
