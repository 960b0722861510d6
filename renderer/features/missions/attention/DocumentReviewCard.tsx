/*
 * Shows one document that waits for acceptance, with its title, its description and a link that
 * opens it. Whoever may edit the document also gets the buttons to approve it or to ask for
 * changes. Both pass the verdict to the attention state of the panel, which also says whether this
 * document is busy; the card keeps no state of its own.
 */
import { ArrowUpRight, FileText } from 'lucide-react'
import type { Document } from '../../../api/documents.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { ButtonLink } from '../../../ui/ButtonLink.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { cardDocumentHref, useCardDetail } from '../../cards/public.ts'
import { useDocumentAbilities } from '../../documents/public.ts'
import type { CardAttentionState } from './use-attention.ts'

/** A document of the card that somebody has to accept. */
export function AttentionDocumentReviewCard({ document, state }: { document: Document; state: CardAttentionState }) {
  // An empty description leaves no paragraph behind, and the link is there for everybody, also
  // while a verdict is on its way.
  const t = useText()
  // Both slugs are needed only for the address of the document.
  const { orgSlug, wsSlug } = useCardDetail().project
  // Asked for this very document, as the right to edit decides who may give a verdict. Without it
  // both buttons are missing, not just disabled.
  const mayReview = useDocumentAbilities().edit(document)
  // Looked up by the document's id. While it is true the spinner shows and both buttons are
  // disabled, so a second verdict can't be clicked on top of the first.
  const isBusy = state.isBusy(document.id)
  // An empty title falls back as well, not just a missing one. The buttons get the same name
  // through about, so that equal buttons in a list can be told apart.
  const title = document.title || t('documents.untitled')
  return (
    <li className="grid gap-2.5 rounded-lg border border-line-strong p-3">
      <div className="flex items-center gap-2">
        <Badge variant="accent">
          <FileText aria-hidden />
          {t('card.attention.documentReviewKind')}
        </Badge>
        {isBusy && <Spinner />}
      </div>
      <div>
        <h4 className="font-semibold wrap-anywhere">{title}</h4>
        {document.description && <p className="wrap-anywhere text-muted">{document.description}</p>}
      </div>
      <div className="flex flex-wrap items-center gap-1.5">
        {mayReview && (
          <>
            <Button
              size="sm"
              variant="secondary"
              about={title}
              disabled={isBusy}
              onClick={() => void state.review(document, 'approved')}
            >
              {t('docView.approve')}
            </Button>
            <Button
              size="sm"
              variant="ghost"
              about={title}
              disabled={isBusy}
              onClick={() => void state.review(document, 'changes_requested')}
            >
              {t('docView.requestChanges')}
            </Button>
          </>
        )}
        <ButtonLink variant="ghost" size="sm" to={cardDocumentHref(orgSlug, wsSlug, document)} className="ml-auto">
          {t('cardDocuments.openDocument')}
          <ArrowUpRight size={14} aria-hidden />
        </ButtonLink>
      </div>
    </li>
  )
}
