/*
 * Tidies up memories in two steps, for one agent or for the whole workspace. Opening it asks the
 * server for a dry run, whose counters show what would change. Applying sends the same scope again
 * with the mode `apply`, and the counters it returns take the place of the preview. Both steps
 * share one place for errors, where the retry repeats the step that failed.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { consolidateMemories, type MemoryConsolidationResult } from '../../../api/memory.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Property, PropertyList } from '../../../ui/layout/PropertyList.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { Modal } from '../../../ui/Modal.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'

interface Props {
  orgSlug: string
  wsSlug: string
  /** The whole workspace's memory without it. */
  agentConfigId: string | undefined
  onClose(): void
  onApplied(): void
}

/**
 * The one list of counters, used for the rows on screen and for deciding whether there is anything
 * to apply. A counter left out here would be missing from both.
 */
const COUNTERS: [keyof MemoryConsolidationResult, TextKey][] = [
  ['deduped', 'memory.review.consolidateDeduped'],
  ['merged', 'memory.review.consolidateMerged'],
  ['conflictsResolved', 'memory.review.consolidateConflicts'],
  ['promoted', 'memory.review.consolidatePromoted'],
  ['pruned', 'memory.review.consolidatePruned'],
]

/** First says what tidying up would change, then does it. */
function Consolidation({ orgSlug, wsSlug, agentConfigId, onClose, onApplied }: Props) {
  const t = useText()
  // Null until applying has succeeded. From then on it replaces the preview's numbers, and the
  // success message takes the place of the buttons.
  const [applied, setApplied] = useState<MemoryConsolidationResult | null>(null)
  const [isApplying, setApplying] = useState(false)
  const [failure, setFailure] = useState<unknown>(null)
  // Without an agent the key is left out altogether, rather than sent as undefined. Both requests
  // spread this object, so the preview and the real run cover the same memories.
  const scope = agentConfigId ? { agentConfigId } : {}
  const preview = useQuery({
    queryKey: ['memory-consolidation', orgSlug, wsSlug, agentConfigId],
    // `dryRun` is what makes this a preview; the call in `apply` leaves it out and sets `mode`
    // instead.
    queryFn: () => consolidateMemories(orgSlug, wsSlug, { ...scope, dryRun: true }),
    // Each opening asks anew, and no window that comes back does.
    gcTime: 0,
    staleTime: Infinity,
  })
  const apply = async () => {
    setApplying(true)
    // An old failure goes before the new try, so its callout does not stand beside the spinner.
    setFailure(null)
    try {
      setApplied(await consolidateMemories(orgSlug, wsSlug, { ...scope, mode: 'apply' }))
      // Tells the host once the server has answered, so that it can bring its own view up to date.
      // The dialog stays open to show the final numbers.
      onApplied()
    } catch (error) {
      setFailure(error)
    }
    setApplying(false)
  }
  // The result of applying comes before the preview. If the preview said `merged` 3 and applying
  // returned `merged` 2, the row shows 2.
  const result = applied ?? preview.data
  // A failed apply comes before a failed preview, and the callout follows the same choice: with
  // `failure` set its retry applies again, otherwise it fetches the preview again.
  const error = failure ?? preview.error
  // Counters of 0, 2, 0, 0, 0 are not empty, and the apply button is enabled. With five zeros
  // there is nothing to do and it stays disabled, as it would without a result.
  const isEmpty = result ? COUNTERS.every(([name]) => result[name] === 0) : true
  return (
    <div className="grid gap-3">
      <p className="text-muted">{t('memory.review.consolidateHint')}</p>
      {preview.isPending && (
        <p role="status" className="flex items-center gap-2">
          <Spinner />
          {t('memory.review.consolidatePreviewing')}
        </p>
      )}
      {error !== null && (
        <RetryCallout isSave={Boolean(failure)} onRetry={failure ? apply : preview.refetch}>
          {safeErrorMessage(error, t('common.error'))}
        </RetryCallout>
      )}
      {result && (
        <PropertyList>
          {COUNTERS.map(([name, label]) => (
            <Property key={name} label={t(label)}>
              <span className="tabular-nums">{result[name]}</span>
            </Property>
          ))}
        </PropertyList>
      )}
      {applied ? (
        <Callout tone="success" role="status">
          {t('memory.review.consolidateDone')}
        </Callout>
      ) : (
        result && (
          <div className="flex justify-end gap-2">
            <Button variant="ghost" onClick={onClose}>
              {t('common.cancel')}
            </Button>
            <Button disabled={isApplying || isEmpty} onClick={() => void apply()}>
              {isApplying && <Spinner />}
              {t('memory.review.consolidateApply')}
            </Button>
          </div>
        )
      )}
    </div>
  )
}

/**
 * The content is a component of its own, so the query and the state of a run belong to what is
 * inside the modal, not to this wrapper.
 */
export function ConsolidationDialog({ isOpen, ...props }: Props & { isOpen: boolean }) {
  const t = useText()
  return (
    <Modal isOpen={isOpen} onClose={props.onClose} size="md" title={t('memory.review.consolidateTitle')}>
      <Consolidation {...props} />
    </Modal>
  )
}
