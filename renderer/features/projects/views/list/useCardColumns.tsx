import type { Card, CardPatch } from '../../../../api/cards.ts'
import { useText } from '../../../../core/i18n.ts'
import { getCardDueState } from '../../../../ui/dates/due-state.ts'
import { toIsoDate } from '../../../../ui/dates/iso-date.ts'
import type { Column } from '../../../../ui/rows/Table.tsx'
import { useNow } from '../../../../ui/behaviour/useNow.ts'
import { useCardOperations, useProjectData, useScopeData, type PlacedCard } from '../../page-context.ts'
import { factColumns, statusColumn, type Desk } from './columns.tsx'
import type { StatusColours } from '../looks.ts'
import type { Members } from './order.ts'
import { TitleCell } from './TitleCell.tsx'

interface Options {
  members: Members
  colours: StatusColours
  /** The rows stand status by status, so that none has to name its own. */
  isGrouped: boolean
  /** The progress of a card makes way for its title. */
  isNarrow: boolean
  unfoldedId: string | undefined
  onUnfold(cardId: string): void
  renamedId: string | null
  onRenameEnd(cardId: string): void
}

/** The columns of the table, and those of the subtasks in it, which are changed elsewhere. */
export function useCardColumns({ members, colours, isGrouped, isNarrow, unfoldedId, onUnfold, ...rename }: Options) {
  const { renamedId, onRenameEnd } = rename
  const t = useText()
  const { labels, members: people } = useProjectData()
  const { columns } = useScopeData()
  const { updateCard, moveCard } = useCardOperations()
  const today = toIsoDate(new Date(useNow('day')))
  const now = useNow('minute')

  // The page tells of a failure, and the cell goes on showing what is so.
  const save =
    updateCard &&
    ((id: string, changes: CardPatch) =>
      updateCard(id, changes).then(
        () => true,
        () => false,
      ))
  const desk: Desk = { t, columns, colours, people, members, today, now, save, move: moveCard }
  const title: Column<PlacedCard> = {
    id: 'title',
    title: t('listView.header.title'),
    sorts: 'up',
    cell: (card) => (
      <TitleCell
        card={card}
        labels={labels}
        due={getCardDueState(card, today)}
        unfoldLabel={t('listView.subtasks')}
        isUnfolded={card.id === unfoldedId}
        onUnfold={() => onUnfold(card.id)}
        isRenamed={card.id === renamedId}
        onRename={async (name) => Boolean(await save?.(card.id, { title: name }))}
        onRenameEnd={() => onRenameEnd(card.id)}
      />
    ),
  }
  const facts = (context: Desk): Column<Card>[] => [
    ...(isGrouped ? [] : [statusColumn(context)]),
    ...factColumns(context).filter(({ id }) => !isNarrow || id !== 'progress'),
  ]
  return { columns: [title, ...facts(desk)], partColumns: facts({ ...desk, save: undefined, move: undefined }) }
}
