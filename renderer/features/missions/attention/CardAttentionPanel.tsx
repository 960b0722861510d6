/*
 * Puts together the panel of what waits for a person on one card: open items, documents and
 * proposals to approve, generated pictures and, folded, what is settled. The items, documents and
 * proposals come from one attention state, which is handed on whole to the cards so that they all
 * act on the same one; the pictures come from the card's detail. Loading and a failure with
 * nothing to show replace the whole panel, while any other failure is told above the content that
 * is there.
 */
import type { ReactNode } from 'react'
import type { Slots } from '../../../core/features.ts'
import { useText } from '../../../core/i18n.ts'
import { Approval } from '../../../ui/approval/Approval.tsx'
import { Fold } from '../../../ui/layout/Fold.tsx'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { useCardDetail } from '../../cards/public.ts'
import { AttentionDocumentReviewCard } from './DocumentReviewCard.tsx'
import { AttentionGeneratedImages } from './GeneratedImages.tsx'
import { AttentionHistoryCard, OpenAttentionCard } from './OpenAttentionCard.tsx'
import { useCardAttention } from './use-attention.ts'

/**
 * The children go straight into a list, so each of them has to bring its own li. That is why the
 * proposals are wrapped in one below.
 */
const Section = ({ title, detail, children }: { title: string; detail: string; children: ReactNode }) => (
  <section>
    <SectionHeading level={3} title={title} />
    <p className="text-muted">{detail}</p>
    <ul className="mt-3 grid gap-3">{children}</ul>
  </section>
)

/** Everything on a card for which an agent needs a person. */
export default function CardAttentionPanel({ attentionId }: Slots['cardAttention']) {
  const t = useText()
  const { files } = useCardDetail()
  const state = useCardAttention()
  const { open, closed, proposals, pendingDocuments, error } = state
  // Keeps the order of the card's media, on which the picture section relies when it cuts the
  // list.
  const images = files.mediaAssets.filter(({ source }) => source === 'ai_generated')
  // Settled items don't count here. With nothing open and two settled, the panel says that nothing
  // waits and still offers the history with its count of 2.
  const isEmpty = !open.length && !proposals.length && !pendingDocuments.length && !images.length
  // Comes after all the hooks, which have to run in the same order at every render. The pictures
  // wait here too, although they have another source.
  if (state.isLoading) return <PaneLoading label={t('cockpit.mission.loadingAttentions')} />
  // The failure takes the whole pane only if there isn't even a history to show. With settled
  // items left, the callout below tells it instead.
  if (error && isEmpty && !closed.length) return <PaneFailed description={error} onRetry={state.retry} />
  // An error keeps the empty message away, since a failed load doesn't prove that nothing waits.
  // Documents and proposals share one section, whose detail speaks of documents as soon as there
  // is one. They are also counted together for isListed: one document and one proposal make 2, so
  // the proposal is shown as part of a list.
  return (
    <div className="relative h-full overflow-y-auto overscroll-contain">
      <div className="grid min-h-full content-start gap-6 p-5">
        {error && <RetryCallout onRetry={state.retry}>{error}</RetryCallout>}
        {isEmpty && !error && <PaneEmpty title={t('card.attention.empty')} />}
        {open.length > 0 && (
          <Section title={t('card.attention.sectionBlockersQuestions')} detail={t('card.attention.actFromCard')}>
            {open.map((attention) => (
              <OpenAttentionCard
                key={attention.id}
                attention={attention}
                state={state}
                isWanted={attention.id === attentionId}
              />
            ))}
          </Section>
        )}
        {(pendingDocuments.length > 0 || proposals.length > 0) && (
          <Section
            title={t('card.attention.sectionApprovals')}
            detail={t(
              pendingDocuments.length
                ? 'card.attention.pendingDocumentReviewsHeading'
                : 'card.attention.pendingApprovalsHeading',
            )}
          >
            {pendingDocuments.map((document) => (
              <AttentionDocumentReviewCard key={document.id} document={document} state={state} />
            ))}
            {proposals.map((proposal) => (
              <li key={proposal.id}>
                <Approval
                  proposal={proposal}
                  isListed={pendingDocuments.length + proposals.length > 1}
                  approveLabel={state.endsWaiting.proposal ? t('card.attention.approveRelaunch') : undefined}
                  onAnswer={(answer) => state.answer(proposal, answer)}
                />
              </li>
            ))}
          </Section>
        )}
        {images.length > 0 && <AttentionGeneratedImages assets={images} />}
        {closed.length > 0 && (
          <Fold level={3} title={t('card.attention.historyToggle')} count={closed.length}>
            <ul className="-ml-5.5 grid gap-3 pt-2">
              {closed.map((attention) => (
                <AttentionHistoryCard key={attention.id} attention={attention} state={state} />
              ))}
            </ul>
          </Fold>
        )}
      </div>
    </div>
  )
}
