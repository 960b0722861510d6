/*
 * Draws one archived card as a row of the list, with a short line of chips for its main
 * properties. It keeps no state: the panel supplies the card, the present time and the callbacks,
 * and names for ids come from the project and scope data. A click nearly anywhere on the row opens
 * the card, while the restore button lies above that area and acts by itself.
 */
import { Archive, ArchiveRestore, CalendarDays, User } from 'lucide-react'
import type { ReactNode } from 'react'
import type { Card } from '../../../api/cards.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { getPriorityLabel, PRIORITY_BADGE_CLASSES } from '../../../ui/cards/priority.ts'
import { formatShortDate, formatTimeAgo } from '../../../ui/format/date-format.ts'
import type { HueOrColour } from '../../../ui/format/hues.ts'
import { Tag } from '../../../ui/layout/Tag.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { useProjectData, useScopeData } from '../../projects/public.ts'
import { assigneeNames } from '../assignee-names.ts'

/**
 * The width limit works together with the truncated inner span: long text is cut with an ellipsis
 * while the icon keeps its size.
 */
const CHIP =
  'inline-flex h-6 max-w-42.5 items-center gap-1 rounded-sm border px-1.5 text-2xs [&_svg]:size-3 [&_svg]:shrink-0'

const ArchivedCardChip = ({
  icon,
  className = 'border-line text-muted',
  children,
}: {
  icon?: ReactNode
  /**
   * Replaces the default colours instead of adding to them, so a caller that passes it has to
   * bring both border and text colour.
   */
  className?: string
  children: ReactNode
}) => (
  <span className={`${CHIP} ${className}`}>
    {icon}
    <span className="truncate">{children}</span>
  </span>
)

interface Props {
  card: Card
  /** The present. */
  now: number
  isRestoring: boolean
  onOpen(): void
  /**
   * Undefined leaves the button out altogether, unlike isRestoring, which keeps it in place but
   * disabled.
   */
  onRestore: (() => void) | undefined
}

/**
 * A card with five known labels shows two tags and a chip reading +3.
 */
const SHOWN_LABELS = 2

export function ArchivedCardRow({ card, now, isRestoring, onOpen, onRestore }: Props) {
  const t = useText()
  const { members, labels } = useProjectData()
  const { columns } = useScopeData()
  const { number, title, description, parentTaskId, dueDate, priority } = card
  // May stay undefined; the chip then says that there is no status, unless the card is a subtask,
  // which is tested first.
  const column = columns.find(({ id }) => id === card.columnId)?.name
  // Just the first name is taken; an empty list gives undefined and no chip.
  const [assignee] = assigneeNames(card, members)
  // Unknown labels go before anything is counted, so the +n chip speaks only of labels that could
  // be shown.
  const own = card.labelIds.flatMap((id) => labels.find((label) => label.id === id) ?? [])
  const name = title || t('common.untitled')
  // The title button stretches its `after` layer over the whole `li`, which is why the row is
  // `relative`. The restore button needs its own `relative` to come later in the stacking order;
  // without it that layer would take its clicks.
  return (
    <li className="relative flex items-start gap-3 px-3 py-3 transition hover:bg-hover">
      <Archive size={16} aria-hidden className="mt-0.5 shrink-0 text-faint" />
      <div className="min-w-0 flex-1">
        <p className="flex min-w-0 items-baseline gap-1.5">
          {number !== null && <span className="shrink-0 text-xs text-faint tabular-nums">#{number}</span>}
          <button
            type="button"
            aria-label={t('archivedCards.openDetails', { title: name })}
            className="truncate text-left font-medium after:absolute after:inset-0"
            onClick={onOpen}
          >
            {name}
          </button>
        </p>
        {description && <p className="line-clamp-2 text-xs leading-4 text-muted">{description}</p>}
        <p className="mt-1.5 flex flex-wrap items-center gap-1">
          <ArchivedCardChip>
            {parentTaskId ? t('archivedCards.subtask') : (column ?? t('archivedCards.noStatus'))}
          </ArchivedCardChip>
          {dueDate && (
            <ArchivedCardChip icon={<CalendarDays aria-hidden />}>{formatShortDate(dueDate)}</ArchivedCardChip>
          )}
          {priority && (
            <ArchivedCardChip className={PRIORITY_BADGE_CLASSES[priority]}>
              {getPriorityLabel(t, priority)}
            </ArchivedCardChip>
          )}
          {assignee && <ArchivedCardChip icon={<User aria-hidden />}>{assignee}</ArchivedCardChip>}
          {own.slice(0, SHOWN_LABELS).map(({ id, name: label, color }) => (
            <Tag key={id} hue={color as HueOrColour}>
              {label}
            </Tag>
          ))}
          {own.length > SHOWN_LABELS && <ArchivedCardChip>+{own.length - SHOWN_LABELS}</ArchivedCardChip>}
          <span className="text-2xs text-faint">
            {t('archivedCards.updated', { date: formatTimeAgo(card.updatedAt, now) })}
          </span>
        </p>
      </div>
      {onRestore && (
        <Button
          variant="secondary"
          size="sm"
          about={name}
          className="relative"
          disabled={isRestoring}
          onClick={onRestore}
        >
          {isRestoring ? <Spinner size={12} /> : <ArchiveRestore size={12} aria-hidden />}
          {t('archivedCards.restore')}
        </Button>
      )}
    </li>
  )
}
