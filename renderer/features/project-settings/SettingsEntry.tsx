/*
 * Picks the component for one entry of the settings stack. The type of the entry decides first;
 * for a project panel the id then chooses from a table, while the other types pass the id or the
 * data on as the thing to show. A type that is not listed goes to the general RegisteredPanel,
 * which is how panels of other features can stand in the same stack.
 */
import type { ComponentType } from 'react'
import type { PanelStackEntry } from '../../core/panel-stack.ts'
import { RegisteredPanel } from '../../shell/panels/PanelHost.tsx'
import { ArchivedCardDetail } from './archive/ArchivedCardDetail.tsx'
import { ArchivedCardsPanel } from './archive/ArchivedCardsPanel.tsx'
import { ProjectAutomationsPanel } from './automations/ProjectAutomationsPanel.tsx'
import { ColumnPropertiesPanel } from './columns/ColumnPropertiesPanel.tsx'
import { ScopeColumnsManager } from './columns/ScopeColumnsManager.tsx'
import { CustomFieldsPanel } from './fields/CustomFieldsPanel.tsx'
import { ProjectKnowledgePanel } from './knowledge/ProjectKnowledgePanel.tsx'
import { ProjectLabelsPanel } from './labels/ProjectLabelsPanel.tsx'
import { ProjectAgentDetail } from './members/ProjectAgentDetail.tsx'
import { ProjectMemberDetail } from './members/ProjectMemberDetail.tsx'
import { ProjectMembersPanel } from './members/ProjectMembersPanel.tsx'
import { ProjectProgressStatusesPanel } from './statuses/ProjectProgressStatusesPanel.tsx'
import { ProjectWorkflowsPanel } from './workflows/ProjectWorkflowsPanel.tsx'

/**
 * The keys are the ids that root entries of type `projectPanel` carry. The panel named `column`
 * has no key, as its root gets the type `column-properties` instead.
 */
const PANELS: Record<string, ComponentType> = {
  share: ProjectMembersPanel,
  labels: ProjectLabelsPanel,
  automations: ProjectAutomationsPanel,
  customFields: CustomFieldsPanel,
  knowledge: ProjectKnowledgePanel,
  workflows: ProjectWorkflowsPanel,
  progress: ProjectProgressStatusesPanel,
  columns: ScopeColumnsManager,
  archivedCards: ArchivedCardsPanel,
}

interface Props {
  entry: PanelStackEntry
  onClose(): void
}

/** The content of one panel of the settings, or of what other features open above them. */
export function SettingsEntry({ entry, onClose }: Props) {
  const { type, id, data } = entry
  // Looked up for any type but used only by the first case. An id without a key gives undefined,
  // which the Record type does not show, hence the check before rendering.
  const Panel = PANELS[id]
  switch (type) {
    case 'projectPanel':
      return Panel && <Panel />
    case 'column-properties':
      return <ColumnPropertiesPanel columnId={id} />
    case 'progress-config':
      return <ProjectProgressStatusesPanel />
    case 'member-detail':
      return <ProjectMemberDetail userId={id} onRemoved={onClose} />
    case 'agent-detail':
      return <ProjectAgentDetail id={id} />
    case 'archived-card-detail':
      // The entry's data has no card type, so the cast goes unchecked: whoever pushes this type
      // must pass the whole card. Missing data is met in ArchivedCardDetail.
      return <ArchivedCardDetail card={data as never} />
    default:
      return <RegisteredPanel entry={entry} onClose={onClose} />
  }
}
