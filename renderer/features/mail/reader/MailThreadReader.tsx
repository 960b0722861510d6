/*
 * Shows one conversation: header, notices, messages and, while a reply to it is being written, the
 * composer. The details, bodies and attachments come from one hook, which also reports fresh
 * values back to the list of threads. The messages are drawn through `LongRows`, each with its own
 * body and the attachments that carry its id. Failures appear above the messages with a way to try
 * again, and what is already loaded stays on the page.
 */
import { lazy, Suspense } from 'react'
import type { MailThread } from '../../../api/mail-records.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { LongRows } from '../../../ui/LongRows.tsx'
import { AnalysisSection } from '../ai/AnalysisSection.tsx'
import { SenderAutoLinkSuggestion } from '../ai/SenderAutoLinkSuggestion.tsx'
import { Suggestions, useSuggestions } from '../ai/Suggestions.tsx'
import { useAnalysis } from '../ai/useAnalysis.ts'
import type { AutoLink } from '../ai/useAutoLink.ts'
import { useThreadDetail } from '../data/thread.ts'
import { useMailPlace } from '../place.ts'
import type { MailActions } from '../view/actions.ts'
import type { MailMenus } from '../view/menus.ts'
import { useThreadData } from '../view/threads.tsx'
import { useWriting } from '../view/writing.tsx'
import { useAttachments } from './Attachments.tsx'
import { Message } from './Message.tsx'
import { ReaderHeader } from './ReaderHeader.tsx'

/**
 * Loaded when a reply is first shown, so reading mail does not wait for the editor. Its `key`
 * below is the mode: going from reply to forward mounts a new composer.
 */
const MailReplyComposer = lazy(() => import('../compose/MailReplyComposer.tsx'))

/** What a message takes until somebody comes near it. */
const MESSAGE_HEIGHT = 240

/**
 * `onLink` and `onMakeCard` receive the thread, because what they open lives outside this reader;
 * the header gets versions already bound to it.
 */
interface Props {
  autoLink: AutoLink
  thread: MailThread
  actions: MailActions
  menus: MailMenus
  onLink(thread: MailThread): void
  onMakeCard(thread: MailThread): void
}

/** One conversation. Give it the thread's id as `key`: it opens at its top, and nothing of another one shows here. */
export function MailThreadReader({ thread, actions, menus, autoLink, onLink, onMakeCard }: Props) {
  const t = useText()
  const place = useMailPlace()
  const { threads } = useThreadData()
  const { writing } = useWriting()
  // Carries what the details say about unread count, messages and date over to the list, so that
  // both show the same. A missing date is left out of the change altogether; handing it over as
  // undefined could wipe the one the list sorts by.
  const detail = useThreadDetail(place, thread, ({ id, unreadCount, lastMessageAt, messages }) =>
    threads.changeThread(id, { unreadCount, messages, ...(lastMessageAt && { lastMessageAt }) }),
  )
  // Called once here and not in each message, so one download at a time holds for the whole
  // conversation. It needs `changeAttachment` from the details above to mark an imported file.
  const work = useAttachments(thread, detail.changeAttachment)
  const suggestions = useSuggestions(place, thread)
  // The callback fetches the suggestions again, since an analysis may bring new ones. That is why
  // the suggestions are set up first.
  const analysis = useAnalysis(thread.id, () => void suggestions.refetch())
  // Details and bodies share one callout and one retry. If both fail, the error of the details
  // wins, and the fallback text below is chosen in the same order. Attachments have a callout of
  // their own, so their failure hides neither.
  const failure = detail.detailError ?? detail.bodyError
  return (
    <div
      role="region"
      aria-label={thread.subject || t('mail.noSubject')}
      tabIndex={-1}
      className="flex min-h-0 flex-1 flex-col outline-none"
    >
      <ReaderHeader
        thread={thread}
        actions={actions}
        menus={menus}
        onLink={() => onLink(thread)}
        onMakeCard={() => onMakeCard(thread)}
        onAnalyze={() => void analysis.ask()}
        isAnalyzing={analysis.isWorking}
      />
      <div data-mail-scroller className="relative min-h-0 flex-1 overflow-y-auto px-6 py-4 max-sm:px-3">
        <div className="grid gap-3">
          {autoLink.offer?.threadId === thread.id && <SenderAutoLinkSuggestion autoLink={autoLink} />}
          <AnalysisSection analysis={analysis} />
          <Suggestions thread={thread} suggestions={suggestions} />
          {failure && (
            <RetryCallout onRetry={detail.retry} isRetrying={detail.isRetrying}>
              {safeErrorMessage(failure, t(detail.detailError ? 'mail.threadRefreshError' : 'mail.bodyLoadError'))}
            </RetryCallout>
          )}
          {detail.filesError && (
            <RetryCallout onRetry={detail.retryFiles}>
              {safeErrorMessage(detail.filesError, t('mail.attachmentsError'))}
            </RetryCallout>
          )}
          <ul className="grid gap-3">
            <LongRows items={detail.messages} idOf={({ id }) => id} rowHeight={MESSAGE_HEIGHT}>
              {(message) => (
                <li>
                  <Message
                    thread={thread}
                    message={message}
                    body={detail.bodies.get(message.id)}
                    isLoading={detail.areBodiesLoading}
                    files={detail.attachments.filter(({ messageId }) => messageId === message.id)}
                    areFilesLoading={detail.areFilesLoading}
                    work={work}
                  />
                </li>
              )}
            </LongRows>
          </ul>
          {writing?.kind === 'reply' && writing.thread.id === thread.id && (
            <Suspense>
              <MailReplyComposer key={writing.mode} thread={thread} mode={writing.mode} />
            </Suspense>
          )}
        </div>
      </div>
    </div>
  )
}
