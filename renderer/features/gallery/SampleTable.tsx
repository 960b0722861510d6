/*
 * Shows sample cards in a table that can be sorted, with tools on each row. The table reports a
 * click on a heading through `onSort`; the new sort is kept here, and the rows are ordered again
 * on the next drawing. The open row is kept here too, while chosen rows belong to the caller and
 * pass through the props.
 */
import { Archive, Ellipsis } from 'lucide-react'
import { useState } from 'react'
import { formatShortDate } from '../../ui/format/date-format.ts'
import { IconButton } from '../../ui/IconButton.tsx'
import { Tag } from '../../ui/layout/Tag.tsx'
import { UserAvatar } from '../../ui/people/UserAvatar.tsx'
import type { GroupProps } from '../../ui/rows/Rows.tsx'
import { Table, type Column, type Sort } from '../../ui/rows/Table.tsx'
import type { Ids } from '../../ui/rows/choice.ts'
import { useStateNames, type SampleCard } from './sample-rows.ts'
import { useSay } from './say.ts'

const HUES = { todo: 'slate', progress: 'blue', review: 'cyan' } as const

/**
 * One collator serves all comparisons, as making one for each pair would be costly with thousands
 * of rows.
 */
const letters = new Intl.Collator()
const ORDERS: Record<string, (one: SampleCard, other: SampleCard) => number> = {
  title: (one, other) => letters.compare(one.title, other.title),
  state: (one, other) => letters.compare(one.state, other.state),
  person: (one, other) => letters.compare(one.person, other.person),
  due: (one, other) => one.due.getTime() - other.due.getTime(),
}

export function RowTools() {
  const say = useSay()
  return (
    <>
      <IconButton icon={<Archive />} label={say('Archive', 'Archiver')} size="sm" />
      <IconButton icon={<Ellipsis />} label={say('More actions', 'Plus d’actions')} size="sm" />
    </>
  )
}

interface Props extends GroupProps<SampleCard> {
  rows: readonly SampleCard[]
  place: string
  chosenIds?: Ids
  onChoose?(ids: Ids): void
}

/** A table with every kind of column. */
export function SampleTable({ rows, ...props }: Props) {
  const say = useSay()
  const names = useStateNames()
  const [sort, setSort] = useState<Sort>({ by: 'due', isDown: false })
  const [openId, setOpenId] = useState<string>()
  const columns: Column<SampleCard>[] = [
    { id: 'title', title: say('Title', 'Titre'), sorts: 'up', cell: ({ title }) => title },
    {
      id: 'state',
      title: say('Status', 'Statut'),
      width: [96, 124],
      sorts: 'up',
      cell: ({ state }) => <Tag hue={HUES[state]}>{names[state]}</Tag>,
    },
    {
      id: 'person',
      title: say('Assignee', 'Responsable'),
      width: [96, 164],
      sorts: 'up',
      // A name without a space is drawn as an agent's.
      cell: ({ person }) => (
        <span className="flex items-center gap-2">
          <UserAvatar name={person} size="sm" isAgent={!person.includes(' ')} />
          <span className="truncate">{person}</span>
        </span>
      ),
    },
    {
      id: 'due',
      title: say('Due', 'Échéance'),
      width: [80, 100],
      atEnd: true,
      sorts: 'up',
      cell: ({ due }) => formatShortDate(due),
    },
    { id: 'hours', title: say('Hours', 'Heures'), width: [64, 80], atEnd: true, cell: ({ hours }) => hours },
  ]
  // The `!` holds because `hours`, the one column without an order, has no `sorts`. A new sortable
  // column without an entry above would fail while its rows are sorted.
  const order = ORDERS[sort.by]!
  // The order turns round by swapping the arguments, so equal rows keep their given order both
  // ways. `toSorted` copies, which leaves the caller's array as it was.
  return (
    <Table
      {...props}
      label={say('Cards', 'Cartes')}
      rows={rows.toSorted((one, other) => (sort.isDown ? order(other, one) : order(one, other)))}
      columns={columns}
      sort={sort}
      onSort={setSort}
      nameOf={({ title }) => title}
      rowHeight={36}
      currentId={openId}
      onOpen={({ id }) => setOpenId(id)}
      actionsOf={() => <RowTools />}
    />
  )
}
