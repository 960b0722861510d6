/*
 * Shows one page of the inbox with its search, filter and page bar. What the person chose is one
 * state object; it goes into the key of the list query, so each change of it asks for another
 * page. While that page is on its way the previous rows stay and are marked as busy.
 */
import { Inbox, SearchX } from 'lucide-react'
import { useDeferredValue, useState } from 'react'
import { FEEDBACK_STATUSES } from '../../../api/feedback-talk.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useFeedback } from '../../../shell/feedback/feedback.ts'
import { Button } from '../../../ui/Button.tsx'
import { PageBar } from '../../../ui/layout/PageBar.tsx'
import { PaneEmpty, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { SearchField } from '../../../ui/layout/SearchField.tsx'
import { List } from '../../../ui/rows/List.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { useFeedbackList } from '../data.ts'
import { statusName } from '../marks.tsx'
import { authorOf, FeedbackRow } from '../FeedbackRow.tsx'

interface Props {
  admin: boolean
  currentId: string | null
  onOpen(id: string): void
}

/**
 * Both the start and what clearing the filters goes back to; an empty filter and search mean that
 * nothing is narrowed.
 */
const NO_FILTERS = { page: 1, filter: '', search: '' }

export function FeedbackList({ admin, currentId, onOpen }: Props) {
  const t = useText()
  const openComposer = useFeedback()?.openComposer
  // Page, filter and search are held together so that a new filter or search can go back to page 1
  // in the same update. Set apart, a page number of the old result could be asked of the new one.
  const [chosen, setChosen] = useState(NO_FILTERS)
  const { page, filter, search } = chosen
  // Typing goes before looking.
  const q = useDeferredValue(search)
  // Placeholder data belongs to the previous choice, so its page count must not correct the new
  // one. With real data, page 3 of 2 becomes page 2. An empty result with 0 pages counts as 1, so
  // page 1 stays and the correction, which sets state while drawing, comes to an end.
  const { data, error, isFetching, isPlaceholderData, refetch } = useFeedbackList(admin, { page, filter, q })
  // The last comment of the last page may have changed to where the filter doesn't look.
  if (data && !isPlaceholderData && page > Math.max(1, data.pages))
    setChosen({ ...chosen, page: Math.max(1, data.pages) })
  // Follows what stands in the field, not the deferred `q`, so it is true from the first letter
  // on.
  const isFiltered = Boolean(search || filter)

  // Unread shares the one filter value with the statuses, so it can't be combined with one of
  // them.
  const options = [
    { value: '', label: t('feedback.all') },
    { value: 'unread', label: t('feedback.unread') },
    ...FEEDBACK_STATUSES.map((status) => ({ value: status as string, label: statusName(status) })),
  ]
  // An empty list offers to clear the filters if there are some, or else to write a comment.
  // Administrators, and a frame without a composer, get no button in the second case.
  const emptyAction = isFiltered ? (
    <Button variant="secondary" size="sm" onClick={() => setChosen(NO_FILTERS)}>
      {t('feedback.clearFilters')}
    </Button>
  ) : (
    !admin &&
    openComposer && (
      <Button variant="secondary" size="sm" onClick={openComposer}>
        {t('feedback.sendTitle')}
      </Button>
    )
  )
  // The error stands above the rows instead of replacing them, so a failed repeat load leaves what
  // was read before on the screen.
  return (
    <>
      <div className="grid shrink-0 gap-2 border-b border-line px-4 py-2.5">
        <SearchField
          value={search}
          label={t('feedback.search')}
          className="w-full"
          onChange={(next) => setChosen({ ...chosen, page: 1, search: next })}
        />
        <SelectField
          ariaLabel={t('feedback.filter')}
          value={filter}
          options={options}
          triggerClassName="quillon-input quillon-input-compact"
          onChange={(next) => setChosen({ ...chosen, page: 1, filter: next })}
        />
      </div>
      {error && (
        <RetryCallout className="m-4" onRetry={refetch} isRetrying={isFetching}>
          {safeErrorMessage(error, t('feedback.requestError'))}
        </RetryCallout>
      )}
      {!data && isFetching && <PaneLoading rows={5} label={t('feedback.loading')} />}
      {data && (
        <div className="min-h-0 flex-1" aria-busy={isPlaceholderData}>
          {data.items.length > 0 ? (
            <List
              label={t(admin ? 'feedback.adminTitle' : 'feedback.mine')}
              rows={data.items}
              nameOf={(item) => (admin ? authorOf(item) : item.preview)}
              rowHeight="auto"
              takesFocus
              place={`feedback ${admin} ${filter} ${q} ${page}`}
              currentId={currentId ?? undefined}
              onOpen={({ id }) => onOpen(id)}
            >
              {(item) => <FeedbackRow item={item} admin={admin} />}
            </List>
          ) : (
            <PaneEmpty
              icon={isFiltered ? <SearchX aria-hidden /> : <Inbox aria-hidden />}
              title={t(isFiltered ? 'feedback.noMatches' : admin ? 'feedback.adminEmpty' : 'feedback.empty')}
              action={emptyAction}
            />
          )}
        </div>
      )}
      <PageBar
        page={page}
        pages={data?.pages ?? 1}
        label={t('feedback.page', { page, pages: data?.pages ?? 1 })}
        previous={t('feedback.previous')}
        next={t('feedback.next')}
        isLoading={isPlaceholderData}
        onChange={(next) => setChosen({ ...chosen, page: next })}
      />
    </>
  )
}
