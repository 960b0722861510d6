import { Check } from 'lucide-react'
import { useState } from 'react'
import type { DocumentReviewAction, DocumentReviewStatus } from '../../api/documents.ts'
import { safeErrorMessage } from '../../core/errors.ts'
import { useText } from '../../core/i18n.ts'
import { Button } from '../Button.tsx'
import { formatTimeAgo } from '../format/date-format.ts'
import { useErrorLine } from '../behaviour/useErrorLine.ts'
import { useSessionDraft } from '../forms/useSessionDraft.ts'
import { Callout } from '../layout/Callout.tsx'
import { Modal } from '../Modal.tsx'
import { Spinner } from '../Spinner.tsx'
import { Textarea } from '../Textarea.tsx'
import { useNow } from '../behaviour/useNow.ts'

interface Props {
  documentId: string
  reviewStatus: DocumentReviewStatus | null | undefined
  reviewedAt: string | null | undefined
  reviewNote: string | null | undefined
  /** Others only read how it stands. */
  canReview?: boolean
  /** Something else on the screen says that it is approved. */
  isApprovalElsewhere?: boolean
  /** Rejects when it could not be saved. */
  onReview(action: DocumentReviewAction, note?: string): Promise<unknown>
}

const Failure = ({ children }: { children: string | null }) =>
  children && (
    <p role="alert" className="text-xs leading-4 text-error">
      {children}
    </p>
  )

/** What somebody has said about a document, or the way to say it. */
export function DocumentReviewBlock({ documentId, reviewStatus, canReview = true, onReview, ...last }: Props) {
  const t = useText()
  const now = useNow('minute')
  const [isAsking, setAsking] = useState(false)
  const [note, setNote, noteTaken] = useSessionDraft(`document-review:${documentId}`)
  const [isBusy, setBusy] = useState(false)
  const { message: failure, show: setFailure } = useErrorLine()
  const ask = (isOpen: boolean) => {
    setAsking(isOpen)
    setFailure(null)
  }
  const review = async (action: DocumentReviewAction) => {
    const words = action === 'changes_requested' ? note.trim() : ''
    setBusy(true)
    setFailure(null)
    try {
      await (words ? onReview(action, words) : onReview(action))
      if (words) noteTaken(note)
      ask(false)
    } catch (error) {
      setFailure(safeErrorMessage(error, t('documents.reviewFailed')))
    }
    setBusy(false)
  }

  const { reviewedAt, reviewNote, isApprovalElsewhere = false } = last
  const since = reviewedAt ? ` · ${formatTimeAgo(reviewedAt, now)}` : ''
  const approve = (
    <Button
      size="sm"
      variant={reviewStatus === 'pending_review' ? 'primary' : 'secondary'}
      disabled={isBusy}
      onClick={() => void review('approved')}
    >
      <Check size={14} aria-hidden />
      {t('docView.approve')}
    </Button>
  )
  const standing = () => {
    if (reviewStatus === 'approved')
      return isApprovalElsewhere ? null : <Callout tone="success">{t('docView.approved') + since}</Callout>
    if (reviewStatus === 'changes_requested')
      return (
        <div className="grid gap-2">
          <Callout tone="warning" action={canReview && approve}>
            <p className="font-medium">{t('docView.changesRequested') + since}</p>
            {reviewNote && <p className="whitespace-pre-wrap text-muted">{reviewNote}</p>}
          </Callout>
          {!isAsking && <Failure>{failure}</Failure>}
        </div>
      )
    if (reviewStatus !== 'pending_review') return null
    if (!canReview) return <Callout tone="warning">{t('docProperties.reviewStatus.pending_review')}</Callout>
    return (
      <div role="group" aria-label={t('docProperties.reviewActionsRegion')} className="grid gap-3">
        <p className="text-muted">{t('docProperties.reviewActionsHint')}</p>
        <div className="flex flex-wrap gap-2">
          {approve}
          <Button size="sm" variant="secondary" disabled={isBusy} onClick={() => ask(true)}>
            {t('docView.requestChanges')}
          </Button>
        </div>
        {!isAsking && <Failure>{failure}</Failure>}
      </div>
    )
  }
  return (
    <>
      {standing()}
      {/* Whoever writes in it is not interrupted when a colleague is quicker. */}
      <Modal isOpen={isAsking && canReview} size="sm" title={t('docView.requestChanges')} onClose={() => ask(false)}>
        <div className="grid gap-3">
          {isAsking && !isBusy && reviewStatus === 'approved' && (
            <Callout tone="warning" role="status">
              {t('docView.approvedMeanwhile')}
            </Callout>
          )}
          <Textarea
            autoFocus
            aria-label={t('docView.requestChanges')}
            placeholder={t('docView.changesPlaceholder')}
            value={note}
            onChange={({ target }) => setNote(target.value)}
          />
          <Failure>{failure}</Failure>
          <div className="flex justify-end gap-2">
            <Button
              size="sm"
              variant="ghost"
              onClick={() => {
                // What is on its way may still fail.
                if (!isBusy) setNote('')
                ask(false)
              }}
            >
              {t(isBusy ? 'common.close' : 'common.cancel')}
            </Button>
            <Button size="sm" disabled={isBusy} onClick={() => void review('changes_requested')}>
              {isBusy && <Spinner />}
              {t('docView.submit')}
            </Button>
          </div>
        </div>
      </Modal>
    </>
  )
}
