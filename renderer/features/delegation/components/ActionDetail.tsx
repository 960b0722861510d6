/*
 * Picks the view for an opened item: a proposal goes to its own review component, and the other
 * kinds get a plain detail view. That view takes the frame's props from the header hook and its
 * controls from the footer hook, then shows one body: a hint, a failure or the item's text. An
 * item that carries a recovery also shows the decision already saved for it.
 */
import { Suspense } from 'react'
import { useText } from '../../../core/i18n.ts'
import { ButtonLink } from '../../../ui/ButtonLink.tsx'
import { MarkdownRenderer } from '../../../ui/markdown/MarkdownRenderer.tsx'
import { RunFailure } from '../../missions/public.ts'
import type { OpenItem } from '../data/reply.ts'
import { wordsOf } from '../logic/item-words.ts'
import { cardPath } from '../logic/source-path.ts'
import { useActionFooter } from './ActionFooters.tsx'
import { Detail } from './Detail.tsx'
import { useItemHeader, type ItemDetailProps } from './item-header.tsx'
import { DelegationProposalReview } from './DelegationProposalReview.tsx'

/**
 * An answer keeps its words in a different field from the other recovery types, so the type has to
 * be tested before the text is read.
 */
function SavedDecision({ recovery }: { recovery: NonNullable<OpenItem['item']['recovery']> }) {
  const t = useText()
  return (
    <section className="grid gap-2 rounded-lg border border-warning/25 bg-warning/8 px-4 py-3 text-sm">
      <h3 className="font-semibold text-warning">{t('delegation.resumePending')}</h3>
      <p className="text-muted">{t('delegation.savedDecision')}</p>
      <blockquote className="border-l-2 border-line-strong pl-3 whitespace-pre-wrap select-text">
        {recovery.type === 'answer' ? recovery.answer : recovery.note}
      </blockquote>
    </section>
  )
}

function PlainDetail(props: ItemDetailProps) {
  const t = useText()
  const header = useItemHeader(props)
  const footer = useActionFooter(props)
  const { item, place } = props
  const { systemCode, recovery, projectId, cardId, agentUserId } = item
  const { details, failure } = wordsOf(item, t)
  // The system code wins over a failure, and a failure over the details, so one body at most is
  // shown. The saved decision comes below whichever it is.
  return (
    <Detail {...header} footer={footer}>
      {systemCode === 'no_available_agent' ? (
        <div className="grid justify-items-start gap-4">
          <p className="text-muted">{t('delegation.assignAgentHint')}</p>
          {cardId && <ButtonLink to={cardPath(place.wsBase, projectId, cardId)}>{t('delegation.openCard')}</ButtonLink>}
        </div>
      ) : failure ? (
        <Suspense>
          <RunFailure isTitled message={failure} agentUserId={agentUserId} />
        </Suspense>
      ) : (
        details && <MarkdownRenderer content={details} headingOffset={2} />
      )}
      {recovery && <SavedDecision recovery={recovery} />}
    </Detail>
  )
}

/**
 * Calls no hook itself, so the kind can decide which component, with its own set of hooks, gets
 * mounted.
 */
export const ActionDetail = (props: ItemDetailProps) =>
  props.item.kind === 'proposal' ? <DelegationProposalReview {...props} /> : <PlainDetail {...props} />
