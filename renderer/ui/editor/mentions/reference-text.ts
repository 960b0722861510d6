import type { MentionItem } from './item.ts'

const KINDS: Partial<Record<MentionItem['category'], string>> = {
  member: 'mention',
  task: 'task',
  project: 'project',
  scope: 'scope',
  folder: 'folder',
}

/** Where the link of a reference leads; `readReference` reads it. */
export const buildReferenceHref = ({ category, id }: Pick<MentionItem, 'category' | 'id'>) =>
  `#${KINDS[category] ?? 'doc'}:${id}`

/** The words of the link. */
export const getMentionInsertLabel = ({ category, label }: Pick<MentionItem, 'category' | 'label'>) =>
  category === 'member' ? `@${label}` : label

/** A reference in a text without formats. */
export const toPlainReferenceText = (item: MentionItem) =>
  item.category === 'member' ? `@${(item.label ?? '').replace(/\s+/g, '-')}` : buildReferenceHref(item)
