/*
 * Turns the raw lists that were read so far into the entries the menus show, with a location in
 * words for each folder and document. Names of projects and scopes are first gathered into maps,
 * from which the label helpers build their texts. Folders come from the list that was read or,
 * when that is empty, from the paths that the documents carry. Nothing is kept between calls, so
 * the result depends on the arguments alone.
 */
import type { Document, DocumentSummary } from '../../api/documents.ts'
import type { Translate } from '../../core/i18n.ts'
import { getDocumentEntityLabel, getDocumentLocationLabel, type PlacesSnapshot } from '../document-location.ts'
import type { Read } from './read.ts'
import type { MentionData } from './types.ts'

const NO_LABELS = new Map<string, string>()

type Located = Document | DocumentSummary

/** The folders that documents name on the way to them, each once. */
function deriveFoldersFromDocuments(
  documents: Located[],
  entityOf: (document: Located) => string | undefined,
  t: Translate,
) {
  // Keyed by id, so the first document that names a folder also decides its project, scope and
  // label. Paths are walked from the top, so a parent is entered before its children.
  const folders = new Map<string, NonNullable<MentionData['folders']>[number]>()
  for (const document of documents) {
    const path = document.folderPath ?? []
    for (const [at, { id, name }] of path.entries()) {
      if (folders.has(id)) continue
      // For the path f1, f2 the first step looks at index -1, finds nothing and gives null; the
      // second gives f1.
      const parentId = path[at - 1]?.id ?? null
      // The document stands in for the folder: its path is cut after the folder itself, so f1 is
      // labelled by `Plans` and f2 by `Plans / Old`.
      const place = { ...document, folderPath: path.slice(0, at + 1), folderId: id, parentId }
      const locationLabel = getDocumentLocationLabel(place, t, { folders: [], entityLabel: entityOf(document) })
      folders.set(id, { id, name, parentId, projectId: document.projectId, scopeId: document.scopeId, locationLabel })
    }
  }
  return [...folders.values()]
}

/** What was read, as the menus show it. */
export function toMentionData(read: Read, orgSnapshot: PlacesSnapshot, t: Translate): MentionData {
  const { members, projects, scopes, tasks, documents, folders } = read
  // A list that is not read yet gives an empty map. Labels made now may lack names that a later
  // call can fill in.
  const names = {
    projectNameById: new Map(projects?.map(({ id, name }) => [id, name])),
    scopeNameById: new Map(scopes?.map(({ id, name }) => [id, name])),
  }
  const entityOf = (item: Parameters<typeof getDocumentEntityLabel>[0]) =>
    getDocumentEntityLabel(item, NO_LABELS, orgSnapshot, names)
  const labelOf = (item: Parameters<typeof getDocumentLocationLabel>[0]) =>
    getDocumentLocationLabel(item, t, { folders: folders ?? [], entityLabel: entityOf(item) })
  // A missing list stays missing, while an empty one is truthy and stays as an empty list: not
  // known and none are different answers. Folders appear only together with documents. They are
  // derived from all documents, even those without a title, which the document list itself drops.
  return {
    ...(members && { members }),
    ...(projects && { projects: projects.map(({ id, name }) => ({ id, name })) }),
    ...(scopes && {
      scopes: scopes.map(({ id, name, projectId }) => ({
        id,
        name,
        projectId,
        projectName: names.projectNameById.get(projectId),
      })),
    }),
    ...(tasks && { tasks }),
    ...(documents && {
      folders: folders?.length
        ? folders.map((folder) => ({
            id: folder.id,
            name: folder.name,
            parentId: folder.parentId,
            projectId: folder.projectId,
            scopeId: folder.scopeId,
            locationLabel: labelOf(folder),
          }))
        : deriveFoldersFromDocuments(documents, entityOf, t),
      documents: documents
        .filter(({ title }) => title)
        .map((document) => ({
          id: document.id,
          title: document.title,
          folderId: document.folderId,
          contextType: document.contextType,
          projectId: document.projectId,
          scopeId: document.scopeId,
          locationLabel: labelOf(document),
        })),
    }),
  }
}
