/*
 * Shows one followed subject with its state, its reasons and the actions its state allows. The
 * flags worked out at the top of the card decide which buttons appear, and each button reports a
 * `FollowUpAction` through `onSend`; the card keeps no result itself, but waits for new props. Its
 * only own state is whether the answer form is open. Keyboard focus is moved to the card whenever
 * the pressed control may vanish.
 */
import { AlarmClock, BellOff, Bot, RotateCcw, TriangleAlert } from 'lucide-react'
import { useRef, useState } from 'react'
import type { PellInitiative } from '../../../../api/pell-follow-up.ts'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { ButtonLink } from '../../../../ui/ButtonLink.tsx'
import { formatDateTime } from '../../../../ui/format/date-format.ts'
import { IconButton } from '../../../../ui/IconButton.tsx'
import { Fold } from '../../../../ui/layout/Fold.tsx'
import { toInternalAppPath } from '../../../../ui/markdown/app-links.ts'
import { Spinner } from '../../../../ui/Spinner.tsx'
import { AnswerForm } from './AnswerForm.tsx'
import type { FollowUpAction } from './useInitiative.ts'

/**
 * States in which the card offers no act, answer, snooze or dismiss. `acting` is among them, so a
 * subject already being worked on can't be started twice from here. `dismissed` still gets its own
 * button to reopen it.
 */
const OVER = ['resolved', 'expired', 'dismissed', 'acting']

interface Props {
  initiative: PellInitiative
  /** Shown as it stood once: nothing can be done about it. */
  isPast: boolean
  isReadOnly: boolean
  isActing: boolean
  problem: string | null
  draftKey: string
  /**
   * The boolean matters only to the answer form, which stays open on false. The plain buttons
   * ignore it, so a failure reaches the reader through `problem`.
   */
  onSend(action: FollowUpAction, answer?: string): Promise<boolean>
}

/**
 * The texts of the subject. A past card leaves out the resolution, but still shows the reminder
 * time if there is one.
 */
function Words({ initiative, isPast }: Pick<Props, 'initiative' | 'isPast'>) {
  const t = useText()
  const { importance, category, state, title, detail, resolution, snoozedUntil } = initiative
  return (
    <>
      <p className="flex items-start gap-1.5 text-xs leading-4 text-muted">
        {importance === 'urgent' ? (
          <TriangleAlert size={14} aria-hidden className="mt-px shrink-0 text-warning" />
        ) : (
          <Bot size={14} aria-hidden className="mt-px shrink-0 text-ai" />
        )}
        <span className="min-w-0">
          {t(`pellFollowUp.categories.${category}`)} · {t(`pellFollowUp.states.${state}`)}
        </span>
      </p>
      <div className="grid gap-1 wrap-anywhere select-text">
        <p className="font-semibold">{title}</p>
        <p className="whitespace-pre-line text-muted">{detail}</p>
        {resolution && !isPast && <p className="whitespace-pre-line">{resolution}</p>}
        {snoozedUntil && (
          <p className="text-xs text-muted">
            {t('pellFollowUp.reminderAt', {
              date: formatDateTime(snoozedUntil, { dateStyle: 'medium', timeStyle: 'short' }),
            })}
          </p>
        )}
      </div>
    </>
  )
}

/**
 * A folded explanation with the count of evidence. With 3 pieces and `confidence` set to
 * `estimate`, the second line joins the text for 3 and the estimate note with a dot; for any other
 * confidence the count stands alone.
 */
function Why({ initiative: { reason, evidence, confidence } }: Pick<Props, 'initiative'>) {
  const t = useText()
  const checked = t('pellFollowUp.evidenceCount', { count: evidence.length })
  return (
    <Fold title={<span className="text-xs font-medium text-muted">{t('pellFollowUp.why')}</span>}>
      <div className="grid gap-0.5 text-xs leading-4.5 wrap-anywhere text-muted select-text">
        <p>{reason}</p>
        <p>{confidence === 'estimate' ? `${checked} · ${t('pellFollowUp.estimate')}` : checked}</p>
      </div>
    </Fold>
  )
}

/** A subject that Pell follows, with all that can be done about it. */
export function PellFollowUpCard({ initiative, isPast, isReadOnly, isActing, problem, draftKey, onSend }: Props) {
  const t = useText()
  const card = useRef<HTMLElement>(null)
  const [isAnswering, setAnswering] = useState(false)
  const { state, interaction } = initiative
  // The base of the flags below. A past card is never open, whatever its state, which leaves it
  // with the texts, the reasons and the source link.
  const isOpen = !isPast && !OVER.includes(state)
  const needsAnswer = isOpen && initiative.requiresAnswer
  // Ready-made answers count only while an answer is needed and the interaction is of kind
  // `answer`; otherwise this falls back to an empty list. With two choices the card shows two
  // buttons and a quieter "other answer" button; with none, that button takes the secondary look
  // and the plain answer text.
  const offered = needsAnswer && interaction?.kind === 'answer' ? interaction.choices : undefined
  const choices = offered ?? []
  const canAct = isOpen && initiative.canAct
  // The link appears only if the address gives a path inside the app. It ignores `disabled`,
  // because following it changes nothing on the subject.
  const source = toInternalAppPath(initiative.href)
  // Acting and read-only block the same controls, but only acting shows the spinner and sets
  // `aria-busy`.
  const disabled = isActing || isReadOnly

  // Used by every button on the card but not by the answer form, which calls `onSend` directly:
  // moving the focus at once would pull the writer out of the text field before it is known
  // whether the answer was taken.
  const send = (action: FollowUpAction, answer?: string) => {
    // The pressed button may go: whoever works by keyboard stays at this card.
    card.current?.focus({ preventScroll: true })
    return onSend(action, answer)
  }
  // Spread into each button before its own props, so size and blocking stay alike; `as const`
  // keeps `'sm'` a literal type, as a plain string would not fit a union of sizes.
  const button = { size: 'sm', disabled } as const
  return (
    <article
      ref={card}
      tabIndex={-1}
      aria-label={t('pellFollowUp.title')}
      aria-busy={isActing}
      className="grid min-w-0 gap-2.5 rounded-lg border border-ai/28 bg-ai/6 p-3 pb-1 text-sm leading-4.5 outline-none"
    >
      <Words initiative={initiative} isPast={isPast} />
      {choices.length > 0 && (
        <div role="group" aria-label={t('pellFollowUp.suggestedAnswers')} className="flex flex-wrap gap-1.5">
          {choices.map((choice) => (
            <Button key={choice} {...button} variant="secondary" onClick={() => void send('answer', choice)}>
              {choice}
            </Button>
          ))}
        </div>
      )}
      <div className="flex flex-wrap items-center gap-1.5">
        {canAct && (
          <Button {...button} variant="secondary" onClick={() => void send('act')}>
            {t(interaction?.kind === 'resume' ? 'pellFollowUp.resumeWork' : 'pellFollowUp.takeCare')}
          </Button>
        )}
        {needsAnswer && (
          <Button
            {...button}
            variant={choices.length ? 'ghost' : 'secondary'}
            aria-expanded={isAnswering}
            onClick={() => setAnswering(!isAnswering)}
          >
            {t(choices.length ? 'pellFollowUp.otherAnswer' : 'pellFollowUp.answer')}
          </Button>
        )}
        {source && (
          <ButtonLink to={source} size="sm" variant={canAct || needsAnswer ? 'ghost' : 'secondary'}>
            {t(interaction?.kind === 'review' ? 'pellFollowUp.reviewSource' : 'pellFollowUp.openSource')}
          </ButtonLink>
        )}
        {!isPast && state === 'dismissed' && (
          <Button {...button} variant="ghost" onClick={() => void send('reopen')}>
            <RotateCcw size={14} aria-hidden />
            {t('pellFollowUp.reopen')}
          </Button>
        )}
        {isOpen && (
          <span className="ml-auto flex items-center gap-0.5">
            <IconButton
              {...button}
              icon={<AlarmClock />}
              label={t('pellFollowUp.tomorrow')}
              onClick={() => void send('snooze')}
            />
            <IconButton
              {...button}
              icon={<BellOff />}
              label={t('pellFollowUp.dismiss')}
              onClick={() => void send('dismiss')}
            />
          </span>
        )}
        {isActing && (
          <span role="status" className="flex items-center gap-1.5 text-xs text-muted">
            <Spinner />
            {t('pellFollowUp.saving')}
          </span>
        )}
      </div>
      {needsAnswer && isAnswering && (
        <AnswerForm
          draftKey={draftKey}
          disabled={disabled}
          onSend={(answer) => onSend('answer', answer)}
          onSent={() => {
            // Reached only after a successful send with no newer typing. Closing removes the form
            // that holds the focus, so the card takes it; `tabIndex={-1}` lets the card be focused
            // by code without adding a stop to the Tab order.
            setAnswering(false)
            card.current?.focus({ preventScroll: true })
          }}
        />
      )}
      {problem && (
        <p role="alert" className="text-xs leading-4 text-error">
          {problem}
        </p>
      )}
      <Why initiative={initiative} />
    </article>
  )
}
