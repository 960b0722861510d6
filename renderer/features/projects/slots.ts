import type { Card } from '../../api/cards.ts'
import type { ScopeView } from '../../api/scopes.ts'
import type { ProjectPanelKind, ProjectSurroundings } from './page-context.ts'

interface ViewSurroundings extends ProjectSurroundings {
  scopeId: string
  view: ScopeView
}

/** The settings of a project, each in a panel over its page. */
export type ProjectSettingsKind =
  | Exclude<ProjectPanelKind, 'createScope' | 'createView' | 'duplicate' | 'delete' | 'deleteDocs'>
  | 'column'

declare module '../../core/features.ts' {
  interface Slots {
    /** The documents of a project. The address names the one that is open. */
    projectDocuments: ProjectSurroundings
    projectRoadmap: ProjectSurroundings
    projectMessages: ProjectSurroundings
    projectOrchestration: ProjectSurroundings
    projectMindmap: ViewSurroundings
    projectPipeline: ViewSurroundings
    /** Figures that people arrange themselves. Until something stands here, the page shows its own. */
    projectCockpit: ViewSurroundings
    /** How a project without any status begins. */
    projectStart: ProjectSurroundings
    /** Plans the project with AI, in place of everything below the bars. */
    projectPlanner: ProjectSurroundings & { onEnd(hasPlan: boolean): void }
    /** Records a meeting, and makes a document of it. */
    projectMeeting: ProjectSurroundings & { onClose(): void }
    /** It stays on the page, so that its panels can leave it. */
    projectSettings: ProjectSurroundings & {
      panel: ProjectSettingsKind | null
      /** For `column` alone. */
      columnId: string | null
      onClose(): void
    }
    /** A card in full, over the view that shows it. It stays on the page, so that its panels can leave it. */
    projectCard: ProjectSurroundings & {
      card: Card | null
      /** Only where the card has a place on the open board. */
      scopeId: string | null
      onClose(): void
    }
  }
}
