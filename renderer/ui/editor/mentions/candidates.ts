/*
 * Turns the loaded mention data into entries for the menu. The trigger picks the source: people
 * for `@`, anything else goes through objectsOf, which brings five kinds of objects into one
 * shape. An empty query after `#` returns the whole list, because the menu walks through it by
 * levels; a typed one filters, sorts and cuts it.
 */
import type { MentionData } from '../../../contexts/mention-data.ts'
import type { MentionItem } from './item.ts'

const MOST_MEMBERS = 12
const MOST_FOUND = 40

/**
 * Card 7 named Zoom becomes "#7 Zoom"; without a number the title stands alone.
 */
const cardLabel = ({ number, title }: { number?: number | null; title: string }) =>
  number ? `#${number} ${title ?? ''}` : title

function objectsOf({ projects = [], scopes = [], tasks = [], folders = [], documents = [] }: MentionData) {
  const items: MentionItem[] = []
  for (const { id, name } of projects) items.push({ id, label: name, category: 'project', projectId: id })
  for (const { id, name, projectName, projectId } of scopes)
    items.push({ id, label: name, sublabel: projectName, category: 'scope', projectId, scopeId: id })
  for (const card of tasks) {
    const { id, projectName, projectId } = card
    items.push({ id, label: cardLabel(card), sublabel: projectName, category: 'task', projectId })
  }
  for (const { id, name, locationLabel, projectId, scopeId, parentId } of folders)
    items.push({ id, label: name, sublabel: locationLabel, category: 'folder', projectId, scopeId, parentId })
  for (const { id, title, locationLabel, projectId, scopeId, folderId } of documents)
    items.push({ id, label: title, sublabel: locationLabel, category: 'document', projectId, scopeId, folderId })
  // Nobody can name what has no name.
  return items.filter(({ label }) => label)
}

/** What can be named by what was typed after `@` (people and agents) or `#` (everything else). */
export function getMentionCandidates(
  data: MentionData | null | undefined,
  trigger: string,
  query: string,
): MentionItem[] {
  if (!data) return []
  const wanted = query.trim().toLowerCase()
  const matches = (...fields: (string | null | undefined)[]) =>
    !wanted || fields.some((field) => field?.toLowerCase().includes(wanted))
  if (trigger === '@')
    return (data.members ?? [])
      .filter(({ name, email }) => matches(name, email))
      .slice(0, MOST_MEMBERS)
      .map(({ id, name, email, isAgent }) => ({
        id,
        label: name || email || '',
        category: 'member',
        sublabel: email ?? undefined,
        isAgent,
      }))
  const items = objectsOf(data)
  if (!wanted) return items
  // Sorts by place first, then by label. Projects have no sublabel, so their text starts with the
  // tab and they come first. The sorting happens before the cut, so the limit keeps the first in
  // this order.
  const place = ({ sublabel = '', label }: MentionItem) => `${sublabel}\t${label}`
  const { compare } = new Intl.Collator()
  return items
    .filter(({ label, sublabel }) => matches(label, sublabel))
    .toSorted((a, b) => compare(place(a), place(b)))
    .slice(0, MOST_FOUND)
}
