/*
 * Draws the read-only parts of a memory's review: its properties, its relations to other memories,
 * and the evidence behind it. The three blocks stand on their own and take everything from the
 * memory they are given. The relations can carry buttons for settling a contradiction, but the
 * decision goes to the host through callbacks. Nothing is loaded or saved here.
 */
import type { AgentMemory, MemoryRelation } from '../../../api/memory.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { formatTimeAgo } from '../../../ui/format/date-format.ts'
import { Property, PropertyList } from '../../../ui/layout/PropertyList.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { StatusOfMemory } from './MemoryRow.tsx'
import { percent } from './vocabulary.ts'

interface Props {
  memory: AgentMemory
}

/** What sort of memory it is, and why there is one. */
export function MemoryFacts({ memory }: Props) {
  // The reason falls back to the text for manual memories when it is missing or empty. The trigger
  // is shown as it was stored, with underscores turned into blanks, so `user_request` would read
  // `user request`; without one there is a dash. A missing usage count shows as 0.
  const t = useText()
  const now = useNow('minute')
  return (
    <PropertyList>
      <Property label={t('team.detail.memoryHorizonLabel')}>
        {t(`team.detail.memoryHorizon.${memory.horizon}`)}
      </Property>
      <Property label={t('team.detail.memoryStatusLabel')}>{t(`team.detail.memoryStatus.${memory.status}`)}</Property>
      <Property label={t('team.detail.memoryType')}>{t(`team.detail.memoryKind.${memory.kind}`)}</Property>
      <Property label={t('team.detail.memoryConfidence')}>{percent(memory.confidence)}</Property>
      <Property label={t('memory.review.reason')}>
        {memory.distillationReason || t('memory.review.manualReason')}
      </Property>
      <Property label={t('memory.review.trigger')}>{memory.distillationTrigger?.replaceAll('_', ' ') || '-'}</Property>
      <Property label={t('team.detail.memoryUsage')}>{String(memory.usageCount ?? 0)}</Property>
      <Property label={t('team.detail.memoryUpdated')}>{formatTimeAgo(memory.updatedAt, now)}</Property>
    </PropertyList>
  )
}

/**
 * Picks the text key that introduces a related memory. A contradiction reads the same from both
 * sides, so the direction is looked at for the other types alone: `outgoing` means that this
 * memory supersedes the other one, and anything else that it was superseded by it.
 */
const labelOf = ({ type, direction }: MemoryRelation) => {
  if (type === 'conflicts') return 'memory.review.conflictWith'
  return direction === 'outgoing' ? 'memory.review.supersedes' : 'memory.review.supersededBy'
}

interface RelationsProps extends Props {
  isBusy: boolean
  /** Given to those who may settle a contradiction. */
  onKeepThis?(otherId: string): void
  /**
   * The buttons need both callbacks; with just one of them, neither button is drawn. Each gets the
   * id of the other memory, never that of the one on show.
   */
  onKeepOther?(otherId: string): void
}

/** The memories that this one contradicts, replaces or was replaced by. */
export function MemoryRelations({ memory, isBusy, onKeepThis, onKeepOther }: RelationsProps) {
  const t = useText()
  // The list may be missing from the memory. That is treated like an empty one, and the whole
  // section with its heading is left out.
  const relations = memory.relations ?? []
  if (!relations.length) return null
  // The same memory may stand in more than one relation, so the row's key joins the type and the
  // id. The buttons appear for contradictions whose other side is not yet `deprecated`; once it
  // is, there is nothing left to choose between. `isBusy` disables them while the host is at work.
  return (
    <section>
      <SectionHeading title={t('memory.review.conflictsTitle')} level={3} />
      <ul className="grid gap-2">
        {relations.map((relation) => (
          <li
            key={`${relation.type} ${relation.memoryId}`}
            className="grid gap-2 rounded-lg border border-line bg-elevated p-3"
          >
            <p className="text-xs leading-4 text-muted">{t(labelOf(relation))}</p>
            <p className="flex items-center gap-2">
              <span className="min-w-0 flex-1 truncate font-medium">{relation.title}</span>
              <StatusOfMemory status={relation.status} />
            </p>
            {relation.type === 'conflicts' && relation.status !== 'deprecated' && onKeepThis && onKeepOther && (
              <div className="flex flex-wrap gap-2">
                <Button variant="secondary" size="sm" disabled={isBusy} onClick={() => onKeepThis(relation.memoryId)}>
                  {t('memory.review.keepThis')}
                </Button>
                <Button variant="secondary" size="sm" disabled={isBusy} onClick={() => onKeepOther(relation.memoryId)}>
                  {t('memory.review.keepOther')}
                </Button>
              </div>
            )}
          </li>
        ))}
      </ul>
    </section>
  )
}

/** What the memory rests on, as far as this person may see it. */
export function MemoryEvidence({ memory }: Props) {
  const t = useText()
  const now = useNow('minute')
  // `evidences` may be missing and is then taken as empty. `evidenceCount` is a number of its own,
  // so the heading can name a count while the list below says that there is no evidence to show.
  const { evidenceCount, maskedEvidenceCount: masked, evidences = [] } = memory
  // With 5 pieces of evidence and 2 masked, the heading shows `5 / ` followed by the text for 2
  // masked ones. With none masked it is the bare number 5.
  const count = masked > 0 ? `${evidenceCount} / ${t('memory.review.masked', { count: masked })}` : evidenceCount
  return (
    <section>
      <SectionHeading title={t('memory.review.evidence')} count={count} level={3} />
      {evidences.length === 0 ? (
        <p className="text-xs text-muted">{t('memory.review.noEvidence')}</p>
      ) : (
        <ul className="grid gap-2">
          {evidences.map(({ id, type, createdAt, quote, sourceLabel }) => (
            <li key={id} className="grid gap-1 rounded-lg border border-line bg-elevated p-3">
              <p className="flex justify-between gap-3 text-xs leading-4 text-muted">
                <span>{type?.replaceAll('_', ' ')}</span>
                <span>{formatTimeAgo(createdAt, now)}</span>
              </p>
              {quote && <blockquote className="leading-5 wrap-anywhere select-text">{quote}</blockquote>}
              {sourceLabel && <p className="truncate text-xs text-muted">{sourceLabel}</p>}
            </li>
          ))}
        </ul>
      )}
    </section>
  )
}
