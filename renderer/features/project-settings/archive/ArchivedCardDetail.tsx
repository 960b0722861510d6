/*
 * Shows an archived card from the object it is handed, without asking the server for it again. The
 * card holds only ids for its column, labels and custom fields, so these are looked up in the
 * project and scope data. An id that is not found there is treated differently in each case: the
 * column becomes a fallback text, a label is dropped, and a custom field shows its id as the name.
 * Labels, checklist and custom fields take no room when there are none, while an empty description
 * gets a placeholder.
 */
import { CircleCheck, Circle } from 'lucide-react'
import type { ReactNode } from 'react'
import type { Card } from '../../../api/cards.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { getPriorityLabel } from '../../../ui/cards/priority.ts'
import { formatShortDate, formatTimeAgo } from '../../../ui/format/date-format.ts'
import type { HueOrColour } from '../../../ui/format/hues.ts'
import { PaneFailed } from '../../../ui/layout/PaneState.tsx'
import { Property, PropertyList } from '../../../ui/layout/PropertyList.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Tag } from '../../../ui/layout/Tag.tsx'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { useProjectData, useScopeData } from '../../projects/public.ts'
import { assigneeNames } from '../assignee-names.ts'
import { customFieldValueText, hasCustomFieldValue } from './values.ts'

const Section = ({ title, count, children }: { title: string; count?: string; children: ReactNode }) => (
  <section className="grid gap-1.5">
    <SectionHeading level={3} title={title} count={count} />
    {children}
  </section>
)

/** An archived card as it was listed, to be read only. */
export function ArchivedCardDetail({ card }: { card: Card | undefined }) {
  const t = useText()
  // Passed to the relative time of the last update, so that it moves on while the panel stays
  // open.
  const now = useNow('minute')
  const { members, labels, customFields } = useProjectData()
  const { columns } = useScopeData()
  // This return has to stay below the hooks, which React needs in the same order on every render.
  // The card is undefined when the entry was pushed without data.
  if (!card) return <PaneFailed />
  const { description, parentTaskId, startDate, dueDate, priority, checklist } = card
  // Only the columns of the current scope are searched, so a card from a column outside it reads
  // as having no status.
  const column = columns.find(({ id }) => id === card.columnId)?.name ?? t('archivedCards.noStatus')
  // An unknown label turns into an empty array, which flatMap removes: ids a, x, b with x unknown
  // leave a and b, in the card's own order.
  const own = card.labelIds.flatMap((id) => labels.find((label) => label.id === id) ?? [])
  // Null, blank text and empty lists are dropped here, so that the section can vanish when nothing
  // remains. The number 0 and false count as values and stay.
  const values = Object.entries(card.customFields).filter(([, value]) => hasCustomFieldValue(value))
  // A missing date leaves no gap: with both dates the property reads as start, arrow, due; with
  // one it is that date alone, without an arrow.
  const dates = [startDate, dueDate].flatMap((date) => (date ? formatShortDate(date) : []))
  // The number is compared with null, so a card numbered 0 would still show its badge. A subtask
  // is marked as such instead of naming its column. The checklist is sorted with toSorted, which
  // copies: the card is the same object that the archive list holds, and sorting in place would
  // change it there. Its heading counts done against all, such as 2/5.
  return (
    <div className="grid gap-5">
      <p className="flex flex-wrap gap-1.5">
        {card.number !== null && <Badge>#{card.number}</Badge>}
        <Badge>{t('archivedCards.archivedBadge')}</Badge>
        <Badge>{parentTaskId ? t('archivedCards.subtask') : column}</Badge>
      </p>
      <Section title={t('archivedCards.description')}>
        {description?.trim() ? (
          <div
            // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- a long text is scrolled by keyboard too
            tabIndex={0}
            className="max-h-65 overflow-y-auto rounded-lg border border-line bg-floor p-3 leading-5 whitespace-pre-line select-text"
          >
            {description}
          </div>
        ) : (
          <p className="rounded-lg border border-dashed border-line p-3 text-muted">
            {t('archivedCards.noDescription')}
          </p>
        )}
      </Section>
      <PropertyList>
        <Property label={t('card.assignee')}>{assigneeNames(card, members)[0]}</Property>
        <Property label={t('archivedCards.dates')}>{dates.join(' → ')}</Property>
        <Property label={t('card.priority')}>{priority && getPriorityLabel(t, priority)}</Property>
        <Property label={t('archivedCards.comments')}>{card.commentCount}</Property>
        <Property label={t('archivedCards.attachments')}>{card.attachmentCount}</Property>
        <Property label={t('archivedCards.createdAt')}>{formatShortDate(card.createdAt)}</Property>
        <Property label={t('archivedCards.updatedAt')}>{formatTimeAgo(card.updatedAt, now)}</Property>
      </PropertyList>
      {own.length > 0 && (
        <Section title={t('archivedCards.labels')}>
          <p className="flex flex-wrap gap-1.5">
            {own.map(({ id, name, color }) => (
              <Tag key={id} hue={color as HueOrColour}>
                {name}
              </Tag>
            ))}
          </p>
        </Section>
      )}
      {checklist.length > 0 && (
        <Section
          title={t('archivedCards.checklist')}
          count={`${checklist.filter(({ done }) => done).length}/${checklist.length}`}
        >
          <ul className="grid gap-1">
            {checklist
              .toSorted((a, b) => a.order - b.order)
              .map(({ id, title, done }) => (
                <li key={id} className={`flex items-start gap-2 ${done ? 'text-muted line-through' : ''}`}>
                  {done ? (
                    <CircleCheck size={14} aria-hidden className="mt-0.5 shrink-0 text-success" />
                  ) : (
                    <Circle size={14} aria-hidden className="mt-0.5 shrink-0 text-faint" />
                  )}
                  {title}
                </li>
              ))}
          </ul>
        </Section>
      )}
      {values.length > 0 && (
        <Section title={t('archivedCards.customFields')}>
          <PropertyList>
            {values.map(([id, value]) => (
              <Property key={id} label={customFields.find((field) => field.id === id)?.name ?? id}>
                {customFieldValueText(value)}
              </Property>
            ))}
          </PropertyList>
        </Section>
      )}
    </div>
  )
}
