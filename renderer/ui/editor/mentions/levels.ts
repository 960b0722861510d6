/*
 * Decides which entries the menu shows while someone walks through projects, scopes and folders.
 * Opening an entry turns it into a Level, and visibleItems filters the flat list by the ids of
 * that level, so no tree is built. Typing a query after `#` leaves the levels aside and shows what
 * was found.
 */
import type { Translate } from '../../../core/i18n.ts'
import { byCategory, type MentionItem } from './item.ts'

export const BACK = '__back__'
/**
 * Counted before the entry that leads back is added, so a level can show 51 rows.
 */
const MOST_BROWSED = 50

/** A project, scope or folder that was opened in the menu. */
export interface Level {
  id: string
  name: string
  category: MentionItem['category']
  projectId: string | null | undefined
  scopeId: string | null | undefined
}

/**
 * Scope s1 of project p1 becomes a level with projectId p1 and scopeId s1.
 */
export const levelOf = ({ id, label, category, projectId, scopeId }: MentionItem): Level => ({
  id,
  name: label,
  category,
  projectId: category === 'project' ? id : projectId,
  scopeId: category === 'scope' ? id : scopeId,
})

export const canOpen = (item: MentionItem | undefined): item is MentionItem =>
  item?.category === 'project' || item?.category === 'scope' || item?.category === 'folder'

/** Folders and documents that stand directly in a place, not in a folder of it. */
const isLoose = ({ category, parentId, folderId }: MentionItem) =>
  (category === 'folder' && !parentId) || (category === 'document' && !folderId)

function isOn(item: MentionItem, level: Level | undefined): boolean {
  const { category, projectId, scopeId } = item
  // The top shows scopes and cards of any project, but folders and documents only where they
  // belong to neither project nor scope.
  if (!level)
    return (
      category === 'project' || category === 'scope' || category === 'task' || (isLoose(item) && !projectId && !scopeId)
    )
  // What belongs to a scope waits until that scope is opened.
  if (level.category === 'project')
    return projectId === level.id && (category === 'scope' || category === 'task' || (isLoose(item) && !scopeId))
  if (level.category === 'scope') return scopeId === level.id && isLoose(item)
  // In a folder, only its direct folders and documents match; other categories compare null with
  // the id and drop out.
  return (category === 'folder' ? item.parentId : category === 'document' ? item.folderId : null) === level.id
}

interface Shown {
  trigger: string
  query: string
  level: Level | undefined
}

/** The entries to show: one level while nothing is typed after `#`, everything that was found otherwise. */
export function visibleItems(items: MentionItem[], { trigger, query, level }: Shown, t: Translate): MentionItem[] {
  if (query || trigger === '@') return items.toSorted(byCategory)
  // With nothing to open, levels make no sense: a list of commands alone is shown flat, while isOn
  // would drop them.
  if (!items.some(canOpen)) return items.slice(0, MOST_BROWSED).toSorted(byCategory)
  const inside = items.filter((item) => isOn(item, level)).slice(0, MOST_BROWSED)
  const back: MentionItem[] = level ? [{ id: BACK, label: '..', sublabel: t('mention.goBack'), category: 'back' }] : []
  return [...back, ...inside].toSorted(byCategory)
}
