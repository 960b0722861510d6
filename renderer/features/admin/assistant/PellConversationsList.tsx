/*
 * Shows the visitors' conversations as a searchable table in pages and opens the chosen one in a
 * panel beside it. Page and search belong to the parent: a new search or another page goes out
 * through `onPlace`, comes back as `place` and makes the query load. Only the text being typed
 * lives here, until the form is submitted or the field is emptied.
 */
import { Search } from 'lucide-react'
import { useState } from 'react'
import type { PellConversation } from '../../../api/admin-pell.ts'
import { usePanelStack } from '../../../contexts/panel-stack.tsx'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { formatDateTime } from '../../../ui/format/date-format.ts'
import { formatNumber } from '../../../ui/format/number-format.ts'
import { SearchField } from '../../../ui/layout/SearchField.tsx'
import { Toolbar } from '../../../ui/layout/Toolbar.tsx'
import type { Column } from '../../../ui/rows/Table.tsx'
import { AdminTable, Onwards } from '../kit/AdminTable.tsx'
import { usePellConversations, type ConversationPlace } from './data.ts'

/**
 * Opening a row and finding the marked row both go by this type. If the two differed, the open
 * conversation would no longer be marked in the table.
 */
const PANEL = 'admin-pell-conversation'

function useColumns(): Column<PellConversation>[] {
  const t = useText()
  return [
    {
      id: 'date',
      title: t('admin.pell.date'),
      width: [130, 160],
      cell: ({ createdAt }) => formatDateTime(createdAt, { dateStyle: 'short', timeStyle: 'short' }),
    },
    { id: 'page', title: t('admin.pell.page'), width: [110, 180], cell: ({ pagePath }) => pagePath ?? '—' },
    {
      id: 'language',
      title: t('admin.pell.language'),
      width: [80, 90],
      // `?.` and `??` work together here: 'fr' becomes 'FR', and a conversation without a locale
      // gets the dash.
      cell: ({ locale }) => locale?.toUpperCase() ?? '—',
    },
    {
      id: 'count',
      title: t('admin.pell.count'),
      width: [90, 100],
      atEnd: true,
      cell: ({ messageCount }) => formatNumber(messageCount),
    },
    { id: 'last', title: t('admin.pell.lastMessage'), cell: ({ messages }) => messages[0]?.content ?? '—' },
    {
      id: 'open',
      title: t('admin.pell.open'),
      width: [70, 80],
      atEnd: true,
      cell: () => <Onwards>{null}</Onwards>,
    },
  ]
}

/**
 * The parent has to hand the place it gets in `onPlace` back as `place`, or neither paging nor
 * searching has an effect.
 */
interface Props {
  place: ConversationPlace
  onPlace(place: ConversationPlace): void
}

/** What visitors of the website have said to the assistant. */
export function PellConversationsList({ place, onPlace }: Props) {
  const t = useText()
  const { stack, replacePanel } = usePanelStack()
  // Read from the place on the first render only. A later change of `place.search` from outside
  // doesn't alter what stands in the field.
  const [typed, setTyped] = useState(place.search)
  // Turning a page keeps the search, because the rest of the place is spread into the new one.
  const list = usePellConversations(place, (page) => onPlace({ ...place, page }))
  const columns = useColumns()
  const title = t('admin.pell.conversation')
  // Starts at page 1, as the page reached before may not exist among fewer matches. On page 4,
  // typing ' price ' asks for { page: 1, search: 'price' }.
  const search = (text: string) => onPlace({ page: 1, search: text.trim() })
  return (
    <>
      <Toolbar>
        <form
          role="search"
          className="flex max-w-full gap-2"
          onSubmit={(event) => {
            // Without this the browser would send the form itself and load the whole page anew.
            event.preventDefault()
            search(typed)
          }}
        >
          <SearchField
            value={typed}
            onChange={(text) => {
              setTyped(text)
              // Emptying the field brings the full list back at once. Any other text waits for the
              // submit, so that not every key press asks the cloud.
              if (!text) search('')
            }}
            label={t('admin.pell.search')}
            className="w-80"
          />
          <Button type="submit" variant="secondary">
            <Search size={14} aria-hidden />
            {t('admin.pell.searchButton')}
          </Button>
        </form>
        <p className="min-w-60 flex-1 text-xs text-muted">{t('admin.pell.retention')}</p>
      </Toolbar>
      <AdminTable
        label={t('admin.pell.conversations')}
        list={list}
        columns={columns}
        nameOf={({ messages, id }) => messages[0]?.content ?? id}
        currentId={stack.find(({ type }) => type === PANEL)?.id}
        onOpen={({ id }) => replacePanel({ type: PANEL, id, title, noPadding: true })}
        empty={{ title: t(place.search ? 'admin.pell.noMatch' : 'admin.pell.noConversation') }}
        pagination="admin.pell.pagination"
        showsTotal
      />
    </>
  )
}
