import { createContext, use, type Context } from 'react'
import type { Card, CardPatch } from '../../api/cards.ts'
import type { ProgressStatus, ProjectProgressStatuses } from '../../api/progress-statuses.ts'
import type { ColumnInput, ScopeColumn } from '../../api/project-columns.ts'
import type { CustomField, ProjectLabel } from '../../api/project-settings.ts'
import type { Project, ProjectMember } from '../../api/projects.ts'
import type { Scope, ScopeTask, ScopeView, ViewType } from '../../api/scopes.ts'
import type { Attempt } from '../../ui/forms/made-once.ts'

/** A card with its place in the open scope. */
export type PlacedCard = Card & { columnId: string; order: number }

/** The records of the open project, as the cloud and this window's own changes have them. */
export interface ProjectData {
  orgSlug: string
  wsSlug: string
  projectId: string
  project: Project
  isOwner: boolean
  /** Top-level cards of the whole project. */
  cards: readonly Card[]
  /** More cards are still on their way: what is here can be shown, and not counted. */
  isPartial: boolean
  members: readonly ProjectMember[]
  labels: readonly ProjectLabel[]
  customFields: readonly CustomField[]
  progressStatuses: readonly ProgressStatus[]
  progressStatusesInherited: boolean
  workspaceProgressStatuses: readonly ProgressStatus[]
  /** Some of them could not be read: the others can be shown, and not saved as the whole list. */
  areProgressStatusesPartial: boolean
  scopes: readonly Scope[]
  /** The views of every scope. */
  allViews: readonly ScopeView[]
}

/** The records of the open scope. Those of another scope never stand here: until its own arrive, it is loading. */
export interface ScopeData {
  isLoading: boolean
  /** Why the scope's columns could not be loaded. */
  error: string | null
  /** In their order. */
  columns: readonly ScopeColumn[]
  scopeTasks: readonly ScopeTask[]
  /** In their order. */
  placedCards: readonly PlacedCard[]
  /** What search, columns and labels leave of them. */
  shownCards: readonly PlacedCard[]
  counts: { overdue: number; dueSoon: number; highPriority: number }
  hasActiveFilters: boolean
  labelFilter: readonly string[] | null
  toggleLabel(labelId: string): void
  clearFilters(): void
}

export const PROJECT_MODULES = [
  'overview',
  'tasks',
  'documents',
  'roadmap',
  'messages',
  'deadlines',
  'activity',
  'orchestration',
] as const
export type ProjectModule = (typeof PROJECT_MODULES)[number]

export const PROJECT_PANEL_KINDS = [
  'createScope',
  'createView',
  'share',
  'labels',
  'automations',
  'customFields',
  'knowledge',
  'workflows',
  'progress',
  'columns',
  'archivedCards',
  'duplicate',
  'delete',
  'deleteDocs',
] as const
export type ProjectPanelKind = (typeof PROJECT_PANEL_KINDS)[number]

/** Where the person is in the project. All of it is read from the address; every function goes to another one. */
export interface ProjectPlace {
  module: ProjectModule
  scope: Scope | null
  view: ScopeView | null
  viewType: ViewType | null
  /** AI plans the project, in place of all else. */
  isPlanning: boolean
  /** The views of the open scope. */
  views: readonly ScopeView[]
  cardId: string | null
  panel: ProjectPanelKind | 'github' | `column:${string}` | null
  showModule(module: ProjectModule): void
  showScope(scopeId: string): void
  showView(scopeId: string, viewId: string): void
  /** `panel` names the screen on which it begins. */
  openCard(cardId: string, panel?: string): void
  closeCard(): void
  showDocument(documentId: string): void
  openPanel(panel: ProjectPanelKind | 'github' | `column:${string}`, scopeId?: string): void
  closePanel(): void
  /** For which scope a panel was opened; without one, for the open scope. */
  panelScopeId: string | null
}

/** Hears how many of many are through. */
type Counted = (count: number) => void

export interface NewCard {
  title: string
  description?: string
  columnId?: string
}

/**
 * What can be done with cards. A failure shows as the page's error line by itself; where a promise says so, it rejects
 * too. A function that the person has no right to is absent, and so is its control.
 */
export interface CardOperations {
  /** Rejects, so that the form keeps what was typed, and says it there alone. The same attempt makes one card. */
  addCard?(input: NewCard, attempt: Attempt): Promise<void>
  duplicateCard?(card: Card): Promise<void>
  /** Rejects. A conflict of descriptions is the caller's alone to show. Subtasks stand in no list: they come along. */
  updateCard?(cardId: string, changes: CardPatch, subtask?: Card): Promise<void>
  archiveCard?(cardId: string): Promise<void>
  deleteCard?(cardId: string): Promise<void>
  /** At the end of the column, or at a place in it. Shows at once and goes back when refused. */
  moveCard?(cardId: string, columnId: string, order?: number): Promise<void>
  /** These answer the ids of the cards that failed. */
  moveCards?(cardIds: readonly string[], columnId: string, onDone?: Counted): Promise<string[]>
  archiveCards?(cardIds: readonly string[], onDone?: Counted): Promise<string[]>
  deleteCards?(cardIds: readonly string[], onDone?: Counted): Promise<string[]>
  /** These put what was saved elsewhere on the page. */
  cardSaved(card: Card): void
  cardDeleted(cardId: string): void
}

export interface ColumnOperations {
  /** Rejects. */
  addColumn?(input: ColumnInput, attempt?: Attempt): Promise<void>
  /** False after a failure, which the page has told; so too when something is renamed. */
  updateColumn?(columnId: string, changes: Partial<ScopeColumn>): Promise<boolean>
  /** With its cards, unless they move to another column. */
  deleteColumn?(columnId: string, moveCardsTo?: string): Promise<boolean>
  /** All columns of the scope in their new order. */
  reorderColumns?(columnIds: readonly string[]): Promise<boolean>
}

export interface ScopeOperations {
  /** These reject. */
  createScope?(scope: Partial<Scope>): Promise<Scope>
  createView?(view: Partial<ScopeView>, scopeId?: string): Promise<ScopeView>
  renameScope?(scopeId: string, name: string): Promise<boolean>
  deleteScope?(scopeId: string): Promise<boolean>
  renameView?(view: ScopeView, name: string): Promise<boolean>
  /** Rejects, and leaves it to its caller to say so. */
  updateView?(view: ScopeView, changes: Partial<ScopeView>): Promise<void>
  deleteView?(view: ScopeView): Promise<boolean>
}

/** A failure says so by itself; where a name was typed it rejects too, so that it stays in its field. */
export interface LabelOperations {
  createLabel?(name: string, color: string, attempt: Attempt): Promise<void>
  recolorLabel?(labelId: string, color: string): Promise<void>
  /** Every card loses it. */
  deleteLabel?(labelId: string): Promise<void>
}

export interface ProjectOperations {
  /** Puts a change that was saved elsewhere on the page. */
  projectUpdated(project: Project): void
  /** The same for the progress statuses, and for the project's own fields. */
  progressSaved(progress: ProjectProgressStatuses): void
  reloadProgress(): Promise<void>
  customFieldsChanged(update: (fields: readonly CustomField[]) => readonly CustomField[]): void
  /** Shows one line above the content until it is closed; null closes it. */
  showError(message: string | null): void
  /** Reads the open scope and all cards again. */
  refresh(): void
  /**
   * Deletes the project and goes to the workspace. Says itself when that fails. While documents keep it, the first call
   * opens the panel `deleteDocs`, and the next one says what becomes of them.
   */
  deleteProject?(documents?: 'archive' | 'delete'): Promise<void>
  /** What keeps the project from being deleted, for the panel `deleteDocs`. */
  deletionBlockedBy: { documentCount: number; folderCount: number } | null
  /** Plans the project with AI. */
  planWithAi?(): void
  recordMeeting?(): void
}

/** The project that is open. What stands in a slot of its page reads the rest with the hooks of `public.ts`. */
export interface ProjectSurroundings {
  orgSlug: string
  wsSlug: string
  projectId: string
  projectName: string
}

const slice = <Value>() => createContext<Value | null>(null)

/** The project page hands these to everything below it, each by itself, so that a moved card redraws no toolbar. */
export const ProjectSlices = {
  data: slice<ProjectData>(),
  scope: slice<ScopeData>(),
  place: slice<ProjectPlace>(),
  cards: slice<CardOperations>(),
  columns: slice<ColumnOperations>(),
  scopes: slice<ScopeOperations>(),
  labels: slice<LabelOperations>(),
  project: slice<ProjectOperations>(),
}

function useSlice<Value>(context: Context<Value | null>): Value {
  const value = use(context)
  if (!value) throw new Error('Only parts of the project page know the open project.')
  return value
}

export const useProjectData = () => useSlice(ProjectSlices.data)
export const useScopeData = () => useSlice(ProjectSlices.scope)
export const useProjectPlace = () => useSlice(ProjectSlices.place)
export const useCardOperations = () => useSlice(ProjectSlices.cards)
export const useColumnOperations = () => useSlice(ProjectSlices.columns)
export const useScopeOperations = () => useSlice(ProjectSlices.scopes)
export const useLabelOperations = () => useSlice(ProjectSlices.labels)
export const useProjectOperations = () => useSlice(ProjectSlices.project)

export function useProjectSurroundings(): ProjectSurroundings {
  const { orgSlug, wsSlug, projectId, project } = useProjectData()
  return { orgSlug, wsSlug, projectId, projectName: project.name }
}
