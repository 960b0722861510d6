import { Forward, Reply as ReplyIcon, ReplyAll } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { createMailReplyDraft } from '../../../api/mail-drafts.ts'
import type { MailReplyMode, MailThread } from '../../../api/mail-records.ts'
import { UserFacingError } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useStore } from '../../../core/store.ts'
import { expectField } from '../../../ui/behaviour/expect-field.ts'
import { useIsShown } from '../../../ui/behaviour/useIsShown.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { sendAgainIfLost } from '../../../ui/forms/change-once.ts'
import { useRefresh } from '../data/threads.ts'
import { nameOfSender } from '../logic/messages.ts'
import { useMailPlace } from '../place.ts'
import { scrollToTop } from '../view/scroll.ts'
import { useDraftList } from '../view/drafts.tsx'
import { useWriting } from '../view/writing.tsx'
import { useDraftFiles } from './attachments.ts'
import { ComposerBody, ComposerHead, ComposerPending } from './ComposerShell.tsx'
import { answerSubject, latestThreadMessage, nameOfPerson, replyRecipients } from '../drafts/recipients.ts'
import { RecipientChipsField } from './RecipientChipsField.tsx'
import type { DraftSession } from '../drafts/session.ts'
import { useDraft } from './useDraft.ts'
import { useRecipients } from './useRecipients.ts'
import { useSend } from './useSend.ts'

const ICONS = { reply: <ReplyIcon />, replyAll: <ReplyAll />, forward: <Forward /> }

interface Props {
  thread: MailThread
  mode: MailReplyMode
}

interface OpenProps extends Props {
  session: DraftSession
  /** Opens the thread's draft anew. */
  onReopen(): void
}

function OpenReply({ session, thread, mode, onReopen }: OpenProps) {
  const t = useText()
  const place = useMailPlace()
  const { setWriting } = useWriting()
  const { draftSaved, draftGone } = useDraftList()
  const isShown = useIsShown()
  const state = useStore(session.state)
  const { fields, isSending, isLocked } = state
  const isForward = mode === 'forward'
  const newest = replyRecipients(thread, mode)
  const isSame = newest.length === fields.to.length && newest.every((address) => fields.to.includes(address))
  /** Who has written since this was begun to others. */
  const other = isSame || !newest.length ? '' : nameOfPerson(thread, newest[0]!)
  const [problem, setProblem] = useState('')
  const files = useDraftFiles(session, setProblem)
  const people = useRecipients(session, state)
  const refresh = useRefresh(place)
  const showAnswer = useEffectEvent(refresh)
  // Somebody else has sent it: it stands in the conversation by now.
  useEffect(() => {
    if (state.isSent) showAnswer()
  }, [state.isSent])
  const sendDraft = useSend({
    session,
    title: t(`mail.${mode}`),
    fallback: isForward ? 'mail.forwardError' : 'mail.replyError',
    onProblem: setProblem,
  })
  const send = async () => {
    if (files.isBusy || isSending || !people.commit('to')) return
    if (!session.state.get().fields.to.length) {
      if (isForward) people.refuse('to', t('mail.recipientRequired'))
      else setProblem(t('mail.nobodyToAnswer'))
      return
    }
    if (!session.bodyText().trim()) return setProblem(t('mail.bodyRequired'))
    await sendDraft(null, { threadId: thread.id, mode })
  }
  return (
    <>
      <ComposerHead
        icon={ICONS[mode]}
        title={t(`mail.${mode}`)}
        detail={t('mail.fromAddress', { email: thread.account.email })}
        state={state}
      />
      <div className="flex flex-1 flex-col px-4 [--ground:var(--quillon-surface)]">
        {isLocked && (
          <Callout role="status" className="my-3">
            {t(state.isSent ? 'mail.draftSent' : 'mail.draftLocked')}
          </Callout>
        )}
        {isForward ? (
          <RecipientChipsField
            {...people.fieldOf('to')}
            isDisabled={isSending || isLocked}
            takesFocus
            onPendingChange={(text) => {
              session.setTyped('to', text)
              people.refuse('to', undefined)
            }}
          />
        ) : (
          <div className="flex min-h-10 flex-wrap items-center gap-x-2 border-b border-line py-1.5">
            <span className="w-14 shrink-0 text-xs text-muted">{t('mail.to')}</span>
            <span className={`min-w-0 flex-1 wrap-anywhere select-text ${fields.to.length ? '' : 'text-warning'}`}>
              {fields.to.join(', ') || t('mail.nobodyToAnswer')}
            </span>
            {other && (
              <p role="status" className="flex basis-full flex-wrap items-center gap-x-3 pl-16 text-warning">
                {t('mail.otherWroteLast', { name: other })}
                <Button
                  variant="ghost"
                  size="sm"
                  className="-mx-3"
                  disabled={isSending || isLocked}
                  onClick={() => session.setFields({ to: newest })}
                >
                  {t('mail.answerInstead', { name: other })}
                </Button>
              </p>
            )}
          </div>
        )}
        <p className="flex min-h-10 items-center gap-2 border-b border-line">
          <span className="w-14 shrink-0 text-xs text-muted">{t('mail.subject')}</span>
          <span className="min-w-0 truncate">{fields.subject}</span>
        </p>
        {isForward && <Forwarded thread={thread} />}
        <ComposerBody
          session={session}
          state={state}
          files={files}
          placeholder={t(isForward ? 'mail.forwardBodyPlaceholder' : 'mail.replyBodyPlaceholder')}
          takesFocus={!isForward}
          problem={problem}
          onProblem={setProblem}
          onTemplate={(template) => session.replaceBody(template, isForward ? template.subject : undefined)}
          onGone={async (keepsText) => {
            if (keepsText) {
              const { orgSlug, wsSlug, projectId } = place
              const draft = await createMailReplyDraft(orgSlug, wsSlug, thread.id, projectId, mode)
              // A conversation has one draft of a kind: until this one is out, there is no other.
              if (draft.id === session.id) throw new UserFacingError(t('mail.draftLocked'))
              if (isShown()) expectField()
              session.moveTo(draft)
              // Its writer may have gone on, and finds it in the list.
              draftSaved(draft)
              onReopen()
            } else {
              session.end()
              setWriting(null)
            }
            draftGone(session.id)
          }}
          onReopen={onReopen}
          onSend={() => void send()}
          sendLabel={t('mail.send')}
        />
      </div>
    </>
  )
}

/** What the cloud adds to a mail that is forwarded. */
function Forwarded({ thread }: { thread: MailThread }) {
  const t = useText()
  const message = latestThreadMessage(thread)
  if (!message) return null
  const name = nameOfSender(message) || t('mail.unknownSender')
  return (
    <p className="border-b border-line py-2 pl-16 text-xs text-muted">
      {t(message.hasAttachments ? 'mail.forwardedWithFiles' : 'mail.forwarded', { name })}
    </p>
  )
}

/** An answer below its thread. Give it the thread and the mode as `key`. */
export default function MailReplyComposer(props: Props) {
  const { thread, mode } = props
  const t = useText()
  const place = useMailPlace()
  const frame = useRef<HTMLElement>(null)
  const { opened, reopen } = useDraft(
    // There is one for each kind of answer, so that a lost call may go out twice.
    () => sendAgainIfLost(() => createMailReplyDraft(place.orgSlug, place.wsSlug, thread.id, place.projectId, mode)),
    (session) => {
      const { fields } = session.state.get()
      const people = replyRecipients(thread, mode)
      // What was begun to somebody stays theirs, whoever has written since.
      const isBegun = fields.to.length > 0 && session.bodyText().trim() !== ''
      const to = isBegun || !people.length ? fields.to : people
      const prefix = t(mode === 'forward' ? 'mail.forwardSubjectPrefix' : 'mail.replySubjectPrefix')
      const subject = fields.subject || answerSubject(prefix, thread.subject)
      if (subject !== fields.subject || to.join() !== fields.to.join()) session.setFields({ to, subject })
    },
  )
  const isOpen = opened.kind === 'open'
  useEffect(() => {
    const shown = requestAnimationFrame(() => scrollToTop(frame.current))
    return () => cancelAnimationFrame(shown)
  }, [isOpen])
  return (
    <section
      ref={frame}
      aria-label={t(`mail.${mode}`)}
      className="flex min-h-80 flex-col rounded-xl border border-line-strong bg-surface"
    >
      {isOpen ? (
        <OpenReply key={opened.attempt} {...props} session={opened.session} onReopen={reopen} />
      ) : (
        <>
          <ComposerHead
            icon={ICONS[mode]}
            title={t(`mail.${mode}`)}
            detail={t('mail.fromAddress', { email: thread.account.email })}
          />
          <ComposerPending onRetry={reopen} {...(opened.kind === 'failed' && { error: opened.error })} />
        </>
      )}
    </section>
  )
}
