/*
 * Draws one memory as a list item that is a single large button, along with the marks for its
 * status and horizon. Labels come from translation keys built with the memory's own values,
 * colours from the tables of the vocabulary. It keeps no state: the caller supplies the time and
 * decides what a click opens.
 */
import { Quote } from 'lucide-react'
import type { AgentMemory } from '../../../api/memory.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { formatTimeAgo } from '../../../ui/format/date-format.ts'
import { hueStyle } from '../../../ui/format/hues.ts'
import { Tag } from '../../../ui/layout/Tag.tsx'
import { HORIZON_HUES, percent, sourceOfMemory, STATUS_LOOKS } from './vocabulary.ts'

/**
 * Needs the status alone, so it can stand where no whole memory is at hand. A new status needs a
 * look in the table and a text under this key.
 */
export function StatusOfMemory({ status }: Pick<AgentMemory, 'status'>) {
  const t = useText()
  return <Badge variant={STATUS_LOOKS[status]}>{t(`team.detail.memoryStatus.${status}`)}</Badge>
}

export function HorizonOfMemory({ horizon }: Pick<AgentMemory, 'horizon'>) {
  const t = useText()
  return <Tag hue={HORIZON_HUES[horizon]}>{t(`team.detail.memoryHorizon.${horizon}`)}</Tag>
}

interface Props {
  memory: AgentMemory
  /**
   * Handed in and not read here, so that rows drawn together agree on their ages.
   */
  now: number
  onOpen(): void
}

/**
 * The stripe on the left and the horizon tag take the same hue. Three pieces of evidence with two
 * masked ones read "3 +2"; with none masked, just "3". The layout is made of spans because a
 * button may hold no block elements.
 */
export function MemoryRow({ memory, now, onOpen }: Props) {
  const t = useText()
  const { title, status, horizon, kind, confidence, distilled, evidenceCount, maskedEvidenceCount } = memory
  return (
    <li>
      <button
        type="button"
        onClick={onOpen}
        style={hueStyle(HORIZON_HUES[horizon])}
        className="relative grid w-full gap-1.5 overflow-hidden rounded-lg border border-line bg-elevated py-2.5 pr-3 pl-4 text-left transition before:absolute before:inset-y-0 before:left-0 before:w-0.75 before:bg-(--hue) hover:border-line-strong hover:bg-hover"
      >
        <span className="flex min-w-0 items-center gap-2">
          <span className="min-w-0 flex-1 truncate font-medium">{title}</span>
          <StatusOfMemory status={status} />
        </span>
        <span className="flex flex-wrap items-center gap-x-2.5 gap-y-1 text-xs text-muted">
          <HorizonOfMemory horizon={horizon} />
          {distilled && <Badge variant="ai">{t('memory.review.learned')}</Badge>}
          <span>{t(`team.detail.memoryKind.${kind}`)}</span>
          <span className="tabular-nums">{percent(confidence)}</span>
          <span className="inline-flex items-center gap-1 tabular-nums">
            <Quote size={12} role="img" aria-label={t('team.detail.memoryEvidence')} />
            {evidenceCount}
            {maskedEvidenceCount > 0 && ` +${maskedEvidenceCount}`}
          </span>
          <span>{sourceOfMemory(memory.source)}</span>
          <span>{formatTimeAgo(memory.updatedAt, now)}</span>
        </span>
      </button>
    </li>
  )
}
