import { Ellipsis } from 'lucide-react'
import type { KeyboardEvent } from 'react'
import type { MailDraft, MailThread } from '../../../api/mail-records.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { keyboardMenuAnchor } from '../../../ui/menu/keyboard.ts'
import { List } from '../../../ui/rows/List.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { mailThreadGroupKey } from '../logic/threads.ts'
import type { MailActions } from '../view/actions.ts'
import type { MailMenus } from '../view/menus.ts'
import { useMail } from '../view/useMail.ts'
import './list.css'
import { ListHead } from './ListHead.tsx'
import { DraftRow, rowHeightOf, ThreadRow } from './ThreadRow.tsx'

type Row = MailThread | MailDraft
const isThread = (row: Row): row is MailThread => 'messages' in row

function Nothing() {
  const t = useText()
  const { filter, counts, chooseScope } = useMail()
  const { isFiltered, scope } = filter
  if (isFiltered)
    return (
      <PaneEmpty
        title={t('mail.noMatchingThreads')}
        description={t('mail.noMatchingThreadsHint')}
        action={
          <Button variant="secondary" size="sm" onClick={filter.clear}>
            {t('mail.clearFilters')}
          </Button>
        }
      />
    )
  if (scope !== 'linked')
    return <PaneEmpty title={t('mail.noUnclassifiedThreads')} description={t('mail.noUnclassifiedThreadsHint')} />
  return (
    <PaneEmpty
      title={t('mail.noLinkedThreads')}
      description={t('mail.noLinkedThreadsHint')}
      action={
        counts.unclassified > 0 && (
          <Button variant="secondary" size="sm" onClick={() => void chooseScope('unclassified')}>
            {t('mail.viewUnclassified')}
          </Button>
        )
      }
    />
  )
}

function More() {
  const t = useText()
  const { threads, loaded, filter, words, isListing } = useMail()
  const isCurrent = filter.searchText.trim() === filter.appliedSearch
  if (isListing || !isCurrent || !threads.data?.nextCursor) return null
  const remaining = Math.max(0, threads.data.total - loaded.length)
  return (
    <div className="flex justify-center px-4 py-3">
      <Button
        variant="secondary"
        size="sm"
        disabled={threads.isLoadingMore}
        aria-busy={threads.isLoadingMore}
        onClick={() => void threads.loadMore().catch((failure) => words.failLook(failure, 'mail.threadsError'))}
      >
        {threads.isLoadingMore && <Spinner />}
        {t('mail.loadMore', { remaining })}
      </Button>
    </div>
  )
}

interface Props {
  actions: MailActions
  menus: MailMenus
  /** The keys of the mail, which work on a row too. */
  onKey(event: KeyboardEvent): void
}

export function ThreadList({ actions, menus, onKey }: Props) {
  const t = useText()
  const view = useMail()
  const { place, mailbox, threads, visible, visibleNewDrafts, active, filter, writing, now, chosenIds } = view
  const density = mailbox.preferences.data?.density
  const isTall = density === 'comfortable'
  const rows: Row[] = visibleNewDrafts.length ? [...visibleNewDrafts, ...visible] : visible
  const openMenu = (row: Row, point: { x: number; y: number }, trigger: HTMLElement) =>
    isThread(row)
      ? menus.openThread({ threadId: row.id, point, trigger })
      : menus.openDraft({ draftId: row.id, point, trigger })
  const error = mailbox.folderError ?? (threads.data ? null : threads.error)
  return (
    <>
      <ListHead actions={actions} menus={menus} />
      {!error && view.refreshError && (
        <RetryCallout className="mx-4 mt-3" onRetry={view.reload} isRetrying={threads.isFetching}>
          {safeErrorMessage(view.refreshError, t('mail.threadsError'))}
        </RetryCallout>
      )}
      {error ? (
        <PaneFailed
          description={safeErrorMessage(error, t('mail.folderLoadError'))}
          onRetry={mailbox.folderError ? mailbox.folderList.reload : threads.list.reload}
        />
      ) : view.isListing ? (
        <PaneLoading rows={5} label={t('mail.loadingFolder')} />
      ) : rows.length === 0 ? (
        <div className="flex min-h-0 flex-1 flex-col">
          <Nothing />
          <More />
        </div>
      ) : (
        <div className={`min-h-0 flex-1 ${chosenIds.size ? 'mail-choosing' : ''}`} onKeyDownCapture={onKey}>
          <List
            label={t('mail.conversationQueue')}
            place={`mail ${place.projectId} ${mailbox.account?.id} ${mailbox.folder?.id} ${filter.scope}`}
            rows={rows}
            nameOf={() => ''}
            rowHeight={rowHeightOf(density)}
            groupOf={(row) => (isThread(row) ? t(`mail.group.${mailThreadGroupKey(row, now)}`) : t('mail.draftsGroup'))}
            currentId={writing?.kind === 'new' ? writing.draftId : active?.id}
            onOpen={(row) => (isThread(row) ? void view.openThread(row) : actions.resume(row))}
            {...(place.mayWrite && {
              chosenIds,
              onChoose: (ids: ReadonlySet<string>) =>
                view.setChosenIds(new Set(visible.filter(({ id }) => ids.has(id)).map(({ id }) => id))),
              onMenu: openMenu,
              actionsOf: (row: Row) => (
                <IconButton
                  size="sm"
                  icon={<Ellipsis />}
                  label={t('mail.moreActions')}
                  aria-haspopup="menu"
                  onClick={({ currentTarget }) => openMenu(row, keyboardMenuAnchor(currentTarget), currentTarget)}
                />
              ),
            })}
            end={<More />}
          >
            {(row) =>
              isThread(row) ? (
                <ThreadRow
                  thread={row}
                  projectId={place.projectId}
                  draft={view.replyDrafts.get(row.id)}
                  isTall={isTall}
                  canChoose={place.mayWrite}
                  now={now}
                />
              ) : (
                <DraftRow draft={row} isTall={isTall} now={now} />
              )
            }
          </List>
        </div>
      )}
    </>
  )
}
