import type { ComponentType } from 'react'
import type { PanelStackEntry } from '../../core/panel-stack.ts'
import { RegisteredPanel } from '../../shell/panels/PanelHost.tsx'
import { ArchivedCardDetail } from './archive/ArchivedCardDetail.tsx'
import { ArchivedCardsPanel } from './archive/ArchivedCardsPanel.tsx'
import { AutomationsPanel } from './automations/AutomationsPanel.tsx'
import { ColumnPanel } from './columns/ColumnPanel.tsx'
import { ColumnsPanel } from './columns/ColumnsPanel.tsx'
import { CustomFieldsPanel } from './fields/CustomFieldsPanel.tsx'
import { KnowledgePanel } from './knowledge/KnowledgePanel.tsx'
import { LabelsPanel } from './labels/LabelsPanel.tsx'
import { ProjectAgentDetail } from './members/ProjectAgentDetail.tsx'
import { ProjectMemberDetail } from './members/ProjectMemberDetail.tsx'
import { ProjectMembersPanel } from './members/ProjectMembersPanel.tsx'
import { ProjectProgressPanel } from './statuses/ProjectProgressPanel.tsx'
import { WorkflowsPanel } from './workflows/WorkflowsPanel.tsx'

const PANELS: Record<string, ComponentType> = {
  share: ProjectMembersPanel,
  labels: LabelsPanel,
  automations: AutomationsPanel,
  customFields: CustomFieldsPanel,
  knowledge: KnowledgePanel,
  workflows: WorkflowsPanel,
  progress: ProjectProgressPanel,
  columns: ColumnsPanel,
  archivedCards: ArchivedCardsPanel,
}

interface Props {
  entry: PanelStackEntry
  onClose(): void
}

/** The content of one panel of the settings, or of what other features open above them. */
export function SettingsEntry({ entry, onClose }: Props) {
  const { type, id, data } = entry
  const Panel = PANELS[id]
  switch (type) {
    case 'projectPanel':
      return Panel && <Panel />
    case 'column-properties':
      return <ColumnPanel columnId={id} />
    case 'progress-config':
      return <ProjectProgressPanel />
    case 'member-detail':
      return <ProjectMemberDetail userId={id} onRemoved={onClose} />
    case 'agent-detail':
      return <ProjectAgentDetail id={id} />
    case 'archived-card-detail':
      return <ArchivedCardDetail card={data as never} />
    default:
      return <RegisteredPanel entry={entry} onClose={onClose} />
  }
}
