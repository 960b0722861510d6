import { X } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import {
  DelegationRequestError,
  sendDeliveryFeedback,
  type DelegationDelivery,
  type DeliveryFeedbackRequest,
} from '../../../api/delegation.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import type { Corrections } from '../data/corrections.ts'
import type { Decisions } from '../data/decisions.ts'
import type { DraftStore } from '../data/drafts.ts'
import type { Place } from '../data/place.ts'
import { stateOf, verificationOf } from '../logic/deliveries.ts'
import { DecisionButton } from './DecisionButton.tsx'
import { DeliveryStateBadge } from './DeliveryStateBadge.tsx'
import { DraftStatus, ReplyField } from './ReplyField.tsx'

interface OpenDelivery {
  delivery: DelegationDelivery
  place: Place
  drafts: DraftStore
  decisions: Decisions
  corrections: Corrections
  /** The cloud knows a newer version. */
  onOutdated(): void
  isOlder: boolean
  mayDecide: boolean
}

const pendingOf = ({ delivery, corrections: { saved } }: OpenDelivery): DeliveryFeedbackRequest | undefined => {
  const { pendingCorrection, id } = delivery
  if (pendingCorrection) return { ...pendingCorrection, outcome: 'changes_requested' }
  return saved?.deliveryId === id ? saved.request : undefined
}

/** Approves a version or says what should be different. */
export function ReviewBar(open: OpenDelivery) {
  const t = useText()
  const { delivery, place, drafts, decisions, corrections, onOutdated, isOlder, mayDecide } = open
  const [isEditing, setEditing] = useState(false)
  const field = useRef<HTMLTextAreaElement>(null)
  useEffect(() => {
    if (isEditing) field.current?.focus()
  }, [isEditing])

  const key = drafts.keyOf('deliveries', delivery.id)
  const draft = drafts.get(key)
  const pending = pendingOf(open)
  const isBusy = decisions.pending !== undefined

  const send = (request: DeliveryFeedbackRequest) =>
    void decisions.decide({
      name: request.outcome,
      send: () => sendDeliveryFeedback(place, delivery.id, request),
      success: request.outcome === 'approved' ? 'delegation.versionApproved' : 'delegation.correctionStarted',
      projectId: delivery.projectId,
      onDone() {
        drafts.taken(key, draft)
        corrections.forget(key)
        corrections.setSaved(null)
        setEditing(false)
      },
      onFailed(error) {
        const known = error instanceof DelegationRequestError ? error : undefined
        corrections.setSaved(known?.decisionSaved ? { deliveryId: delivery.id, request } : null)
        if (known?.latestDelivery) onOutdated()
      },
    })
  const correct = () => send(pending ?? corrections.requestFor(key, 'changes_requested', draft))

  const mayCorrect = delivery.canRequestCorrection && mayDecide && !isOlder
  if (isEditing && mayCorrect)
    return (
      <div className="grid gap-3">
        <ReplyField
          label={t('delegation.correction')}
          value={pending?.note ?? draft}
          readOnly={Boolean(pending)}
          fieldRef={field}
          onChange={(text) => drafts.set(key, text)}
          onSubmit={correct}
        />
        <div className="flex flex-wrap items-center gap-2">
          {pending ? (
            <p className="flex-1 text-2xs text-warning">{t('delegation.savedDecision')}</p>
          ) : (
            <DraftStatus draft={draft} isKept={drafts.isKept} />
          )}
          <Button variant="ghost" onClick={() => setEditing(false)}>
            {t(pending ? 'common.close' : 'common.cancel')}
          </Button>
          <DecisionButton
            name="changes_requested"
            decisions={decisions}
            disabled={!(pending?.note ?? draft).trim()}
            onClick={correct}
          >
            {t(pending ? 'delegation.retryResume' : 'delegation.sendCorrection')}
          </DecisionButton>
        </div>
      </div>
    )

  return (
    <div className="flex flex-wrap items-center gap-2">
      <span className="mr-auto flex flex-wrap items-center gap-3">
        <DeliveryStateBadge delivery={delivery} />
        {verificationOf(delivery) === 'failed' && (
          <Badge variant="error">
            <X aria-hidden />
            {t('delegation.checksFailed')}
          </Badge>
        )}
      </span>
      <span className="ml-auto flex flex-wrap justify-end gap-2">
        {(mayCorrect || (pending && mayDecide)) &&
          (pending ? (
            <DecisionButton name="changes_requested" decisions={decisions} onClick={correct}>
              {t('delegation.retryResume')}
            </DecisionButton>
          ) : (
            <Button
              variant="secondary"
              title={draft ? t('delegation.draft') : undefined}
              disabled={isBusy}
              onClick={() => setEditing(true)}
            >
              {t('delegation.requestCorrection')}
              {draft && <span aria-hidden className="size-1.5 rounded-full bg-accent" />}
            </Button>
          ))}
        {mayCorrect && stateOf(delivery) !== 'approved' && !pending && (
          <DecisionButton
            name="approved"
            decisions={decisions}
            onClick={() => send(corrections.requestFor(key, 'approved', draft))}
          >
            {t('delegation.approveVersion')}
          </DecisionButton>
        )}
      </span>
    </div>
  )
}
