import { Send, X } from 'lucide-react'
import { lazy, Suspense, useRef, useState, type DragEvent, type ReactNode } from 'react'
import type { MailReplyTemplate } from '../../../api/mail-drafts.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneFailed } from '../../../ui/layout/PaneState.tsx'
import { Skeleton } from '../../../ui/Skeleton.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { usePoll } from '../data/poll.ts'
import { useWords } from '../view/words.tsx'
import { useWriting } from '../view/writing.tsx'
import { AttachButtons, AttachedFiles } from './AttachmentBar.tsx'
import type { DraftFiles } from './attachments.ts'
import { DraftChoice, DraftNotices, GONE } from './Notices.tsx'
import { SaveState } from './SaveState.tsx'
import type { DraftSession, DraftState } from '../drafts/session.ts'
import { TemplatePicker } from './TemplatePicker.tsx'

const LOOK_MS = 10_000

const MailRichTextEditor = lazy(() => import('./MailRichTextEditor.tsx'))

export function ComposerPending({ error, onRetry }: { error?: string; onRetry(): void }) {
  const t = useText()
  if (error) return <PaneFailed description={error} onRetry={onRetry} />
  return (
    <p role="status" className="flex flex-1 items-center justify-center gap-2 p-6 text-xs text-muted">
      <Spinner />
      {t('mail.draftLoading')}
    </p>
  )
}

interface HeadProps {
  title: string
  icon?: ReactNode
  detail: string
  state?: DraftState | undefined
}

export function ComposerHead({ title, icon, detail, state }: HeadProps) {
  const t = useText()
  const { leaveWriting } = useWriting()
  return (
    <header className="@container flex min-h-14 shrink-0 items-center gap-3 border-b border-line pr-4 pl-6 max-sm:pl-4">
      {icon && <span className="shrink-0 text-muted [&_svg]:size-4">{icon}</span>}
      <div className="min-w-0 flex-1">
        <h2 className="truncate text-base leading-5 font-semibold">{title}</h2>
        <p className="truncate text-xs leading-4 text-muted">{detail}</p>
      </div>
      {state && <SaveState {...state} />}
      <IconButton
        icon={<X />}
        label={t('mail.closeKeepDraft')}
        tooltipPosition="bottom"
        disabled={state?.isSending ?? false}
        onClick={() => void leaveWriting()}
      />
    </header>
  )
}

interface Props {
  session: DraftSession
  state: DraftState
  files: DraftFiles
  placeholder: string
  takesFocus: boolean
  /** What keeps the mail from being sent, in words. */
  problem: string
  onProblem(problem: string): void
  onTemplate(template: MailReplyTemplate): void
  /** The draft was deleted elsewhere: its text goes on in a new one, or goes too. */
  onGone(keepsText: boolean): Promise<void>
  /** Opens the draft anew, which has another text by now. */
  onReopen(): void
  onSend(): void
  sendLabel: string
  /** Beside the send button. */
  tools?: ReactNode
  /** The end of the line. */
  end?: ReactNode
}

/** What a new mail and an answer have in common: the text, what goes along, and the way out. */
export function ComposerBody({ session, state, files, placeholder, takesFocus, problem, ...props }: Props) {
  const t = useText()
  const { shown, isSending, isLocked, attachments } = state
  const isOff = isSending || isLocked
  const words = useWords()
  const [isDragging, setDragging] = useState(false)
  const [toolbar, setToolbar] = useState<HTMLElement | null>(null)
  const [isGoingOn] = useState(shown.version > 0)
  usePoll(!isOff && !state.isGone, LOOK_MS, session.look)
  const goingOn = useRef<Promise<void> | null>(null)
  const leaveGone = async (keepsText: boolean) => {
    const hasText = session.bodyText().trim() !== ''
    await props.onGone(keepsText)
    if (!keepsText) return
    const why = state.isGone ? t(GONE[state.isGone].tells) : ''
    const names = attachments.map(({ name }) => name).join(', ')
    const told = names ? t('mail.filesNotAttached', { why, names }) : hasText && why
    if (told) words.warn(told)
  }
  const onDrag = (event: DragEvent) => {
    if (!event.dataTransfer.types.includes('Files')) return
    event.preventDefault()
    setDragging(!isOff)
  }
  return (
    <>
      <DraftChoice session={session} contest={state.contest} />
      <div
        role="presentation"
        className={`flex min-h-48 flex-auto shrink-0 flex-col rounded-md ${isDragging ? 'outline-2 outline-accent outline-dashed' : ''}`}
        onDragOver={onDrag}
        onDragLeave={() => setDragging(false)}
        onDrop={(event) => {
          setDragging(false)
          if (!event.dataTransfer.files.length) return
          event.preventDefault()
          if (!isOff) void files.upload([...event.dataTransfer.files])
        }}
      >
        <Suspense fallback={<Skeleton className="my-3 h-24 w-full" />}>
          <MailRichTextEditor
            key={`${session.id} ${shown.version}`}
            json={shown.json}
            text={session.bodyText()}
            placeholder={placeholder}
            isDisabled={isOff}
            toolbar={toolbar}
            takesFocus={takesFocus || shown.version > 0}
            isGoingOn={isGoingOn}
            onChange={(body) => {
              if (problem) props.onProblem('')
              session.setBody(body)
            }}
          />
        </Suspense>
      </div>
      {/* What keeps the mail back is read where it is sent from. */}
      <div className="sticky bottom-0 z-1 shrink-0 bg-(--ground)">
        <div ref={setToolbar} hidden={isLocked} />
        <AttachedFiles all={attachments} files={files} isDisabled={isOff} />
        <div className="grid gap-2 pb-2 empty:hidden">
          <DraftNotices
            session={session}
            state={state}
            // Whoever types on meanwhile brings the question up again: the words move once.
            onGone={(keepsText) =>
              (goingOn.current ??= leaveGone(keepsText).finally(() => {
                goingOn.current = null
              }))
            }
            onCompare={async () => {
              // Also when nobody has answered: the cloud may have taken it over.
              await session.fetchFromMailbox().catch((failure) => words.fail(failure, 'mail.draftConflictError'))
              props.onReopen()
            }}
          />
          {problem && (
            <Callout tone="error" role="alert">
              {problem}
            </Callout>
          )}
        </div>
        {/* One of two texts has to go before the other can. */}
        {!isLocked && !state.contest && (
          <div className="@container border-t border-line">
            <div className="flex flex-wrap items-center gap-1 py-3">
              <Button
                className="mr-1"
                disabled={isSending || files.isBusy}
                aria-busy={isSending}
                onClick={props.onSend}
              >
                {isSending ? <Spinner /> : <Send size={14} aria-hidden />}
                {isSending ? t('mail.sending') : props.sendLabel}
              </Button>
              {props.tools}
              <AttachButtons files={files} isDisabled={isOff} />
              <TemplatePicker
                isDisabled={isOff}
                hasText={() => session.bodyText().trim() !== ''}
                onApply={props.onTemplate}
              />
              {props.end && <div className="ml-auto flex items-center gap-1">{props.end}</div>}
            </div>
          </div>
        )}
      </div>
    </>
  )
}
