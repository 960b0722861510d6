import type { CardPriority } from '../../../api/cards.ts'
import { statusForColumn } from '../../../api/progress-status-rules.ts'
import type { ProgressStatus } from '../../../api/progress-statuses.ts'
import type { ScopeColumn } from '../../../api/project-columns.ts'
import type { Hue, HueOrColour } from '../../../ui/format/hues.ts'

/** The colour of each status, by its id: its own, or that of the progress it stands for, as everywhere else. */
export const statusColours = (columns: readonly ScopeColumn[], statuses: readonly ProgressStatus[]): StatusColours =>
  new Map(
    columns.map((column, at) => [
      column.id,
      (column.color ?? statusForColumn(statuses, column, columns.length, at, columns).color) as HueOrColour,
    ]),
  )
export type StatusColours = ReadonlyMap<string, HueOrColour>

export const PRIORITY_HUES: Record<CardPriority, Hue> = { high: 'amber', medium: 'blue', low: 'slate' }

export const colourOf = (hue: Hue) => `var(--quillon-${hue})`
