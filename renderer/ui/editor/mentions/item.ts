/*
 * Defines the entry that the candidates produce and the menu, its levels and its rows read. One
 * table gives each category its heading, colour and icon, and the order of its keys is also the
 * order in which the menu sorts.
 */
import type { LucideIcon } from 'lucide-react'
import { ChevronLeft, CircleCheck, FileText, Folder, FolderKanban, Layers, Terminal, User } from 'lucide-react'
import type { TextKey } from '../../../core/texts.ts'
import type { Hue } from '../../format/hues.ts'

/** A card is a `task` in references. */
export type MentionCategory = 'member' | 'task' | 'project' | 'scope' | 'document' | 'folder' | 'command' | 'back'

/** What the menu offers. */
export interface MentionItem {
  /**
   * The entry that leads back carries the fixed BACK, by which the menu tells it from a real
   * choice.
   */
  id: string
  label: string
  /**
   * The email of a person, the project of a board or card, the location of a folder or document.
   */
  sublabel?: string | undefined
  category: MentionCategory
  isAgent?: boolean | undefined
  projectId?: string | null | undefined
  scopeId?: string | null | undefined
  /** Of a folder. */
  parentId?: string | null | undefined
  /** Of a document. */
  folderId?: string | null | undefined
  /** What a command is about. */
  command?: 'member' | 'project' | 'scope' | 'task' | 'document' | undefined
}

interface Look {
  heading: TextKey
  hue: Hue
  icon: LucideIcon
}

/** In the order of the menu. */
export const CATEGORIES: Record<MentionCategory, Look> = {
  back: { heading: 'mention.back', hue: 'slate', icon: ChevronLeft },
  command: { heading: 'appChat.suggestionKind.command', hue: 'violet', icon: Terminal },
  member: { heading: 'mention.members', hue: 'blue', icon: User },
  project: { heading: 'mention.projects', hue: 'emerald', icon: FolderKanban },
  scope: { heading: 'mention.scopes', hue: 'indigo', icon: Layers },
  task: { heading: 'mention.tasks', hue: 'amber', icon: CircleCheck },
  folder: { heading: 'mention.folders', hue: 'sky', icon: Folder },
  document: { heading: 'mention.documents', hue: 'cyan', icon: FileText },
}

const ORDER = Object.keys(CATEGORIES)
/**
 * A project (3) before a card (5) gives -2. Equal categories give 0, and a stable sort then keeps
 * their earlier order.
 */
export const byCategory = (a: MentionItem, b: MentionItem) => ORDER.indexOf(a.category) - ORDER.indexOf(b.category)
