/*
 * Draws one relation of the open card as a link to the other card, with a remove button for those
 * who may edit. For a card that blocks the open one it also works out the state of that
 * prerequisite, which decides the icon, the tint and the line below the title. A plain click opens
 * the other card through the card context, while the link keeps a full address for a new tab or
 * window.
 */
import { ArrowRight, Check, Copy, Link2, ListTree, TriangleAlert, X, type LucideIcon } from 'lucide-react'
import type { MouseEvent } from 'react'
import { Link } from 'react-router'
import type { CardRelationType } from '../../../api/card-relations.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { useCardDetail } from '../data/card-context.ts'
import {
  prerequisiteState,
  RELATION_KIND_LABEL_KEYS,
  type PrerequisiteState,
  type SeenRelation,
} from '../logic/relations.ts'

/**
 * Has no entry for blocked_by, whose icon depends on the state of the other card and not on the
 * kind alone.
 */
const ICONS: Record<Exclude<CardRelationType, 'blocked_by'>, LucideIcon> = {
  blocks: ArrowRight,
  related_to: Link2,
  duplicates: Copy,
  parent_of: ListTree,
}
const STATES: Record<PrerequisiteState, TextKey> = {
  done: 'orchestration.prerequisiteDone',
  deleted: 'orchestration.prerequisiteDeleted',
  archived: 'orchestration.prerequisiteArchived',
  reviewPending: 'orchestration.prerequisiteReviewPending',
  pending: 'orchestration.prerequisitePending',
}

interface Props {
  relation: SeenRelation
  isBusy: boolean
  onRemove(): void
}

/** A card that is tied to the open one. */
export function RelationRow({ relation, isBusy, onRemove }: Props) {
  const t = useText()
  const { card, project, can, openCard } = useCardDetail()
  const { kind, cardId } = relation
  // Undefined when project.cards does not hold the card; the title then comes from the relation
  // itself.
  const other = project.cards.find(({ id }) => id === cardId)
  // An empty title of a card that was found does not fall back to the relation's: ?? lets ''
  // through, and || then turns it into the text for untitled.
  const title = (other?.title ?? relation.title) || t('common.untitled')
  // Stays null for the other kinds, which leaves out the line about the state and makes the icon
  // faint.
  const state = kind === 'blocked_by' ? prerequisiteState(cardId, other, card.dependencyState) : null
  // Any state but done is drawn as a warning, deleted and archived included.
  const tint = state === 'done' ? 'text-success' : 'text-warning'
  const Icon = kind === 'blocked_by' ? (state === 'done' ? Check : TriangleAlert) : ICONS[kind]
  const { orgSlug, wsSlug, projectId } = project
  const address = `/o/${encodeURIComponent(orgSlug)}/w/${encodeURIComponent(wsSlug)}/projects/${encodeURIComponent(projectId)}`
  const open = (event: MouseEvent) => {
    // With a modifier key, or without a card to hand to openCard, the click is left to the link
    // and its address.
    if (!other || event.ctrlKey || event.metaKey || event.shiftKey) return
    // Over this one, so that the way back leads here.
    event.preventDefault()
    openCard(other)
  }
  return (
    <li className="group flex min-h-10 items-center gap-2.5 py-1.5 pr-1.5 pl-3">
      <Icon size={14} aria-hidden className={`shrink-0 ${state ? tint : 'text-faint'}`} />
      <div className="min-w-0 flex-1">
        <Link
          data-relation-link
          to={`${address}?view=tasks&card=${encodeURIComponent(cardId)}`}
          className="block truncate rounded-xs hover:underline"
          onClick={open}
        >
          {title}
        </Link>
        {state && <p className={`text-xs leading-4 ${tint}`}>{t(STATES[state])}</p>}
      </div>
      {can.edit && (
        <IconButton
          size="sm"
          icon={<X />}
          label={t('relation.removeRelationLabel', { type: t(RELATION_KIND_LABEL_KEYS[kind]), title })}
          tooltip={t('common.remove')}
          disabled={isBusy}
          onClick={onRemove}
        />
      )}
    </li>
  )
}
