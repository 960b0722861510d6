/*
 * Builds the column definitions of the card table, one function per kind of cell, all fed from a
 * single Desk. A cell works out its content from the card first and then looks whether the Desk
 * carries save or move: with them the content is wrapped in a control that opens a choice, without
 * them it stands plain. Choices travel back by card id, as a patch through save or as a column id
 * through move. No state is kept here, so a cell shows a change only once the card itself comes
 * back changed.
 */
import type { Card, CardPatch, CardPriority } from '../../../../api/cards.ts'
import type { ScopeColumn } from '../../../../api/project-columns.ts'
import type { ProjectMember } from '../../../../api/projects.ts'
import type { Translate } from '../../../../core/i18n.ts'
import { getPriorityLabel } from '../../../../ui/cards/priority.ts'
import { formatDateTime, formatTimeAgo } from '../../../../ui/format/date-format.ts'
import { getCardDueState } from '../../../../ui/dates/due-state.ts'
import type { IsoDate } from '../../../../ui/dates/iso-date.ts'
import { Tag } from '../../../../ui/layout/Tag.tsx'
import { displayName } from '../../../../ui/people/assignees.ts'
import type { Column } from '../../../../ui/rows/Table.tsx'
import { ChoiceCell } from './ChoiceCell.tsx'
import { DueCell } from './DueCell.tsx'
import { colourOf, PRIORITY_HUES, type StatusColours } from '../looks.ts'
import { assigneesOf, withFirstAssignee, type Members } from './order.ts'
import { avatarOf, People, peopleInWords } from './PeopleCell.tsx'
import { ProgressCell } from './ProgressCell.tsx'

/**
 * What the cells share, gathered once by the caller so that cell functions need no hooks of their
 * own. Leaving out save and move turns the same columns into read-only ones.
 */
export interface Desk {
  t: Translate
  columns: readonly ScopeColumn[]
  colours: StatusColours
  people: readonly ProjectMember[]
  /** The same by their ids. */
  members: Members
  /**
   * Due states are judged against this day, while the relative times of the last column count from
   * the finer `now`.
   */
  today: IsoDate
  now: number
  /** These two are absent where nothing can be changed. */
  save: ((cardId: string, changes: CardPatch) => unknown) | undefined
  /**
   * A status is changed by a move and not by a patch, and it names only the target column, no
   * place in it.
   */
  move: ((cardId: string, columnId: string) => unknown) | undefined
}

/**
 * Only for display: as the value of a choice, nothing is the empty string.
 */
const NOTHING = '—'
/**
 * The order in which the menu lists them, after the empty choice.
 */
const PRIORITIES = ['low', 'medium', 'high'] as const

/**
 * Holds the content of a read-only cell in the row layout that its parts, such as a dot and a
 * name, rely on.
 */
const Plain = ({ children }: { children: React.ReactNode }) => (
  <span className="flex min-w-0 items-center gap-1.5">{children}</span>
)

/** In which status a card stands, where the rows don't stand status by status. */
export const statusColumn = ({ t, columns, colours, move }: Desk): Column<Card> => {
  const title = t('listView.header.status')
  // A function, so the list is built when it is asked for and not for each cell. It counts on
  // `colours` having an entry for each column.
  const optionsOf = () => columns.map(({ id, name }) => ({ value: id, label: name, dot: colours.get(id)! }))
  return {
    id: 'column',
    title,
    width: [104, 128],
    sorts: 'up',
    cell({ id, columnId }) {
      // A card whose column isn't among `columns` gets the dash, and without a colour it is faint
      // text and not a tag.
      const name = columns.find((column) => column.id === columnId)?.name ?? NOTHING
      const colour = columnId && colours.get(columnId)
      const tag = colour ? <Tag hue={colour}>{name}</Tag> : <span className="text-faint">{name}</span>
      if (!move) return tag
      const choose = (next: string) => {
        // Choosing the present status again is dropped, since a move without a place could still
        // shift the card within its column.
        if (next !== columnId) move(id, next)
      }
      return (
        <ChoiceCell name={title} text={name} value={columnId ?? ''} optionsOf={optionsOf} onChoose={choose}>
          {tag}
        </ChoiceCell>
      )
    },
  }
}

function priorityColumn({ t, save }: Desk): Column<Card> {
  const title = t('listView.header.priority')
  // The empty value is the choice of no priority, and matches the `priority ?? ''` that the cell
  // passes as its present value.
  const optionsOf = () => [
    { value: '', label: t('common.noneFeminine') },
    ...PRIORITIES.map((value) => ({ value, label: getPriorityLabel(t, value), dot: colourOf(PRIORITY_HUES[value]) })),
  ]
  return {
    id: 'priority',
    title,
    width: [92, 104],
    sorts: 'down',
    cell({ id, priority }) {
      const name = priority ? getPriorityLabel(t, priority) : NOTHING
      const sign = (
        <>
          {priority && (
            <i
              aria-hidden
              className="size-2 shrink-0 rounded-full"
              style={{ background: colourOf(PRIORITY_HUES[priority]) }}
            />
          )}
          <span className={priority ? 'truncate' : 'text-faint'}>{name}</span>
        </>
      )
      if (!save) return <Plain>{sign}</Plain>
      // The empty choice has to become null to clear the field: 'high' saves { priority: 'high' },
      // '' saves { priority: null }.
      const choose = (next: string) => save(id, { priority: (next || null) as CardPriority | null })
      return (
        <ChoiceCell name={title} text={name} value={priority ?? ''} optionsOf={optionsOf} onChoose={choose}>
          {sign}
        </ChoiceCell>
      )
    },
  }
}

function dueColumn({ t, today, save }: Desk): Column<Card> {
  const title = t('listView.header.dueDate')
  return {
    id: 'dueDate',
    title,
    width: [98, 100],
    sorts: 'down',
    // Only the day part is handed on: '2027-02-01T09:00' becomes '2027-02-01', and a blank or
    // missing date becomes null. Without save, onChange is undefined as well.
    cell: (card) => (
      <DueCell
        name={title}
        day={card.dueDate?.trim().slice(0, 10) || null}
        state={getCardDueState(card, today)}
        onChange={save && ((dueDate) => save(card.id, { dueDate }))}
      />
    ),
  }
}

function peopleColumn({ t, people, members, save }: Desk): Column<Card> {
  const title = t('listView.header.assignee')
  const optionsOf = () => [
    { value: '', label: t('common.noneMasculine') },
    ...people.map((member) => ({ value: member.userId, label: displayName(member), icon: avatarOf(member) })),
  ]
  return {
    id: 'assignee',
    title,
    width: [124, 144],
    sorts: 'down',
    cell(card) {
      // Goes through assigneesOf so that cards naming a single person in the older field show that
      // person too.
      const own = assigneesOf(card, members)
      const shown = <People people={own} />
      if (!save) return <Plain>{shown}</Plain>
      // The menu marks only the first assignee, yet a choice keeps the others where it can: from
      // ['a', 'b'], choosing 'b' saves ['b', 'a'], a new 'c' saves ['c', 'b'], and the empty
      // choice saves [].
      const ids = own.map(({ userId }) => userId)
      return (
        <ChoiceCell
          name={title}
          text={peopleInWords(own)}
          value={ids[0] ?? ''}
          optionsOf={optionsOf}
          onChoose={(next) => save(card.id, { assigneeIds: withFirstAssignee(ids, next) })}
        >
          {shown}
        </ChoiceCell>
      )
    },
  }
}

/** What the table shows of a card beside its title and its status. Most of it can be changed in its cell. */
export const factColumns = (desk: Desk): Column<Card>[] => [
  priorityColumn(desk),
  dueColumn(desk),
  peopleColumn(desk),
  {
    id: 'progress',
    title: desk.t('listView.header.progress'),
    width: [124, 132],
    // Gets neither save nor move, so this cell is the same on a read-only Desk.
    cell: (card) => <ProgressCell card={card} t={desk.t} />,
  },
  {
    id: 'updatedAt',
    title: desk.t('listView.header.updated'),
    width: [100, 104],
    atEnd: true,
    sorts: 'down',
    // The age is counted from desk.now and moves on only when the columns are built with a newer
    // one; the full date is in the tooltip.
    cell: ({ updatedAt }) => (
      <time dateTime={updatedAt} title={formatDateTime(updatedAt)} className="text-2xs text-faint">
        {formatTimeAgo(updatedAt, desk.now)}
      </time>
    ),
  },
]
