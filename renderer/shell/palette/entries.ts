import type { LucideIcon } from 'lucide-react'
import type { TextKey } from '../../core/texts.ts'

/** What choosing a row does. */
export type PaletteAction = { to: string } | { type: string } | { run(): unknown }

export type PaletteSection = 'recent' | 'quickActions' | 'favorites' | 'projects' | 'navigation' | 'actions'

/** Decides between rows that match as well. */
const PRIORITIES: Record<PaletteSection, number> = {
  recent: 0,
  quickActions: 0,
  favorites: 1,
  projects: 2,
  navigation: 3,
  actions: 4,
}
export const sectionPriority = ({ section }: PaletteEntry) => PRIORITIES[section]

export const SECTION_TITLES: Record<PaletteSection, TextKey> = {
  recent: 'cmdPalette.recent',
  quickActions: 'cmdPalette.quickActions',
  favorites: 'cmdPalette.favorites',
  projects: 'cmdPalette.projects',
  navigation: 'cmdPalette.navigation',
  actions: 'cmdPalette.actions',
}

/** A row of the palette. */
export interface PaletteEntry {
  id: string
  label: string
  section: PaletteSection
  icon: LucideIcon
  action: PaletteAction
  /** More words by which it is found, in both languages and in small letters. */
  keywords: string
  /** Where it stands, on a line of its own. */
  breadcrumb?: string
  /** Whose figures show beside the list. */
  projectId?: string
  /** Nobody means it who only typed letters that are scattered over its words. */
  isGrave?: boolean
  /** Of a saved view. */
  viewType?: string
}
