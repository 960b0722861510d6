/*
 * Lays out the reviews of one entity: tabs choose among them, and the chosen one shows its report
 * next to its chat. The list, the choice and the requests live in useAiReviews; the panel itself
 * only remembers whether the delete dialog is open. Messages from the chat go through known.record
 * into that list and come back to the chat as part of its review. With no entity, during loading
 * and with an empty list, a simpler pane stands in.
 */
import { Plus, Sparkles, Trash2 } from 'lucide-react'
import { useId, useState } from 'react'
import type { ReviewedEntity, ReviewMaterial } from '../../../api/ai-reviews.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { hueStyle } from '../../../ui/format/hues.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneEmpty, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { TabPanel } from '../../../ui/layout/TabList.tsx'
import { Tabs } from '../../../ui/layout/Tabs.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { SplitPanes } from '../runs/SplitPanes.tsx'
import { AiReviewChat } from './AiReviewChat.tsx'
import { AiReviewReport, lookOfVerdict } from './AiReviewReport.tsx'
import { useAiReviews } from './useAiReviews.ts'

const SPLIT = { key: 'ai-review-split-ratio', min: 30, max: 80, usual: 55 } as const

interface Props extends ReviewMaterial {
  entityType: string
  /** Missing as long as there is nothing to review. */
  entityId: string | null
  /** The report stands above the questions. */
  isStacked?: boolean
}

/**
 * Mounted only once there is an entityId, so the requests below needn't deal with a missing one.
 */
function Reviews({ entityType, entityId, isStacked = false, ...material }: Props & ReviewedEntity) {
  const t = useText()
  const panelId = useId()
  const [isDeleting, setDeleting] = useState(false)
  const known = useAiReviews({ entityType, entityId }, material)
  const { reviews, active, isAnalyzing, analyze } = known
  // A failed analysis or removal goes before a failed load. Retry is offered for the load alone,
  // because reload only fetches the list and wouldn't repeat the other two.
  const error = known.error ?? known.loadError
  // Hidden during an analysis, so an old load error doesn't stand beside the spinner of a new
  // attempt.
  const failure = error && !isAnalyzing && (
    <Callout
      tone="error"
      role="alert"
      className="mx-4 my-3"
      action={
        !known.error && (
          <Button variant="secondary" size="sm" onClick={() => void known.reload()}>
            {t('common.retry')}
          </Button>
        )
      }
    >
      {safeErrorMessage(error, t('aiReview.error'))}
    </Callout>
  )
  // The early returns come after the last hook, since hooks must run in the same order on each
  // render.
  if (known.isLoading) return <PaneLoading />
  // active is missing only when the list is empty, as it otherwise falls back to the last review.
  // A first load that failed ends here too, with its error and the retry above the invitation.
  if (!active)
    return (
      <div className="flex size-full flex-col">
        {failure}
        <PaneEmpty
          icon={<Sparkles aria-hidden className="text-ai" />}
          title={t('aiReview.readyState')}
          description={t('aiReview.readyHint')}
          action={
            <Button variant="secondary" aria-busy={isAnalyzing} disabled={isAnalyzing} onClick={analyze}>
              {isAnalyzing && <Spinner />}
              {t(isAnalyzing ? 'aiReview.analyzing' : 'aiReview.analyze')}
            </Button>
          }
        />
      </div>
    )
  // Report and chat are keyed by the review's id, so another tab mounts them anew. That aborts an
  // answer still coming; what had arrived of it is recorded under the old id, which the onMessages
  // of that render still holds.
  return (
    <div className="flex size-full min-h-0 flex-col">
      <Tabs
        label={t('aiReview.reviews')}
        tabs={reviews.map(({ id, analysis }, at) => ({
          id,
          label: t('aiReview.reviewLabel', { number: at + 1 }),
          icon: (
            <i
              aria-hidden
              style={hueStyle(lookOfVerdict(analysis.verdict).hue)}
              className="size-2 rounded-full bg-(--hue)"
            />
          ),
        }))}
        current={active.id}
        onChange={known.choose}
        panelId={panelId}
        end={
          <>
            <IconButton
              size="sm"
              icon={<Trash2 />}
              label={t('aiReview.deleteReview')}
              onClick={() => setDeleting(true)}
            />
            <Button variant="ghost" size="sm" disabled={isAnalyzing} onClick={analyze}>
              {isAnalyzing ? <Spinner /> : <Plus size={14} aria-hidden />}
              {t(isAnalyzing ? 'aiReview.analyzing' : 'aiReview.newReview')}
            </Button>
          </>
        }
      />
      {failure}
      <TabPanel id={panelId} current={active.id} className="min-h-0 flex-1">
        <SplitPanes
          split={SPLIT}
          isStacked={isStacked}
          first={<AiReviewReport key={active.id} analysis={active.analysis} />}
          second={
            <AiReviewChat
              key={active.id}
              review={active}
              onMessages={(messages) => known.record(active.id, messages)}
              {...material}
            />
          }
        />
      </TabPanel>
      <ConfirmDialog
        isOpen={isDeleting}
        danger
        title={t('aiReview.deleteConfirm')}
        message={t('aiReview.reviewLabel', { number: reviews.indexOf(active) + 1 })}
        confirmLabel={t('aiReview.deleteReview')}
        onCancel={() => setDeleting(false)}
        onConfirm={async () => {
          // This doesn't reject: known.remove catches the failure, so the dialog closes either way
          // and the error shows in the callout. Of three reviews with the second removed, the
          // third becomes active and is now labelled with number 2.
          await known.remove(active.id)
          // The component stays mounted when its last review goes, so without this the dialog
          // would open again as soon as a new review arrived.
          setDeleting(false)
        }}
      />
    </div>
  )
}

/** Has an AI review something, keeps what it said, and takes questions about that. */
export function AiReviewPanel({ entityId, ...props }: Props) {
  const t = useText()
  if (!entityId) return <PaneEmpty icon={<Sparkles aria-hidden />} title={t('aiReview.emptyState')} />
  // The key gives another entity fresh state, so neither the chosen review nor an open delete
  // dialog carries over to it.
  return <Reviews key={entityId} entityId={entityId} {...props} />
}
