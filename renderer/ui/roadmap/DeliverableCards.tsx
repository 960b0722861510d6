/*
 * Lists the cards of a roadmap in two ways: those linked to one deliverable, which can be moved or
 * taken off, and those linked to none, which can be given one. Both draw a card with the same
 * button and put a selector beside it unless they are read-only. Neither changes its list: a
 * choice goes to the host through a callback, and the card moves once the host passes new cards.
 * While a link is being saved, the host names that card and its selector is disabled.
 */
import { TriangleAlert } from 'lucide-react'
import { useState } from 'react'
import type { ProjectRoadmap, RoadmapProgressCard } from '../../api/roadmap.ts'
import { useText } from '../../core/i18n.ts'
import { LongRows } from '../LongRows.tsx'
import { SectionHeading } from '../layout/SectionHeading.tsx'
import { SelectField } from '../select/SelectField.tsx'
import { Tooltip } from '../Tooltip.tsx'
import { DeliverableSelect, useDeliverableOptions, useDeliverableSearch } from './DeliverableSelect.tsx'
import { RoadmapStageBadge } from './RoadmapStages.tsx'

/**
 * Looser than a progress card, so that cards without a number or an archived flag fit as well; a
 * progress card fits it too.
 */
type ListedCard = Omit<RoadmapProgressCard, 'archived' | 'number'> & { number?: number | null; archived?: boolean }

/**
 * Card differs between the lists: linked cards come as full progress cards, unlinked ones in the
 * looser form.
 */
interface ListProps<Card> {
  cards: readonly Card[]
  /**
   * Asks only for the phases, so a host need not have the whole roadmap.
   */
  roadmap: Pick<ProjectRoadmap, 'phases'> | null | undefined
  onOpenCard(cardId: string): void
  /** The card whose link is being saved. */
  busyCardId?: string | null
  /**
   * Hides the selectors; cards can still be opened.
   */
  readOnly?: boolean
}

function CardButton({ card, onOpen }: { card: ListedCard; onOpen(id: string): void }) {
  const { id, number, title, archived = false, stage } = card
  // The number may be null or absent, hence the check on its type. The button grows from a base
  // width, so that the selector wraps below it where the row is narrow.
  return (
    <button
      type="button"
      className="flex min-h-8 min-w-0 grow basis-40 items-center gap-2 rounded-sm px-2 text-left transition hover:bg-hover"
      onClick={() => onOpen(id)}
    >
      {typeof number === 'number' && <span className="shrink-0 text-xs text-faint tabular-nums">#{number}</span>}
      <Tooltip text={title} onlyWhenTruncated className="flex min-w-0 flex-1">
        <span className={`truncate ${archived ? 'text-faint line-through' : ''}`}>{title}</span>
      </Tooltip>
      <RoadmapStageBadge stage={stage} />
    </button>
  )
}

interface DeliverableProps extends ListProps<RoadmapProgressCard> {
  deliverableId: string
  /** Null takes the card off the deliverable. */
  onMove(card: RoadmapProgressCard, deliverableId: string | null): void
}

/** The cards that serve a deliverable, each with the way to another one. */
export function DeliverableCardList({ cards, deliverableId, roadmap, onMove, ...rest }: DeliverableProps) {
  const { onOpenCard, busyCardId, readOnly = false } = rest
  const t = useText()
  // An empty deliverable says so, whereas the list of unlinked cards disappears when it has
  // nothing to tell.
  if (!cards.length) return <p className="text-xs text-muted">{t('roadmapView.noLinkedCard')}</p>
  return (
    <ul className="grid gap-1">
      {cards.map((card) => (
        <li key={card.id} className="flex min-w-0 flex-wrap items-center gap-2">
          <CardButton card={card} onOpen={onOpenCard} />
          {!readOnly && (
            <DeliverableSelect
              className="w-44"
              roadmap={roadmap}
              value={deliverableId}
              ariaLabel={t('roadmapView.moveCardAria', { title: card.title })}
              disabled={busyCardId === card.id}
              onChange={(next) => {
                // Picking the deliverable that the card already has would save for nothing. Null
                // differs from any id, so taking the card off gets through.
                if (next !== deliverableId) onMove(card, next)
              }}
            />
          )}
        </li>
      ))}
    </ul>
  )
}

interface UnlinkedProps extends ListProps<ListedCard> {
  /** There are more than are listed. */
  hasMore: boolean
  /** How many cards serve a deliverable that is not there any more. */
  danglingLinks: number
  /**
   * Unlike onMove it takes no null, as these cards have no link to remove.
   */
  onLink(card: ListedCard, deliverableId: string): void
}

/** The cards of a project that serve no deliverable. */
export function UnlinkedCardList({ cards, hasMore, danglingLinks, roadmap, onLink, ...rest }: UnlinkedProps) {
  const { onOpenCard, busyCardId, readOnly = false } = rest
  const t = useText()
  // Worked out once for the whole list and shared by all rows. Without any option the rows get no
  // selector.
  const options = useDeliverableOptions(roadmap, false)
  const search = useDeliverableSearch()
  const [isCollapsed, setCollapsed] = useState(false)
  // Must stay below the hooks, which React needs in the same order on each render. With no cards
  // but two dangling links the section still appears, since its heading is where they are told.
  if (!cards.length && !danglingLinks) return null
  // The title counts the listed cards only, so 50 of them with more to come reads as 50 followed
  // by a plus. At Tailwind's default spacing the button's least height of 32 pixels and the gap of
  // 4 make the row height of 36 given to LongRows, so change them together. The cards are passed
  // on as not archived, so no title here is struck through.
  return (
    <section aria-labelledby="roadmap-unlinked-title">
      <SectionHeading
        id="roadmap-unlinked-title"
        level={3}
        icon={<TriangleAlert aria-hidden className="text-warning" />}
        title={t('roadmapView.unlinkedTitle', { count: cards.length }) + (hasMore ? '+' : '')}
        {...(danglingLinks > 0 && { count: t('roadmapView.danglingLinks', { count: danglingLinks }) })}
        isCollapsed={isCollapsed}
        onToggle={() => setCollapsed(!isCollapsed)}
      />
      {!isCollapsed && (
        <>
          <p className="mb-2 text-xs leading-4.5 text-muted">{t('roadmapView.unlinkedHint')}</p>
          <ul className="grid gap-1">
            <LongRows items={cards} idOf={({ id }) => id} rowHeight={36}>
              {(card) => (
                <li className="flex min-w-0 flex-wrap items-center gap-2">
                  <CardButton card={{ ...card, archived: false }} onOpen={onOpenCard} />
                  {!readOnly && options.length > 0 && (
                    <SelectField
                      {...search}
                      className="w-44"
                      value={null}
                      placeholder={t('roadmapView.linkTo')}
                      ariaLabel={t('roadmapView.linkCardAria', { title: card.title })}
                      options={options}
                      disabled={busyCardId === card.id}
                      onChange={(deliverableId) => onLink(card, deliverableId)}
                    />
                  )}
                </li>
              )}
            </LongRows>
          </ul>
        </>
      )}
    </section>
  )
}
