/*
 * Draws a heading and below it either a list of cards or a message that there are none. The caller
 * decides which cards come and in what order, and its detailOf gives each row its mark and date,
 * so nothing here depends on which date is meant.
 */
import type { ReactNode } from 'react'
import type { Card } from '../../../api/cards.ts'
import { PaneEmpty } from '../../../ui/layout/PaneState.tsx'
import { Entry } from '../../../ui/rows/Entry.tsx'
import { List } from '../../../ui/rows/List.tsx'
import { useProjectData } from '../page-context.ts'

interface Props {
  icon: ReactNode
  title: string
  hint: string
  /**
   * Spread into PaneEmpty as it is, so its names have to be props of that component.
   */
  empty: { title: string; description?: string }
  /**
   * Drawn in the order given: nothing is sorted or filtered here.
   */
  cards: readonly Card[]
  /** The mark before a card, and its date after it. */
  detailOf(card: Card): { mark: ReactNode; date: ReactNode }
}

/** A module that lists cards by a date, to be read and not to be worked with. */
export function DatedCards({ icon, title, hint, empty, cards, detailOf }: Props) {
  // With no cards yet but more on their way, the list is drawn with no rows. The message would say
  // too early that there is nothing.
  const { projectId, isPartial } = useProjectData()
  return (
    <section aria-label={title} className="mx-auto flex min-h-0 w-full max-w-200 flex-1 flex-col px-2 pt-5">
      <header className="mb-2 flex items-center gap-3 px-2">
        <span className="grid size-8 shrink-0 place-items-center rounded-md bg-press text-muted [&_svg]:size-4">
          {icon}
        </span>
        <div className="min-w-0">
          <h2 className="text-base leading-5 font-semibold">{title}</h2>
          <p className="text-xs leading-4 text-muted">{hint}</p>
        </div>
      </header>
      {cards.length || isPartial ? (
        <List
          label={title}
          rows={cards}
          nameOf={(card) => card.title}
          rowHeight={32}
          place={`${title} ${projectId}`}
          referenceOf={({ id, title: name }) => ({ kind: 'card', id, name, query: { card: id } })}
        >
          {(card) => {
            const { mark, date } = detailOf(card)
            return <Entry icon={mark} title={card.title} time={date} />
          }}
        </List>
      ) : (
        <div className="m-2 flex rounded-lg border border-dashed border-line-strong py-10">
          <PaneEmpty icon={icon} {...empty} />
        </div>
      )}
    </section>
  )
}
