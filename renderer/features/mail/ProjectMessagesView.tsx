/*
 * Gathers the project's place and the user's rights into one context, stacks the mail providers
 * inside it and draws the mail page within them. The inner component reads those contexts and
 * picks what fills the page: a failure, a skeleton, the way to connect a mailbox, the settings, or
 * the thread list beside a reader. Filing a thread and making a card of it go through one set of
 * handlers, shared by the reader and the menus. The open thread and the message being written come
 * from the providers, while the card dialog is local state.
 */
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
import { SendStatus } from './compose/SendStatus.tsx'
import { MailAccountConnectChooser } from './connect/MailAccountConnectChooser.tsx'
import { useConnecting } from './connect/useConnecting.ts'
import { ThreadList } from './list/ThreadList.tsx'
import './mail.css'
import { MailShellSkeleton } from './MailShellSkeleton.tsx'
import { NoMailbox } from './NoMailbox.tsx'
import { MailPlaceContext, type MailPlace } from './place.ts'
import { CardDialog } from './reader/CardDialog.tsx'
import { MailThreadReader } from './reader/MailThreadReader.tsx'
import { TopBar } from './TopBar.tsx'
import { useMailActions } from './view/actions.ts'
import { DraftsProvider } from './view/drafts.tsx'
import { ListProvider, useOpenThread } from './view/list.tsx'
import { MailboxProvider, useMailbox } from './view/mailbox.tsx'
import { MenuLayer } from './view/MenuLayer.tsx'
import { useMailMenus } from './view/menus.ts'
import { ThreadsProvider, useThreadData } from './view/threads.tsx'
import { useSaid, useWords, WordsProvider } from './view/words.tsx'
import { useWriting, WritingProvider } from './view/writing.tsx'

/**
 * Both panels load on first use, so each needs a Suspense boundary above it where it is rendered.
 * The settings show a loading pane meanwhile; the composer's boundary has no fallback, so the
 * reader's place stays blank until it arrives.
 */
const MailSettingsPanel = lazy(() => import('./settings/MailSettingsPanel.tsx'))
const MailComposer = lazy(() => import('./compose/MailComposer.tsx'))

function Mail() {
  // The hooks down to the card state must stay above the early returns below, because React needs
  // the same hooks in the same order on each render.
  const t = useText()
  const words = useWords()
  const said = useSaid()
  const mailbox = useMailbox()
  const { isListing } = useThreadData()
  const { active, setActiveId, isReaderOpen, setReaderOpen } = useOpenThread()
  const { writing, afterLeaving } = useWriting()
  const actions = useMailActions()
  const menus = useMailMenus()
  const autoLink = useAutoLink()
  const connecting = useConnecting()
  const { settings } = connecting
  // The thread and the open flag are kept apart: closing sets just the flag, so CardDialog stays
  // mounted with its thread and can still be drawn while isOpen is false. A card for another
  // thread changes the key and starts a fresh dialog.
  const [cardOf, setCardOf] = useState<MailThread | null>(null)
  const [isCardOpen, setCardOpen] = useState(false)

  // The order of these three checks matters. A failed mailbox must not pass for one that is
  // loading, and an empty account list means "no mailbox" only once loading has ended.
  if (mailbox.error)
    return <PaneFailed description={safeErrorMessage(mailbox.error, t('mail.loadError'))} onRetry={mailbox.retry} />
  if (mailbox.isLoading) return <MailShellSkeleton label={t('mail.loading')} />
  if (!mailbox.accounts.length) return <NoMailbox connecting={connecting} />
  // The offer to file the sender's later mail comes only after the thread itself was filed. When
  // actions.link gives back nothing, the thread stays as it is and no offer is made.
  const link = async (thread: MailThread) => {
    const filed = await actions.link(thread)
    if (filed) autoLink.propose(thread.id, filed)
  }
  // Makes the thread the active one too, so a card asked for from a menu also brings its thread to
  // the reader, and clears earlier messages before the dialog opens.
  const makeCard = (thread: MailThread) => {
    setActiveId(thread.id)
    words.clear()
    setCardOf(thread)
    setCardOpen(true)
  }
  // Spread into both the reader and the menu layer, so either way in ends at the same card dialog
  // and the same filing offer. The wrapper around link drops its promise, as the callers expect no
  // answer.
  const handled = { actions, menus, onLink: (thread: MailThread) => void link(thread), onMakeCard: makeCard }
  // A connection that came to nothing goes before a word about what went well.
  const isReturn = connecting.returnError !== '' && (!said.error || said.isWarning)
  // Example: with a returnError and a said.error that is a real error, isReturn is false and
  // said.error shows. If said.error is a mere warning, or empty, returnError shows instead, in the
  // error tone. Closing the callout has to clear the same source that was shown, or the message
  // would stay; hence the two close handlers.
  const error = isReturn ? connecting.returnError : said.error
  // Loading or failed folders count as having them, so ThreadList is mounted in those states too.
  // The "no threads" pane is left for a folder list that is empty, settled and without an error.
  const hasFolders = mailbox.folders.length > 0 || mailbox.areFoldersLoading || mailbox.folderError
  return (
    <>
      <div className="mail-page relative flex flex-1 flex-col">
        <TopBar
          actions={actions}
          areSettingsOpen={settings !== null}
          onToggleSettings={() =>
            settings
              ? connecting.setSettings(null)
              : void afterLeaving(() => {
                  // Opening goes through afterLeaving because the settings take the place of list,
                  // reader and composer, and a message may be in the works there. Closing has
                  // nothing to leave and happens at once.
                  setReaderOpen(false)
                  // The account id is also the panel's key, so settings for another account start
                  // with fresh state.
                  connecting.setSettings({ accountId: mailbox.account?.id ?? '', focusesAgents: false })
                })
          }
          onAddMailbox={connecting.openDialog}
          onCompose={() => {
            // The composer is drawn only in the branch without settings, so a new message would
            // stay out of sight if they were left open.
            connecting.setSettings(null)
            void actions.compose()
          }}
        />
        {error && (
          <div className="shrink-0 px-4 pt-3">
            <Callout
              tone={said.isWarning && !isReturn ? 'warning' : 'error'}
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
          <div className="flex min-h-0 flex-1" data-reading={isReaderOpen || writing !== null || undefined}>
            <section aria-label={t('mail.conversationQueue')} className="mail-list flex min-h-0 flex-col">
              <ThreadList
                actions={actions}
                menus={menus}
                areKeysOff={Boolean(isCardOpen || connecting.dialog || menus.menu || menus.draftToDelete)}
              />
            </section>
            <section className="mail-reader flex min-h-0 min-w-0 flex-1 flex-col">
              {writing?.kind === 'new' ? (
                <Suspense>
                  <MailComposer key={writing.draftId} {...writing} />
                </Suspense>
              ) : active ? (
                <MailThreadReader key={active.id} thread={active} autoLink={autoLink} {...handled} />
              ) : isListing ? (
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
        <SendStatus />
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
    </>
  )
}

/** The mail of a project, beside its board. */
export default function ProjectMessagesView({ orgSlug, wsSlug, projectId, projectName }: Slots['projectMessages']) {
  // The rights are worked out once here and handed down in the place, so the components below read
  // flags such as mayWrite and need not know the permission names.
  const { can } = usePermissions()
  const { project } = useProjectData()
  const { showDocument } = useProjectPlace()
  const mayWrite = can('plugin.configure')
  // A project without a role for the user counts as owned: myRole undefined gives isOwner true,
  // 'owner' gives true, any other role gives false. Importing needs two rights at once, as
  // mayImport is false when either 'plugin.configure' or 'document.create' is lacking.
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
  // Mail is a component of its own because a hook sees just the providers above the component that
  // calls it. For the same reason the nesting order counts: a provider can read the ones outside
  // it, not those within, so moving one may break the hooks it uses.
  return (
    <MailPlaceContext value={place}>
      <WordsProvider>
        <MailboxProvider>
          <WritingProvider>
            <DraftsProvider>
              <ThreadsProvider>
                <ListProvider>
                  <Mail />
                </ListProvider>
              </ThreadsProvider>
            </DraftsProvider>
          </WritingProvider>
        </MailboxProvider>
      </WordsProvider>
    </MailPlaceContext>
  )
}
