/*
 * Lays out the archive: a search field with the total, any failure, the rows, and a button for
 * more. The list comes from useArchivedCards and the restoring from useRestore, joined by
 * `forget`, through which a restored card leaves the list. Opening a row pushes a panel onto the
 * surrounding stack, so this component has to be rendered inside a PanelStackProvider.
 */
import { Archive, SearchX } from 'lucide-react'
import { usePanelStack } from '../../../contexts/panel-stack.tsx'
import { useText } from '../../../core/i18n.ts'
import { useNow } from '../../../ui/behaviour/useNow.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneEmpty, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { SearchField } from '../../../ui/layout/SearchField.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { KINDS } from '../kinds.ts'
import { useArchivedCards } from './archived-cards.ts'
import { ArchivedCardRow } from './ArchivedCardRow.tsx'
import { useRestore } from './restore.ts'
import { numbered } from './values.ts'

/** What was put away, to be found and brought back. */
export function ArchivedCardsPanel() {
  const t = useText()
  // One clock for all rows, so their relative times change together.
  const now = useNow('minute')
  const { pushPanel } = usePanelStack()
  // `cards` is undefined until there is something to show and an empty array when nothing matches.
  // The loading state therefore appears only before the first answer, and later reads leave the
  // rows in place.
  const { typed, setTyped, total, cards, isLoading, isLoadingMore, error, reload, loadMore, forget } =
    useArchivedCards()
  // `restore` is undefined when the user may not restore, and the rows then get no button.
  // `notice` stands apart from the list's `error`, since trying the list again would not repeat a
  // restore.
  const { notice, isRestoring, restore } = useRestore(forget)
  const untitled = t('common.untitled')
  // The pushed entry carries the card itself, so the detail shows it as it was at the click. Its
  // title joins number and name: card 12 without a title becomes #12 followed by the untitled
  // text.
  return (
    <div className="grid gap-4">
      <div className="flex items-center gap-3">
        <SearchField
          className="min-w-0 flex-1"
          label={t('archivedCards.searchPlaceholder')}
          value={typed}
          onChange={setTyped}
        />
        {total > 0 && (
          <span role="status" className="shrink-0 text-muted tabular-nums">
            {t('archivedCards.total', { count: total })}
          </span>
        )}
      </div>
      {error && <RetryCallout onRetry={reload}>{error}</RetryCallout>}
      {notice && (
        <Callout tone="warning" role="alert">
          {notice}
        </Callout>
      )}
      {!cards && isLoading && <PaneLoading />}
      {cards?.length === 0 &&
        (typed.trim() ? (
          <PaneEmpty icon={<SearchX aria-hidden />} title={t('archivedCards.noSearchResults')} />
        ) : (
          <PaneEmpty
            icon={<Archive aria-hidden />}
            title={t('archivedCards.emptyTitle')}
            description={t('archivedCards.emptyDescription')}
          />
        ))}
      {cards && cards.length > 0 && (
        <ul className="divide-y divide-line rounded-lg border border-line bg-floor">
          {cards.map((card) => (
            <ArchivedCardRow
              key={card.id}
              card={card}
              now={now}
              isRestoring={isRestoring(card.id)}
              onRestore={restore && (() => void restore(card))}
              onOpen={() =>
                pushPanel({
                  type: 'archived-card-detail',
                  id: card.id,
                  title: numbered(card, untitled),
                  accent: KINDS.archivedCards.accent,
                  data: card,
                })
              }
            />
          ))}
        </ul>
      )}
      {loadMore && (
        <Button variant="secondary" disabled={isLoadingMore} onClick={() => void loadMore()}>
          {isLoadingMore && <Spinner />}
          {t('archivedCards.loadMore')}
        </Button>
      )}
    </div>
  )
}
