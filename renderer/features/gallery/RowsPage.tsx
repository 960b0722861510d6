/*
 * Draws the same ten thousand sample cards as a list or as a table, depending on the address. Both
 * get the full array, so this page shows how the row components cope with many rows. Opening a row
 * of the list does nothing.
 */
import { useSearchParams } from 'react-router'
import { List } from '../../ui/rows/List.tsx'
import { Entry } from '../../ui/rows/Entry.tsx'
import { formatShortDate } from '../../ui/format/date-format.ts'
import { SampleTable, RowTools } from './SampleTable.tsx'
import { useSampleCards, useStateNames } from './sample-rows.ts'
import { useSay } from './say.ts'

/** Ten thousand rows that fill the window: `?as=table` shows them in columns. Measurements scroll them. */
export default function RowsPage() {
  const say = useSay()
  // Only the exact value `table` gives the table; a missing or other value gives the list.
  const [query] = useSearchParams()
  // The cards hold a state's key, and this gives the word shown for it.
  const names = useStateNames()
  const cards = useSampleCards(10_000)
  return (
    <main className="h-full">
      <h1 className="sr-only">{say('Ten thousand rows', 'Dix mille lignes')}</h1>
      {query.get('as') === 'table' ? (
        <SampleTable rows={cards} place="many in a table" />
      ) : (
        <List
          label={say('Cards', 'Cartes')}
          rows={cards}
          nameOf={(card) => card.title}
          rowHeight={52}
          place="many in a list"
          onOpen={() => {}}
          actionsOf={() => <RowTools />}
        >
          {(card) => (
            <Entry
              icon={<span className="size-2 rounded-xs bg-blue" />}
              title={card.title}
              detail={`${names[card.state]} · ${card.person}`}
              time={formatShortDate(card.due)}
            />
          )}
        </List>
      )}
    </main>
  )
}
