import { useQuery } from '@tanstack/react-query'
import { Clock, Trash2 } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { createMailDraft, getMailDraft } from '../../../api/mail-drafts.ts'
import type { MailDraft, MailPerson } from '../../../api/mail-records.ts'
import { searchMailContacts } from '../../../api/mail.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useStore } from '../../../core/store.ts'
import { expectField } from '../../../ui/behaviour/expect-field.ts'
import { useFailureNews } from '../../../ui/behaviour/useFailureNews.ts'
import { useIsShown } from '../../../ui/behaviour/useIsShown.ts'
import { Button } from '../../../ui/Button.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { AnchoredMenu } from '../../../ui/menu/AnchoredMenu.tsx'
import { AnchoredMenuItem } from '../../../ui/menu/AnchoredMenuItem.tsx'
import { nameOfAccount } from '../logic/threads.ts'
import { useMailPlace } from '../place.ts'
import { undoSend } from '../sends/follow.ts'
import { forgetSend, isPlanned, sends, type Send } from '../sends/sends.ts'
import { useDraftList } from '../view/drafts.tsx'
import { useMailbox } from '../view/mailbox.tsx'
import { useWords } from '../view/words.tsx'
import { useWriting, type Writing } from '../view/writing.tsx'
import { useDraftFiles } from './attachments.ts'
import { ComposerBody, ComposerHead, ComposerPending } from './ComposerShell.tsx'
import { RECIPIENTS, type RecipientName } from '../drafts/recipients.ts'
import { RecipientChipsField } from './RecipientChipsField.tsx'
import { formatSendTime } from './SendStatus.tsx'
import type { DraftSession } from '../drafts/session.ts'
import { discardDraft } from '../drafts/sessions.ts'
import { useDraft } from './useDraft.ts'
import { useRecipients } from './useRecipients.ts'
import { useSend } from './useSend.ts'

const SEARCH_MS = 180
const LONGEST_SUBJECT = 998
const HOUR = 3600_000
const ATTACHMENT_MENTION_PATTERN =
  /(?<![\p{L}\p{N}_])(pi[eè]ce\s+jointe|ci-joint|attach(?:ed|ment)|joint(?:e|es|s)?)(?![\p{L}\p{N}_])/iu

function tomorrowMorning() {
  const date = new Date()
  date.setDate(date.getDate() + 1)
  date.setHours(9, 0, 0, 0)
  return date.toISOString()
}

/** People of the mailbox whose name or address holds what is typed. */
function useContacts(accountId: string, text: string): MailPerson[] {
  const { orgSlug, wsSlug } = useMailPlace()
  const wanted = text.trim()
  const [asked, setAsked] = useState('')
  useEffect(() => {
    const timer = setTimeout(() => setAsked(wanted), SEARCH_MS)
    return () => clearTimeout(timer)
  }, [wanted])
  const isLongEnough = asked.length >= 2 && wanted.length >= 2
  const { data } = useQuery({
    queryKey: ['mail', orgSlug, wsSlug, 'contacts', accountId, asked],
    queryFn: () => searchMailContacts(orgSlug, wsSlug, accountId, asked),
    enabled: isLongEnough && Boolean(accountId),
  })
  return (isLongEnough && data) || []
}

function ScheduleButton({
  time,
  onChange,
  isDisabled,
}: {
  time: string | null
  onChange(time: string | null): void
  isDisabled: boolean
}) {
  const t = useText()
  const button = useRef<HTMLButtonElement>(null)
  const [isOpen, setOpen] = useState(false)
  const choose = (next: string | null) => {
    onChange(next)
    setOpen(false)
  }
  return (
    <>
      <IconButton
        ref={button}
        icon={<Clock />}
        label={t('mail.scheduleSend')}
        aria-haspopup="menu"
        aria-expanded={isOpen}
        selected={time !== null}
        disabled={isDisabled}
        onClick={() => setOpen(!isOpen)}
      />
      {isOpen && (
        <AnchoredMenu label={t('mail.scheduleSend')} anchorRef={button} className="w-56" onClose={() => setOpen(false)}>
          <AnchoredMenuItem
            label={t('mail.scheduleOneHour')}
            onPick={() => choose(new Date(Date.now() + HOUR).toISOString())}
          />
          <AnchoredMenuItem label={t('mail.scheduleTomorrowMorning')} onPick={() => choose(tomorrowMorning())} />
          {time && <AnchoredMenuItem label={t('mail.scheduleClear')} onPick={() => choose(null)} />}
        </AnchoredMenu>
      )}
    </>
  )
}

/** Says of a mail for later when it goes out, and how to get it back where it was planned. */
function OnItsWay({ planned, isSent }: { planned: Send | undefined; isSent: boolean }) {
  const t = useText()
  const words = useWords()
  const [isBusy, setBusy] = useState(false)
  const callOff = async (send: Send) => {
    setBusy(true)
    try {
      if (await undoSend(send)) forgetSend(send.key)
    } catch (failure) {
      words.fail(failure, 'mail.undoError')
    }
    setBusy(false)
  }
  return (
    <Callout
      role="status"
      className="my-3"
      action={
        planned && (
          <Button size="sm" variant="secondary" disabled={isBusy} onClick={() => void callOff(planned)}>
            {t('mail.callOff')}
          </Button>
        )
      }
    >
      {planned
        ? t('mail.sendScheduled', { date: formatSendTime(planned.scheduledFor!) })
        : t(isSent ? 'mail.draftSent' : 'mail.draftLocked')}
    </Callout>
  )
}

function OpenDraft({ session, onReopen }: { session: DraftSession; onReopen(): void }) {
  const t = useText()
  const place = useMailPlace()
  const mailbox = useMailbox()
  const { setWriting } = useWriting()
  const { draftSaved, draftGone } = useDraftList()
  const isShown = useIsShown()
  const isThis = (now: Writing | null) => now?.kind === 'new' && now.draftId === session.id
  const state = useStore(session.state)
  const { fields, typed, isSending } = state
  const planned = useStore(sends).find((send) => send.draftId === session.id && isPlanned(send))
  const isLocked = state.isLocked || planned !== undefined
  const isOff = isSending || isLocked
  const [showsCopies, setShowsCopies] = useState(
    fields.cc.length + fields.bcc.length > 0 || Boolean(typed.cc || typed.bcc),
  )
  /**
   * A mail without people begins with them, unless its words were just being typed; the first one that is added must not
   * take the person to the text.
   */
  const [beginsWithText] = useState(fields.to.length > 0 || state.shown.version > 0)
  const [time, setTime] = useState<string | null>(null)
  const [problem, setProblem] = useState('')
  const [isWarned, setWarned] = useState(false)
  const [isDiscarding, setDiscarding] = useState(false)
  const files = useDraftFiles(session, (next) => {
    setProblem(next)
    setWarned(false)
  })
  // Not always the one that is open: a sent mail can be undone from another.
  const account = mailbox.accounts.find(({ id }) => id === session.accountId) ?? mailbox.account
  const contacts = useContacts(account?.id ?? '', typed.to)
  const people = useRecipients(session, state)
  const sendDraft = useSend({
    session,
    title: t('mail.compose'),
    fallback: 'mail.sendError',
    onProblem: setProblem,
  })
  const send = async () => {
    if (files.isBusy || isOff || !RECIPIENTS.every(people.commit)) return
    const { to, subject } = session.state.get().fields
    if (!to.length) return people.refuse('to', t('mail.recipientRequired'))
    if (!subject.trim()) return setProblem(t('mail.subjectRequired'))
    const text = session.bodyText()
    if (!text.trim()) return setProblem(t('mail.bodyRequired'))
    if (!state.attachments.length && !isWarned && ATTACHMENT_MENTION_PATTERN.test(`${subject} ${text}`)) {
      setWarned(true)
      return setProblem(t('mail.missingAttachmentWarning'))
    }
    await sendDraft(time, null)
  }
  const tellUndeleted = useFailureNews(setProblem, t('mail.discardDraft'))
  const discard = async () => {
    try {
      if (!(await session.mayBeDiscarded())) return setDiscarding(false)
      await discardDraft(place, session.id)
      draftGone(session.id)
      // Something else may be open by now.
      setWriting((now) => (isThis(now) ? null : now))
    } catch (failure) {
      tellUndeleted(safeErrorMessage(failure, t('mail.draftDiscardError')))
    }
  }
  const beginAnew = async () => {
    const { orgSlug, wsSlug, projectId } = place
    const draft = await createMailDraft(orgSlug, wsSlug, account!.id, projectId)
    if (isShown()) expectField()
    session.moveTo(draft)
    draftGone(session.id)
    draftSaved(draft)
    // Something else may be open by now.
    setWriting((now) => (isThis(now) ? { kind: 'new', draftId: draft.id, draft } : now))
  }
  const field = (name: RecipientName) => (
    <RecipientChipsField
      key={name}
      {...people.fieldOf(name)}
      isDisabled={isOff}
      takesFocus={name === 'to' && !beginsWithText}
      {...(name === 'to' && {
        suggestions: contacts.filter(({ email }) => email && !fields.to.includes(email.toLowerCase())),
        onSuggestion: ({ email }: MailPerson) => people.add('to', [email]),
      })}
    >
      {name === 'to' && !showsCopies && (
        <Button variant="ghost" size="sm" className="px-2!" disabled={isOff} onClick={() => setShowsCopies(true)}>
          {t('mail.showCcBcc')}
        </Button>
      )}
    </RecipientChipsField>
  )
  return (
    <>
      <ComposerHead title={t('mail.compose')} detail={place.projectName} state={{ ...state, isLocked }} />
      <div className="relative flex min-h-0 flex-1 flex-col overflow-y-auto px-6 [--ground:var(--quillon-bg)] max-sm:px-4">
        {isLocked && <OnItsWay planned={planned} isSent={state.isSent} />}
        <div className="flex min-h-10 items-center gap-2 border-b border-line">
          <span className="w-14 shrink-0 text-xs text-muted">{t('mail.from')}</span>
          <span className="truncate">{account && nameOfAccount(account)}</span>
          <span className="truncate text-muted">{account?.email}</span>
        </div>
        {field('to')}
        {showsCopies && (
          <>
            {field('cc')}
            {field('bcc')}
          </>
        )}
        <label className="flex min-h-10 items-center gap-2 border-b border-line">
          <span className="w-14 shrink-0 text-xs text-muted">{t('mail.subject')}</span>
          <input
            value={fields.subject}
            maxLength={LONGEST_SUBJECT}
            disabled={isOff}
            placeholder={t('mail.subjectPlaceholder')}
            className="h-8 min-w-0 flex-1 bg-transparent font-medium outline-none placeholder:font-normal placeholder:text-faint"
            onChange={({ currentTarget }) => {
              if (problem) setProblem('')
              session.setFields({ subject: currentTarget.value })
            }}
          />
        </label>
        <ComposerBody
          session={session}
          state={{ ...state, isLocked }}
          files={files}
          placeholder={t('mail.bodyPlaceholder')}
          takesFocus={beginsWithText}
          problem={problem}
          onProblem={setProblem}
          onTemplate={(template) => session.replaceBody(template, template.subject)}
          onGone={async (keepsText) => {
            if (keepsText) return beginAnew()
            if (!isLocked) return discard()
            session.end()
            setWriting(null)
          }}
          onReopen={onReopen}
          onSend={() => void send()}
          sendLabel={t(time ? 'mail.scheduleSend' : 'mail.send')}
          tools={<ScheduleButton time={time} onChange={setTime} isDisabled={isOff} />}
          end={
            isDiscarding ? (
              <>
                <Button variant="danger" size="sm" onClick={() => void discard()}>
                  {t('mail.confirmDiscard')}
                </Button>
                <Button variant="ghost" size="sm" autoFocus onClick={() => setDiscarding(false)}>
                  {t('common.cancel')}
                </Button>
              </>
            ) : (
              <IconButton
                icon={<Trash2 />}
                label={t('mail.discardDraft')}
                disabled={isOff}
                onClick={() => setDiscarding(true)}
              />
            )
          }
        />
      </div>
    </>
  )
}

/** A mail to somebody, in place of the reader. Give it the draft's id as `key`. */
export default function MailComposer({ draftId, draft }: { draftId: string; draft?: MailDraft }) {
  const t = useText()
  const place = useMailPlace()
  const { opened, reopen } = useDraft(async (isFirst) =>
    isFirst && draft ? draft : getMailDraft(place.orgSlug, place.wsSlug, draftId),
  )
  if (opened.kind === 'open') return <OpenDraft key={opened.attempt} session={opened.session} onReopen={reopen} />
  return (
    <>
      <ComposerHead title={t('mail.compose')} detail={place.projectName} />
      <ComposerPending onRetry={reopen} {...(opened.kind === 'failed' && { error: opened.error })} />
    </>
  )
}
