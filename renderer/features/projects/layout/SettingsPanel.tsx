import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { isFilled, Slot } from '../../../shell/Slot.tsx'
import { SlidePanel } from '../../../ui/SlidePanel.tsx'
import { useProjectPlace } from '../page-context.ts'
import type { ProjectSettingsKind } from '../slots.ts'
import { NotBuilt, useProjectSurroundings } from './NotBuilt.tsx'

const TITLES: Record<ProjectSettingsKind, TextKey> = {
  share: 'toolbar.membersAndSharing',
  labels: 'toolbar.labelsTags',
  automations: 'toolbar.automations',
  customFields: 'toolbar.customFields',
  knowledge: 'toolbar.projectKnowledge',
  workflows: 'projectSettings.workflows',
  progress: 'projectSettings.progress',
  columns: 'projectSettings.columns',
  column: 'projectSettings.column',
  archivedCards: 'toolbar.archivedCards',
}

/** The panel of the project's settings that the address names. */
export function SettingsPanel() {
  const t = useText()
  const { panel, closePanel } = useProjectPlace()
  const surroundings = useProjectSurroundings()
  const columnId = panel?.startsWith('column:') ? panel.slice('column:'.length) : null
  const kind = (columnId === null ? panel : 'column') as ProjectSettingsKind | null
  if (!kind || !(kind in TITLES)) return null
  if (isFilled('projectSettings'))
    return <Slot name="projectSettings" {...surroundings} panel={kind} columnId={columnId} onClose={closePanel} />
  const title = t(TITLES[kind])
  return (
    <SlidePanel open title={title} onClose={closePanel}>
      <NotBuilt name={title} />
    </SlidePanel>
  )
}
