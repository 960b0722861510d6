import type { Card } from '../../api/cards.ts'
import type { ScopeView } from '../../api/scopes.ts'
import type { ProjectPanelKind } from './page-context.ts'

/** What a part of the project page that another feature brings needs to know; the rest it reads by the ids. */
export interface ProjectSurroundings {
  orgSlug: string
  wsSlug: string
  projectId: string
  projectName: string
}

interface ScopeSurroundings extends ProjectSurroundings {
  scopeId: string
  view: ScopeView
}

/** The settings of a project that open in a panel over it. */
export type ProjectSettingsPanel =
  | Exclude<ProjectPanelKind, 'createScope' | 'createView' | 'duplicate' | 'delete' | 'deleteDocs' | 'share'>
  | 'columnProperties'

declare module '../../core/features.ts' {
  interface Slots {
    /** The documents of a project, with the one of the address open. */
    projectDocuments: ProjectSurroundings & {
      documentId: string | null
      onDocumentChange(documentId: string | null): void
    }
    projectRoadmap: ProjectSurroundings & { cards: readonly Card[]; onCardsChanged(): void }
    projectMessages: ProjectSurroundings & { onOpenDocument(documentId: string): void }
    projectOrchestration: ProjectSurroundings
    /** The views of a board that have their own features. */
    projectMindmap: ScopeSurroundings
    projectPipeline: ScopeSurroundings & { onViewUpdated(view: ScopeView): void }
    /** Figures that people arrange themselves; until it is there the page shows its own. */
    projectCockpit: ScopeSurroundings
    /** How a project without columns begins. */
    projectStart: ProjectSurroundings & { onColumnsCreated(): void; onPlanWithAi(): void; onDelete?(): void }
    /** Plans the project with AI, in place of the board. */
    projectPlanner: ProjectSurroundings & { onEnd(hasPlan: boolean): void }
    /** Records a meeting and makes a document of it. */
    projectMeeting: ProjectSurroundings & { onClose(): void; onDocument(documentId: string): void }
    /** A panel of the project's settings. */
    projectSettings: ProjectSurroundings & {
      panel: ProjectSettingsPanel
      /** For the properties of one column. */
      columnId: string | null
      onClose(): void
    }
    /** A card in full, over whatever shows it. */
    projectCard: ProjectSurroundings & {
      card: Card
      /** Only where the card has a place in the open scope. */
      scopeId: string | null
      onClose(): void
    }
  }
}
