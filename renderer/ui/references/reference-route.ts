/*
 * Maps the href of a reference to a path under the open workspace. The href is parsed first, then
 * its kind chooses the page. Things that live in a project need their entry in the mention data to
 * learn which project that is. A task, card or scope without one gives null, while documents and
 * folders fall back to the knowledge page.
 */
import type { MentionData } from '../../contexts/mention-data.ts'
import { readReference } from './reference-href.ts'

interface Workspace {
  orgSlug: string
  wsSlug: string
  mentionData: MentionData
}

/**
 * Document d with project p, context "scope" and scope s gives
 * /projects/p?view=documents&document=d&scope=s; one that is not in the list gives
 * /knowledge?document=d.
 */
function documentQuery(id: string, { documents = [] }: MentionData): string {
  const found = documents.find((document) => document.id === id)
  const isOfProject = found?.contextType === 'project' || found?.contextType === 'scope'
  if (!found?.projectId || !isOfProject) return `/knowledge?document=${encodeURIComponent(id)}`
  const query = new URLSearchParams({ view: 'documents', document: id })
  if (found.contextType === 'scope' && found.scopeId) query.set('scope', found.scopeId)
  return `/projects/${encodeURIComponent(found.projectId)}?${query}`
}

/** The page of the program that a reference leads to, or null where the data does not say. */
export function resolveReferenceRoute(href: string, { orgSlug, wsSlug, mentionData }: Workspace): string | null {
  const reference = readReference(href)
  if (!reference) return null
  const base = `/o/${orgSlug}/w/${wsSlug}`
  const id = encodeURIComponent(reference.id)
  // Entries are compared with the raw id; the encoded one is only for the address.
  const isIt = (entry: { id: string }) => entry.id === reference.id
  const inProject = (entry: { projectId?: string | null } | undefined, query: string) =>
    entry?.projectId ? `${base}/projects/${encodeURIComponent(entry.projectId)}?${query}` : null
  switch (reference.kind) {
    case 'doc':
      return base + documentQuery(reference.id, mentionData)
    case 'project':
      return `${base}/projects/${id}`
    case 'task':
    case 'card':
      return inProject(mentionData.tasks?.find(isIt), `card=${id}`)
    case 'scope':
      return inProject(mentionData.scopes?.find(isIt), `scope=${id}`)
    case 'folder':
      return inProject(mentionData.folders?.find(isIt), 'view=documents') ?? `${base}/knowledge`
    case 'mention':
      // A member who is not in the data opens as a person, not as an agent.
      return `${base}/team?panel=${mentionData.members?.find(isIt)?.isAgent ? 'agent' : 'member'}&id=${id}`
    case 'pipeline-run':
      return `${base}/pipelines/${id}`
  }
}
