/*
 * Holds the title, accent colour and width for every kind of project settings panel. Titles are
 * text keys, so whoever opens a panel translates them first, as ColumnStatus does for the progress
 * panel. The Record type makes a new kind fail to compile until it has an entry here.
 */
import type { TextKey } from '../../core/texts.ts'
import type { ProjectSettingsKind } from '../projects/public.ts'

interface Look {
  title: TextKey
  /** Drawn along the top edge of its panel. */
  accent: string
  width: number
}

/**
 * For panels with less to show side by side, such as labels or a single column.
 */
const NARROW = 560
const WIDE = 620

/** A column's panel has the column's own name and colour. */
export const KINDS: Record<ProjectSettingsKind, Look> = {
  share: { title: 'projectModals.membersTitle', accent: 'rgba(96,165,250,0.42)', width: NARROW },
  labels: { title: 'projectModals.labelsTitle', accent: 'rgba(34,211,238,0.42)', width: NARROW },
  automations: { title: 'projectModals.automationsTitle', accent: 'rgba(251,191,36,0.42)', width: NARROW },
  customFields: { title: 'projectModals.customFieldsTitle', accent: 'rgba(167,139,250,0.42)', width: NARROW },
  knowledge: { title: 'toolbar.projectKnowledge', accent: 'rgba(59,130,246,0.42)', width: WIDE },
  workflows: { title: 'pipelines.sidebar', accent: 'rgba(139,92,246,0.46)', width: WIDE },
  progress: { title: 'progressStatuses.projectTitle', accent: 'rgba(56,189,248,0.44)', width: WIDE },
  columns: { title: 'overview.columns', accent: 'rgba(56,189,248,0.42)', width: WIDE },
  column: { title: 'column.settings', accent: 'rgba(56,189,248,0.42)', width: NARROW },
  archivedCards: { title: 'projectModals.archivedCardsTitle', accent: 'rgba(148,163,184,0.42)', width: NARROW },
}
