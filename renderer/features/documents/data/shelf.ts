import type { DocumentFolder } from '../../../api/document-folders.ts'
import type { Document } from '../../../api/documents.ts'

export const PLACES = ['all', 'recent', 'shared', 'unfiled', 'media', 'archived'] as const
type Place = (typeof PLACES)[number]
/** One of the places, or the id of a folder. */
export type ExplorerLocation = Place | (string & {})

/** What is shown there is no list of documents. */
export const isMediaOrArchivedLocation = (location: ExplorerLocation) => location === 'media' || location === 'archived'

export type ExplorerEntry = Document | DocumentFolder
export const isFolder = (entry: ExplorerEntry): entry is DocumentFolder => 'name' in entry

const ROOT = ''

const childrenBy = <Item>(items: readonly Item[], parentOf: (item: Item) => string) => {
  const groups = new Map<string, Item[]>()
  for (const item of items) {
    const key = parentOf(item)
    const group = groups.get(key)
    if (group) group.push(item)
    else groups.set(key, [item])
  }
  return groups
}

/** Every folder above this one, the nearest first; it ends where the folders form a circle. */
export function above(folder: DocumentFolder, byId: ReadonlyMap<string, DocumentFolder>): DocumentFolder[] {
  const way: DocumentFolder[] = []
  for (let at = byId.get(folder.parentId ?? ROOT); at && !way.includes(at) && way.length < byId.size;) {
    way.push(at)
    at = byId.get(at.parentId ?? ROOT)
  }
  return way
}

/**
 * Documents and folders as they lie in each other, in the order in which they are shown. What lies in a folder that the
 * person may not see lies at the root, as does a folder that lies in itself.
 */
export function createShelf(
  all: readonly Document[],
  folders: readonly DocumentFolder[],
  briefId: string | undefined,
  locale: string,
) {
  const { compare } = new Intl.Collator(locale, { numeric: true })
  const byId = new Map(folders.map((folder) => [folder.id, folder]))
  const documents = all
    .filter(({ id }) => id !== briefId)
    .toSorted((one, other) => (one.order ?? 0) - (other.order ?? 0) || compare(one.title, other.title))
  let recent: Document[] | undefined
  const byAge = () =>
    (recent ??= documents.toSorted(
      (one, other) => Number(one.updatedAt < other.updatedAt) - Number(one.updatedAt > other.updatedAt),
    ))
  const sorted = folders.toSorted((one, other) => one.order - other.order || compare(one.name, other.name))

  const folderOf = ({ folderId }: Pick<Document, 'folderId'>) => byId.get(folderId ?? ROOT)
  const parentOf = (folder: DocumentFolder) => {
    const way = above(folder, byId)
    return way.includes(folder) ? undefined : way[0]
  }
  const documentsIn = childrenBy(documents, (document) => folderOf(document)?.id ?? ROOT)
  const foldersIn = childrenBy(sorted, (folder) => parentOf(folder)?.id ?? ROOT)

  /** The folders from the root down to this one. */
  const pathTo = (folderId: string | undefined): DocumentFolder[] => {
    const folder = byId.get(folderId ?? ROOT)
    if (!folder) return []
    const parent = parentOf(folder)
    return parent ? [...pathTo(parent.id), folder] : [folder]
  }
  const below = (folderId: string): DocumentFolder[] =>
    (foldersIn.get(folderId) ?? []).flatMap((folder) => [folder, ...below(folder.id)])

  const listed = (location: ExplorerLocation, search = ''): { folders: DocumentFolder[]; documents: Document[] } => {
    const query = search.trim().toLowerCase()
    const hasWords = (text: string | null | undefined) => Boolean(text?.toLowerCase().includes(query))
    const matches = ({ title, description, tags }: Document) =>
      hasWords(title) || hasWords(description) || tags.some(hasWords)
    const found = (from: readonly Document[]) => (query ? from.filter(matches) : [...from])
    const named = (from: readonly DocumentFolder[]) => (query ? from.filter(({ name }) => hasWords(name)) : [...from])
    if (isMediaOrArchivedLocation(location)) return { folders: [], documents: [] }
    if (location === 'recent') return { folders: [], documents: found(byAge()) }
    if (location === 'shared')
      return {
        folders: named(sorted.filter(({ sharedWithMe }) => sharedWithMe)),
        documents: found(documents.filter(({ sharedWithMe }) => sharedWithMe)),
      }
    const at = byId.has(location) ? location : ROOT
    if (!query || location === 'unfiled')
      return { folders: query ? [] : (foldersIn.get(at) ?? []), documents: found(documentsIn.get(at) ?? []) }
    const subtree = below(at)
    const inside = new Set([at, ...subtree.map(({ id }) => id)])
    return {
      folders: named(subtree),
      documents: found(documents.filter((document) => inside.has(folderOf(document)?.id ?? ROOT))),
    }
  }

  return {
    folders: sorted,
    byId,
    pathTo,
    listed,
    /**
     * Whether something can move there, to the root with null: into a folder of its own place, and a folder neither into
     * itself nor into what lies in it.
     */
    fits(entry: ExplorerEntry, into: string | null) {
      const target = byId.get(into ?? ROOT)
      const lies = isFolder(entry) ? parentOf(entry) : folderOf(entry)
      if (lies === target) return false
      if (target && target.contextId !== entry.contextId) return false
      return !pathTo(target?.id).some(({ id }) => id === entry.id)
    },
    /** Where a document that was asked for by its address shows in its surroundings. */
    locationOf(document: Document, now: ExplorerLocation): ExplorerLocation {
      if (now === 'recent' || (now === 'shared' && document.sharedWithMe)) return now
      return folderOf(document)?.id ?? (now === 'unfiled' ? now : 'all')
    },
  }
}
export type Shelf = ReturnType<typeof createShelf>

const kept = new WeakMap<readonly Document[], { made: Parameters<typeof createShelf>; shelf: Shelf }>()

/** The same as before for the same documents: whoever comes back to them waits for no sorting. */
export function shelfOf(...made: Parameters<typeof createShelf>): Shelf {
  const before = kept.get(made[0])
  if (before && made.every((value, at) => value === before.made[at])) return before.shelf
  const shelf = createShelf(...made)
  kept.set(made[0], { made, shelf })
  return shelf
}
