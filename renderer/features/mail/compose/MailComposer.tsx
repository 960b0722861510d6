import { useQuery } from '@tanstack/react-query'
import { Clock, Trash2 } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { createMailDraft, getMailDraft } from '../../../api/mail-drafts.ts'
import type { MailDraft, MailOutboxItem, MailPerson } from '../../../api/mail-records.ts'
import { searchMailContacts } from '../../../api/mail.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useStore } from '../../../core/store.ts'
import { useFailureNews } from '../../../ui/behaviour/useFailureNews.ts'
import { Button } from '../../../ui/Button.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { AnchoredMenu } from '../../../ui/menu/AnchoredMenu.tsx'
import { AnchoredMenuItem } from '../../../ui/menu/AnchoredMenuItem.tsx'
import { waitingSendOf } from '../view/following.ts'
import type { Sending } from '../view/sending.ts'
import { useMail } from '../view/useMail.ts'
import { nameOfAccount } from '../logic/threads.ts'
import { useDraftFiles } from './attachments.ts'
import { ComposerBody, ComposerHead, ComposerPending } from './ComposerShell.tsx'
import { RECIPIENTS, type RecipientName } from './recipients.ts'
import { RecipientChipsField } from './RecipientChipsField.tsx'
import { formatSendTime } from './SendStatusBanner.tsx'
import type { DraftSession } from './session.ts'
import { discardDraft } from './sessions.ts'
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
  const { orgSlug, wsSlug } = useMail().place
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

/** Says of a draft that is on its way when it goes, and how to get it back. */
function OnItsWay({ waiting, onCallOff }: { waiting: MailOutboxItem | undefined; onCallOff(): Promise<void> }) {
  const t = useText()
  const [isBusy, setBusy] = useState(false)
  return (
    <Callout
      role="status"
      className="my-3"
      action={
        waiting && (
          <Button
            size="sm"
            variant="secondary"
            disabled={isBusy}
            onClick={() => {
              setBusy(true)
              void onCallOff().finally(() => setBusy(false))
            }}
          >
            {t('mail.callOff')}
          </Button>
        )
      }
    >
      {waiting ? t('mail.sendScheduled', { date: formatSendTime(waiting.scheduledFor!) }) : t('mail.draftLocked')}
    </Callout>
  )
}

function OpenDraft({ session, sending }: { session: DraftSession; sending: Sending }) {
  const t = useText()
  const { place, mailbox, words, setWriting, draftGone } = useMail()
  const state = useStore(session.state)
  const { fields, typed, isSending } = state
  const [waiting, setWaiting] = useState(() => waitingSendOf(place, session.id))
  const isLocked = state.isLocked || waiting !== undefined
  const isOff = isSending || isLocked
  const [showsCopies, setShowsCopies] = useState(
    fields.cc.length + fields.bcc.length > 0 || Boolean(typed.cc || typed.bcc),
  )
  /** A mail without people begins with them; the first one that is added must not take the person to the text. */
  const [beginsWithText] = useState(fields.to.length > 0)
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
    sending,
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
    await sendDraft(time, { kind: 'new', draftId: session.id })
  }
  const tellUndeleted = useFailureNews(setProblem, t('mail.discardDraft'))
  const discard = async () => {
    try {
      await discardDraft(place, session.id)
      draftGone(session.id)
      // Something else may be open by now.
      setWriting((now) => (now?.kind === 'new' && now.draftId === session.id ? null : now))
    } catch (failure) {
      tellUndeleted(safeErrorMessage(failure, t('mail.draftDiscardError')))
    }
  }
  const beginAnew = async () => {
    const { orgSlug, wsSlug, projectId } = place
    const draft = await createMailDraft(orgSlug, wsSlug, account!.id, projectId)
    session.moveTo(draft)
    draftGone(session.id)
    setWriting({ kind: 'new', draftId: draft.id, draft })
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
        {isLocked && (
          <OnItsWay
            waiting={waiting}
            onCallOff={async () => {
              try {
                await sending.callOff(waiting!)
                setWaiting(undefined)
              } catch (failure) {
                words.fail(failure, 'mail.sendError')
              }
            }}
          />
        )}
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
export default function MailComposer({
  draftId,
  draft,
  sending,
}: {
  draftId: string
  draft?: MailDraft
  sending: Sending
}) {
  const t = useText()
  const { place } = useMail()
  const { opened, retry } = useDraft(async () => draft ?? getMailDraft(place.orgSlug, place.wsSlug, draftId))
  if (opened.kind === 'open') return <OpenDraft session={opened.session} sending={sending} />
  return (
    <>
      <ComposerHead title={t('mail.compose')} detail={place.projectName} />
      <ComposerPending onRetry={retry} {...(opened.kind === 'failed' && { error: opened.error })} />
    </>
  )
}
