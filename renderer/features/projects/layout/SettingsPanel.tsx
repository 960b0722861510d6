import { useState } from 'react'
import { Slot } from '../../../shell/Slot.tsx'
import { useProjectPlace, useProjectSurroundings, type ProjectPlace } from '../page-context.ts'
import type { ProjectSettingsKind } from '../slots.ts'

const KINDS: readonly string[] = [
  'share',
  'labels',
  'automations',
  'customFields',
  'knowledge',
  'workflows',
  'progress',
  'columns',
  'archivedCards',
] satisfies ProjectSettingsKind[]
const COLUMN = 'column:'

function kindOf(panel: ProjectPlace['panel']): ProjectSettingsKind | null {
  if (panel?.startsWith(COLUMN)) return 'column'
  return KINDS.includes(panel ?? '') ? (panel as ProjectSettingsKind) : null
}

/** The panel of the project's settings that the address names. They load with the first one that is opened. */
export function SettingsPanel() {
  const { panel, closePanel } = useProjectPlace()
  const surroundings = useProjectSurroundings()
  const kind = kindOf(panel)
  const [isWanted, setWanted] = useState(false)
  if (kind && !isWanted) setWanted(true)
  if (!isWanted) return null
  const columnId = kind === 'column' && panel ? panel.slice(COLUMN.length) : null
  return <Slot name="projectSettings" {...surroundings} panel={kind} columnId={columnId} onClose={closePanel} />
}
