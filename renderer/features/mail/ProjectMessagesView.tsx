import { MailOpen } from 'lucide-react'
import { lazy, Suspense, useState } from 'react'
import type { MailThread } from '../../api/mail-records.ts'
import { usePermissions } from '../../contexts/permissions.ts'
import { safeErrorMessage } from '../../core/errors.ts'
import type { Slots } from '../../core/features.ts'
import { useText } from '../../core/i18n.ts'
import { Callout } from '../../ui/layout/Callout.tsx'
import { Modal } from '../../ui/Modal.tsx'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../ui/layout/PaneState.tsx'
import { Spinner } from '../../ui/Spinner.tsx'
import { useProjectData, useProjectPlace } from '../projects/public.ts'
import { useAutoLink } from './ai/useAutoLink.ts'
import { SendStatusBanner } from './compose/SendStatusBanner.tsx'
import { MailAccountConnectChooser } from './connect/MailAccountConnectChooser.tsx'
import { useConnecting } from './connect/useConnecting.ts'
import { ThreadList } from './list/ThreadList.tsx'
import { isFiledHere } from './logic/threads.ts'
import './mail.css'
import { MailShellSkeleton } from './MailShellSkeleton.tsx'
import { NoMailbox } from './NoMailbox.tsx'
import { MailPlaceContext, useMailPlace, type MailPlace } from './place.ts'
import { CardDialog } from './reader/CardDialog.tsx'
import { MailThreadReader } from './reader/MailThreadReader.tsx'
import { TopBar } from './TopBar.tsx'
import { useMailActions } from './view/actions.ts'
import { useMailKeys } from './view/keys.ts'
import { MenuLayer } from './view/MenuLayer.tsx'
import { useMailMenus } from './view/menus.ts'
import { useSending } from './view/sending.ts'
import { MailViewContext, useMailView } from './view/useMail.ts'

const MailSettingsPanel = lazy(() => import('./settings/MailSettingsPanel.tsx'))
const MailComposer = lazy(() => import('./compose/MailComposer.tsx'))

const MODES = { r: 'reply', a: 'replyAll', f: 'forward' } as const

function Mail() {
  const t = useText()
  const place = useMailPlace()
  const view = useMailView(place)
  const actions = useMailActions(view)
  const menus = useMailMenus()
  const sending = useSending(view)
  const autoLink = useAutoLink(view)
  const connecting = useConnecting(view)
  const { settings } = connecting
  const [cardOf, setCardOf] = useState<MailThread | null>(null)
  const [isCardOpen, setCardOpen] = useState(false)
  const { mailbox, words, active, visible, writing } = view

  const step = (by: 1 | -1) => {
    const next = visible[visible.findIndex(({ id }) => id === active?.id) + by]
    if (!active || !next || writing) return false
    view.setActiveId(next.id)
    view.setReaderOpen(true)
    return true
  }
  const isOff = Boolean(writing || settings || isCardOpen || connecting.dialog || menus.menu || menus.draftToDelete)
  const onKey = useMailKeys(isOff, (letter) => {
    if (letter === 'j' || letter === 'k') return step(letter === 'j' ? 1 : -1)
    const mode = MODES[letter as keyof typeof MODES]
    if (!mode || !active || !place.mayWrite || !isFiledHere(active, place.projectId)) return false
    view.openReply(mode, active)
    return true
  })

  if (mailbox.error)
    return <PaneFailed description={safeErrorMessage(mailbox.error, t('mail.loadError'))} onRetry={mailbox.retry} />
  if (mailbox.isLoading) return <MailShellSkeleton label={t('mail.loading')} />
  if (!mailbox.accounts.length)
    return (
      <MailViewContext value={view}>
        <NoMailbox connecting={connecting} />
      </MailViewContext>
    )
  const link = async (thread: MailThread) => {
    const filed = await actions.link(thread)
    if (filed) autoLink.propose(thread.id, filed)
  }
  const makeCard = (thread: MailThread) => {
    view.setActiveId(thread.id)
    words.clear()
    setCardOf(thread)
    setCardOpen(true)
  }
  const handled = { actions, menus, onLink: (thread: MailThread) => void link(thread), onMakeCard: makeCard }
  // A connection that came to nothing goes before a word about what went well.
  const isReturn = connecting.returnError !== '' && (!words.error || words.isWarning)
  const error = isReturn ? connecting.returnError : words.error
  const hasFolders = mailbox.folders.length > 0 || mailbox.areFoldersLoading || mailbox.folderError
  return (
    <MailViewContext value={view}>
      <div className="mail-page relative flex min-h-0 flex-1 flex-col">
        <TopBar
          actions={actions}
          areSettingsOpen={settings !== null}
          onToggleSettings={() =>
            settings
              ? connecting.setSettings(null)
              : void view.afterLeaving(() => {
                  view.setReaderOpen(false)
                  connecting.setSettings({ accountId: mailbox.account?.id ?? '', focusesAgents: false })
                })
          }
          onAddMailbox={connecting.openDialog}
          onCompose={() => {
            connecting.setSettings(null)
            void actions.compose()
          }}
        />
        {error && (
          <div className="shrink-0 px-4 pt-3">
            <Callout
              tone={words.isWarning && !isReturn ? 'warning' : 'error'}
              role="alert"
              onClose={isReturn ? connecting.forgetReturnError : () => words.setError('')}
            >
              {error}
            </Callout>
          </div>
        )}
        {settings ? (
          <Suspense fallback={<PaneLoading />}>
            <MailSettingsPanel key={settings.accountId} {...settings} connecting={connecting} />
          </Suspense>
        ) : hasFolders ? (
          <div className="flex min-h-0 flex-1" data-reading={view.isReaderOpen || writing !== null || undefined}>
            <section aria-label={t('mail.conversationQueue')} className="mail-list flex min-h-0 flex-col">
              <ThreadList actions={actions} menus={menus} onKey={onKey} />
            </section>
            <section className="mail-reader flex min-h-0 min-w-0 flex-1 flex-col">
              {writing?.kind === 'new' ? (
                <Suspense>
                  <MailComposer key={writing.draftId} {...writing} sending={sending} />
                </Suspense>
              ) : active ? (
                <MailThreadReader
                  key={active.id}
                  thread={active}
                  sending={sending}
                  autoLink={autoLink}
                  onStep={step}
                  {...handled}
                />
              ) : view.isListing ? (
                <PaneEmpty
                  icon={<Spinner size={20} />}
                  title={t('mail.loadingFolder')}
                  description={t('mail.loadingBackgroundHint')}
                />
              ) : (
                <PaneEmpty
                  icon={<MailOpen aria-hidden />}
                  title={t('mail.selectConversation')}
                  description={t('mail.selectConversationHint')}
                />
              )}
            </section>
          </div>
        ) : (
          <PaneEmpty title={t('mail.noThreads')} description={t('mail.noThreadsHint')} />
        )}
        <SendStatusBanner sending={sending} />
      </div>
      <Modal isOpen={connecting.dialog !== null} title={t('mail.connect.title')} onClose={connecting.closeDialog}>
        <MailAccountConnectChooser
          key={connecting.dialog?.email}
          email={connecting.dialog?.email}
          error={connecting.error}
          onOAuth={connecting.chosen}
          onConnected={connecting.connected}
        />
      </Modal>
      <MenuLayer {...handled} />
      {cardOf && <CardDialog key={cardOf.id} thread={cardOf} isOpen={isCardOpen} onClose={() => setCardOpen(false)} />}
    </MailViewContext>
  )
}

/** The mail of a project, beside its board. */
export default function ProjectMessagesView({ orgSlug, wsSlug, projectId, projectName }: Slots['projectMessages']) {
  const { can } = usePermissions()
  const { project } = useProjectData()
  const { showDocument } = useProjectPlace()
  const mayWrite = can('plugin.configure')
  const place: MailPlace = {
    orgSlug,
    wsSlug,
    projectId,
    projectName,
    isOwner: !project.myRole || project.myRole === 'owner',
    mayWrite,
    mayConnect: can('plugin.install'),
    mayAddCards: can('task.create'),
    mayImport: mayWrite && can('document.create'),
    openDocument: showDocument,
  }
  return (
    <MailPlaceContext value={place}>
      <Mail />
    </MailPlaceContext>
  )
}
