import { useState, type ReactNode } from 'react'
import { useText } from '../../core/i18n.ts'
import { SearchField } from '../layout/SearchField.tsx'
import { LongRows } from '../LongRows.tsx'
import { assigneeSearchScore } from './assignees.ts'

/** So many are found with the eye. */
const FEW = 12

interface Props<Person> {
  people: readonly Person[]
  /** What a row is taken for until it is drawn, in pixels. */
  rowHeight: number
  /** Of the list. */
  className?: string
  /** Draws the `li` of somebody. */
  children(person: Person): ReactNode
}

/** People below one another. Above many of them stands a search. */
export function PeopleRows<Person extends { userId: string; name: string; email: string }>({
  people,
  rowHeight,
  className = 'divide-y divide-line',
  children,
}: Props<Person>) {
  const t = useText()
  const [search, setSearch] = useState('')
  const hasSearch = people.length > FEW || search !== ''
  const wanted = hasSearch ? search.trim() : ''
  const shown = wanted ? people.filter((person) => assigneeSearchScore(person, wanted) > 0) : people
  return (
    <div className="grid gap-2">
      {hasSearch && (
        <SearchField
          value={search}
          onChange={setSearch}
          label={t('card.assigneeSearchPlaceholder')}
          className="w-80 max-w-full"
        />
      )}
      {shown.length > 0 ? (
        <ul className={className}>
          <LongRows items={shown} idOf={({ userId }) => userId} rowHeight={rowHeight}>
            {children}
          </LongRows>
        </ul>
      ) : (
        <p role="status" className="text-muted">
          {t('card.assigneeNoMatch')}
        </p>
      )}
    </div>
  )
}
