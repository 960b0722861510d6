/*
 * Lists how a card depends on others, in both directions, with a link to each. CardDependencyLinks
 * takes the blockers from the card's own dependency state and finds the dependents by searching
 * the project's cards for those that name this card as a blocker. Both lists are brought to the
 * same row shape and drawn by DependencyGroup. A plain click opens a card that the project has at
 * hand, and other clicks are left to the link.
 */
import { ArrowUpRight, Link2, TriangleAlert } from 'lucide-react'
import { Link } from 'react-router'
import type { CardDependencyState } from '../../../api/cards.ts'
import { workspacePath } from '../../../contexts/session/last-workspace.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { Badge, type BadgeVariant } from '../../../ui/Badge.tsx'
import { useCardDetail } from '../../cards/public.ts'

type Blocker = CardDependencyState['blockers'][number]

/**
 * The order counts: deletion wins over archiving, and both over status, so a blocker that is
 * archived and done reads as archived. A blocker that is done yet still listed is described as
 * awaiting its review.
 */
export function dependencyBlockerHintKey({ deleted, archived, status }: Omit<Blocker, 'cardId' | 'title'>): TextKey {
  if (deleted) return 'orchestration.prerequisiteDeleted'
  if (archived) return 'orchestration.prerequisiteArchived'
  return status === 'done' ? 'orchestration.prerequisiteReviewPending' : 'orchestration.prerequisitePending'
}

interface GroupProps {
  label: string
  tone: BadgeVariant
  rows: readonly { cardId: string; title: string; hint: string }[]
}

/**
 * The tone sets the icon and the colours as well as the badge, and an empty group draws nothing,
 * heading included.
 */
function DependencyGroup({ label, tone, rows }: GroupProps) {
  const t = useText()
  const { project, openCard } = useCardDetail()
  const Icon = tone === 'warning' ? TriangleAlert : Link2
  if (!rows.length) return null
  return (
    <div>
      <p className="flex items-center gap-2 text-xs text-muted">
        {label}
        <Badge variant={tone}>{rows.length}</Badge>
      </p>
      <ul className="mt-1">
        {rows.map(({ cardId, title, hint }) => {
          // Undefined when the project's list does not hold the card, as can be with a blocker;
          // the row is shown all the same, from its own title.
          const card = project.cards.find(({ id }) => id === cardId)
          // A real address, so that the link can be opened in a new tab or copied. The project id
          // is encoded here and the card id in the query below.
          const address = `${workspacePath(project)}/projects/${encodeURIComponent(project.projectId)}`
          return (
            <li key={cardId}>
              <Link
                to={`${address}?view=tasks&card=${encodeURIComponent(cardId)}`}
                onClick={(event) => {
                  // Without a card there is nothing to hand to openCard, and with a modifier key
                  // the user wants a tab or window of their own. In both cases the link does its
                  // normal work.
                  if (!card || event.ctrlKey || event.metaKey || event.shiftKey) return
                  // Over this one, so that the way back leads here.
                  event.preventDefault()
                  openCard(card)
                }}
                className="group -mx-1.5 flex items-start gap-2 rounded-sm px-1.5 py-1 transition hover:bg-hover"
              >
                <Icon
                  size={14}
                  aria-hidden
                  className={`mt-0.5 shrink-0 ${tone === 'warning' ? 'text-warning' : 'text-faint'}`}
                />
                <span className="min-w-0 flex-1">
                  <span className="block wrap-anywhere">{title || t('common.untitled')}</span>
                  <span className={`block text-xs ${tone === 'warning' ? 'text-warning' : 'text-muted'}`}>{hint}</span>
                </span>
                <ArrowUpRight size={14} aria-hidden className="mt-0.5 shrink-0 opacity-0 group-hover:opacity-100" />
              </Link>
            </li>
          )
        })}
      </ul>
    </div>
  )
}

/** The cards that the open one waits for, and those that wait for it. */
export function CardDependencyLinks() {
  const t = useText()
  const { card, project } = useCardDetail()
  const blockers = card.dependencyState?.blockers ?? []
  // Dependents are not stored on this card but derived. If A is open and B lists A among its
  // blockers, B is found here; an archived B is left out, and so is A itself.
  const dependents = project.cards.filter(
    ({ id, archived, dependencyState }) =>
      id !== card.id && !archived && dependencyState?.blockers.some(({ cardId }) => cardId === card.id),
  )
  if (!blockers.length && !dependents.length) return null
  // Applies to all dependents alike, because it depends on the open card: once that is done, they
  // wait for its approval rather than for the work.
  const waiting = card.status === 'done' ? 'dependentAwaitingApproval' : 'dependentWaiting'
  return (
    <section className="grid gap-2.5 rounded-lg border border-line bg-surface px-3.5 py-3">
      <h3 className="font-semibold">{t('card.dependencies')}</h3>
      <DependencyGroup
        label={t('card.activity.dependencies.blockedBy')}
        tone="warning"
        rows={blockers.map((blocker) => ({ ...blocker, hint: t(dependencyBlockerHintKey(blocker)) }))}
      />
      <DependencyGroup
        label={t('card.activity.dependencies.blocking')}
        tone="default"
        rows={dependents.map(({ id, title }) => ({
          cardId: id,
          title,
          hint: t(`card.activity.dependencies.${waiting}`),
        }))}
      />
    </section>
  )
}
