/*
 * Turns an attention item into what people read: a badge for its kind, a summary, and advice where
 * the context was the trouble. The decisions about the raw text are made by the functions of
 * item-texts, and the components here choose translated texts and layout for the results. A
 * failure that can be parsed is told in fixed words; anything else is shown in its own words as
 * Markdown.
 */
import { CircleHelp, OctagonAlert } from 'lucide-react'
import type { CardAttention } from '../../../api/card-activity.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { MarkdownRenderer } from '../../../ui/markdown/MarkdownRenderer.tsx'
import { FailureWords } from '../failure/RunFailure.tsx'
import {
  attentionDetailsBeyondTitle,
  contextTroubleOf,
  parseBlockerFailure,
  unsaidTitle,
  type FailureReason,
} from './item-texts.ts'

export function AttentionKindBadge({ kind }: Pick<CardAttention, 'kind'>) {
  const t = useText()
  // Any kind other than a blocker is shown as a question.
  const isBlocker = kind === 'blocker'
  return (
    <Badge variant={isBlocker ? 'error' : 'warning'}>
      {isBlocker ? <OctagonAlert aria-hidden /> : <CircleHelp aria-hidden />}
      {t(isBlocker ? 'cockpit.mission.blocker' : 'cockpit.mission.question')}
    </Badge>
  )
}

/**
 * The Record type asks for a text for each reason, so a new FailureReason doesn't compile until it
 * has one here.
 */
const REASONS: Record<FailureReason, TextKey> = {
  local_runner_cleaned_up: 'card.attention.failure.localRunnerCleanedUp',
  local_runner_stopped: 'card.attention.failure.localRunnerStopped',
  agent_failed: 'card.attention.failure.agentFailed',
  step_failed: 'card.attention.failure.stepFailedUnknown',
}

interface SummaryProps {
  title: string
  /**
   * May be null, as an item can consist of a title alone.
   */
  details: string | null
  /** Who works on the card. */
  agentUserId?: string | undefined
  /** It has been settled. */
  isClosed?: boolean
}

/** What an item says: in plain words where the cloud reports a failed step. */
export function AttentionFailureSummary({ title, details, agentUserId, isClosed = false }: SummaryProps) {
  const t = useText()
  // Read from title and details together. Without a result the item isn't a known kind of failure,
  // and its own words are used.
  const failure = parseBlockerFailure(title, details)
  if (!failure) {
    // Only what the title doesn't say already, so that the same sentence isn't shown twice.
    const more = attentionDetailsBeyondTitle(title, details)
    // A text key to show in place of the title, if there is one for it; otherwise the title itself
    // is shown.
    const unsaid = unsaidTitle(title)
    return (
      <div className="grid gap-1">
        <MarkdownRenderer
          content={unsaid ? t(unsaid) : title}
          headingOffset={3}
          className={isClosed ? 'text-muted' : 'font-semibold'}
        />
        {more && <MarkdownRenderer content={more} headingOffset={3} className="text-muted" />}
      </div>
    )
  }
  // With the step "Build" and the reason agent_failed, the headline names the step, the reason
  // follows below, and then come the technical words. Without a step the reason moves up to be the
  // headline and isn't repeated.
  const { stepLabel: step, reason, technical } = failure
  const why = t(REASONS[reason])
  // For a local runner that was stopped or cleaned up the reason says it all, so the technical
  // words are left out. They are also the only place where agentUserId is used.
  return (
    <div className="grid gap-1">
      <p className={isClosed ? 'text-muted' : 'font-semibold'}>
        {step ? t('card.attention.failure.stepFailed', { step }) : why}
      </p>
      {step && <p className="text-muted">{why}</p>}
      {reason !== 'local_runner_stopped' && reason !== 'local_runner_cleaned_up' && (
        <FailureWords message={technical} agentUserId={agentUserId} />
      )}
    </div>
  )
}

/** Explains a failure that people can't understand from its words. */
export function AttentionContextGuidance({ attention }: { attention: CardAttention }) {
  const t = useText()
  const trouble = contextTroubleOf(attention)
  // Most callers needn't check first: an item without such trouble simply renders nothing.
  if (!trouble) return null
  // Only the account of what happened differs between the two kinds of trouble. The headings and
  // the advice on how to check are the same for both.
  const body = trouble === 'query' ? 'contextDigestQueryBody' : 'contextUnavailableBody'
  return (
    <Callout tone="warning">
      <p className="font-semibold">{t('card.attention.guidance.whatHappened')}</p>
      <p className="text-muted">{t(`card.attention.guidance.${body}`)}</p>
      <p className="mt-2 font-semibold">{t('card.attention.guidance.howToValidate')}</p>
      <p className="text-muted">{t('card.attention.guidance.contextUnavailableValidate')}</p>
    </Callout>
  )
}
