import { Ellipsis } from 'lucide-react'
import { useEffect, useEffectEvent, useState, type ReactNode } from 'react'
import type { MailDraft, MailThread } from '../../../api/mail-records.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useStore } from '../../../core/store.ts'
import { Button } from '../../../ui/Button.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { keyboardMenuAnchor } from '../../../ui/menu/keyboard.ts'
import { List } from '../../../ui/rows/List.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { isFiledHere, mailThreadGroupKey } from '../logic/threads.ts'
import { useMailPlace } from '../place.ts'
import { sends } from '../sends/sends.ts'
import type { MailActions } from '../view/actions.ts'
import type { MailMenus } from '../view/menus.ts'
import { useDraftList } from '../view/drafts.tsx'
import { useMailKeys } from '../view/keys.ts'
import { useOpenThread, useStep, useThreadList } from '../view/list.tsx'
import { useMailbox } from '../view/mailbox.tsx'
import { useThreadData } from '../view/threads.tsx'
import { useWords } from '../view/words.tsx'
import { useWriting } from '../view/writing.tsx'
import './list.css'
import { ListHead } from './ListHead.tsx'
import { DraftRow, rowHeightOf, ThreadRow } from './ThreadRow.tsx'

type Row = MailThread | MailDraft
const isThread = (row: Row): row is MailThread => 'messages' in row

function Nothing() {
  const t = useText()
  const { scope } = useThreadData()
  const { filter, counts } = useThreadList()
  const { chooseScope } = useOpenThread()
  if (filter.isFiltered)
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

/** A filter that finds fewer among what is loaded has more loaded by itself. */
const FEW = 10
/** Further back somebody has to ask for it: nobody waits for a whole mailbox unasked. */
const FAR = 1000

/** The way to what isn't loaded yet. `nothing` is what an empty list says once there is nowhere left to look. */
function More({ nothing }: { nothing?: ReactNode }) {
  const t = useText()
  const { threads, loaded, isListing } = useThreadData()
  const { isSearched, filter, visible } = useThreadList()
  const { folder, folders } = useMailbox()
  const words = useWords()
  const { data } = threads
  const cursor = !isListing && isSearched ? data?.nextCursor : null
  /** Where it failed, somebody has to press. */
  const [failedAt, setFailedAt] = useState('')
  const unread = (folder ? [folder] : folders).reduce((sum, { unreadItemCount }) => sum + unreadItemCount, 0)
  /** Older conversations are all read: a large mailbox isn't loaded for nothing. */
  const hasAll = filter.unreadOnly && loaded.reduce((sum, { unreadCount }) => sum + unreadCount, 0) >= unread
  const isWorthIt = !hasAll && visible.length < FEW && loaded.length < FAR
  const looksOn = (filter.unreadOnly || filter.attachmentsOnly) && isWorthIt && cursor !== failedAt
  const load = () =>
    threads.loadMore().catch((failure) => {
      setFailedAt(cursor ?? '')
      words.failLook(failure, 'mail.threadsError')
    })
  const lookOn = useEffectEvent(() => void load())
  useEffect(() => {
    if (cursor && looksOn) lookOn()
  }, [cursor, looksOn, data])
  if (!cursor) return nothing
  if (nothing && looksOn) return <PaneLoading rows={5} label={t('mail.loadingFolder')} />
  const remaining = Math.max(0, data!.total - loaded.length)
  return (
    <>
      {nothing}
      <div className="flex justify-center px-4 py-3">
        <Button
          variant="secondary"
          size="sm"
          disabled={threads.isLoadingMore}
          aria-busy={threads.isLoadingMore}
          onClick={() => void load()}
        >
          {threads.isLoadingMore && <Spinner />}
          {t('mail.loadMore', { remaining })}
        </Button>
      </div>
    </>
  )
}

const MODES = { r: 'reply', a: 'replyAll', f: 'forward' } as const

interface Props {
  actions: MailActions
  menus: MailMenus
  /** Something else has the keys: a dialog, a menu or a text. */
  areKeysOff: boolean
}

export function ThreadList({ actions, menus, areKeysOff }: Props) {
  const t = useText()
  const { projectId, mayWrite } = useMailPlace()
  const mailbox = useMailbox()
  const drafts = useDraftList()
  const { threads, isListing, scope } = useThreadData()
  const { visible, visibleNewDrafts, chosenIds, setChosenIds, now } = useThreadList()
  const { active, openThread, openReply } = useOpenThread()
  const { writing } = useWriting()
  const sent = useStore(sends)
  const sendOf = (id: string | undefined) => sent.find(({ draftId }) => draftId === id)
  const step = useStep()
  const onKey = useMailKeys(areKeysOff || writing !== null, (letter) => {
    if (letter === 'j' || letter === 'k') return step(letter === 'j' ? 1 : -1)
    const mode = MODES[letter as keyof typeof MODES]
    if (!mode || !active || !mayWrite || !isFiledHere(active, projectId)) return false
    openReply(mode, active)
    return true
  })
  const density = mailbox.preferences.data?.density
  const isTall = density === 'comfortable'
  const rows: Row[] = visibleNewDrafts.length ? [...visibleNewDrafts, ...visible] : visible
  const openMenu = (row: Row, point: { x: number; y: number }, trigger: HTMLElement) =>
    isThread(row)
      ? menus.openThread({ threadId: row.id, point, trigger })
      : menus.openDraft({ draftId: row.id, point, trigger })
  const error = mailbox.folderError ?? (threads.data ? null : threads.error)
  /** Why what is listed may be old, or without its drafts. */
  const refreshError = (threads.data ? threads.error : null) ?? mailbox.refreshError ?? (mayWrite ? drafts.error : null)
  const reload = () => Promise.all([mailbox.folderList.reload(), threads.list.reload(), drafts.reload()])
  return (
    <>
      <ListHead actions={actions} menus={menus} />
      {!error && refreshError && (
        <RetryCallout className="mx-4 mt-3" onRetry={reload} isRetrying={threads.isFetching}>
          {safeErrorMessage(refreshError, t('mail.threadsError'))}
        </RetryCallout>
      )}
      {error ? (
        <PaneFailed
          description={safeErrorMessage(error, t('mail.folderLoadError'))}
          onRetry={mailbox.folderError ? mailbox.folderList.reload : threads.list.reload}
        />
      ) : isListing ? (
        <PaneLoading rows={5} label={t('mail.loadingFolder')} />
      ) : rows.length === 0 ? (
        <div className="flex min-h-0 flex-1 flex-col">
          <More nothing={<Nothing />} />
        </div>
      ) : (
        <div className={`min-h-0 flex-1 ${chosenIds.size ? 'mail-choosing' : ''}`} onKeyDownCapture={onKey}>
          <List
            label={t('mail.conversationQueue')}
            place={`mail ${projectId} ${mailbox.account?.id} ${mailbox.folder?.id} ${scope}`}
            rows={rows}
            nameOf={() => ''}
            rowHeight={rowHeightOf(density)}
            groupOf={(row) => (isThread(row) ? t(`mail.group.${mailThreadGroupKey(row, now)}`) : t('mail.draftsGroup'))}
            currentId={writing?.kind === 'new' ? writing.draftId : active?.id}
            onOpen={(row) => (isThread(row) ? void openThread(row) : actions.resume(row))}
            {...(mayWrite && {
              chosenIds,
              onChoose: (ids: ReadonlySet<string>) =>
                setChosenIds(new Set(visible.filter(({ id }) => ids.has(id)).map(({ id }) => id))),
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
                  projectId={projectId}
                  draft={drafts.replyDrafts.get(row.id)}
                  send={sendOf(drafts.replyDrafts.get(row.id)?.id)}
                  isTall={isTall}
                  canChoose={mayWrite}
                  now={now}
                />
              ) : (
                <DraftRow draft={row} send={sendOf(row.id)} isTall={isTall} now={now} />
              )
            }
          </List>
        </div>
      )}
    </>
  )
}
