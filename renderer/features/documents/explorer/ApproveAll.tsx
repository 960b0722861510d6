import { Check } from 'lucide-react'
import { useState } from 'react'
import { reviewDocument, type Document } from '../../../api/documents.ts'
import { useText } from '../../../core/i18n.ts'
import { sendAgainIfLost } from '../../../ui/forms/change-once.ts'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'

interface Props {
  orgSlug: string
  wsSlug: string
  /** Those that wait here for somebody to say that they are right. */
  pending: readonly Document[]
  onApproved(document: Document): void
  /** Null when another attempt begins. */
  onProblem(error: unknown): void
}

/** Approves all that waits here. An approval can't be taken back, and somebody may have asked for changes: it asks first. */
export function ApproveAll({ orgSlug, wsSlug, pending, onApproved, onProblem }: Props) {
  const t = useText()
  /** What the question was about: what comes later was not meant. */
  const [askedIds, setAskedIds] = useState<readonly string[]>([])
  const [isApproving, setApproving] = useState(false)
  const asked = pending.filter(({ id }) => askedIds.includes(id))
  const contested = asked.filter(({ reviewStatus }) => reviewStatus === 'changes_requested')
  const approve = async () => {
    setAskedIds([])
    setApproving(true)
    onProblem(null)
    try {
      // oxlint-disable-next-line no-await-in-loop -- in their order, up to the first failure
      for (const { id } of asked)
        onApproved(await sendAgainIfLost(() => reviewDocument(orgSlug, wsSlug, id, 'approved')))
    } catch (failure) {
      onProblem(failure)
    }
    setApproving(false)
  }
  return (
    <>
      {pending.length > 0 && (
        <Button
          size="sm"
          disabled={isApproving}
          aria-label={t('documents.approveAllPendingAria', { count: pending.length })}
          onClick={() => setAskedIds(pending.map(({ id }) => id))}
        >
          {isApproving ? <Spinner /> : <Check size={14} aria-hidden />}
          {t('documents.approveAllPendingInView', { count: pending.length })}
        </Button>
      )}
      <ConfirmDialog
        isOpen={asked.length > 0}
        title={t('documents.approveAllTitle', { count: asked.length })}
        message={t('documents.approveAllMessage')}
        confirmLabel={t('docView.approve')}
        onConfirm={() => void approve()}
        onCancel={() => setAskedIds([])}
      >
        {contested.length > 0 && (
          <>
            <p className="text-xs font-medium">{t('documents.approveAllContested')}</p>
            <ul className="mt-1 grid max-h-48 gap-1 overflow-y-auto text-xs">
              {contested.map(({ id, title, reviewNote }) => (
                <li key={id}>
                  {title || t('documents.untitled')}
                  {reviewNote && <span className="line-clamp-2 text-muted">{reviewNote}</span>}
                </li>
              ))}
            </ul>
          </>
        )}
      </ConfirmDialog>
    </>
  )
}
