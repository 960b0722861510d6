/*
 * Lets people tie a card to a deliverable of the project's roadmap and names the phase it belongs
 * to. A choice shows at once from local state, is then sent to the server, and gives way to the
 * card's own value when that catches up. A failed request brings back what was shown before.
 */
import { useQuery } from '@tanstack/react-query'
import { Route } from 'lucide-react'
import { useState } from 'react'
import { getProjectRoadmap, linkRoadmapCards } from '../../../api/roadmap.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { DeliverableSelect } from '../../../ui/roadmap/DeliverableSelect.tsx'
import { useCardDetail } from '../data/card-context.ts'
import { IconLink } from './IconLink.tsx'

/** The deliverable of the project's roadmap that a card serves. Not there in projects without a roadmap. */
export function CardRoadmapLink() {
  const t = useText()
  const { card, project, can, deliverableLinked } = useCardDetail()
  const { addNotification } = useNotifications()
  const { orgSlug, wsSlug, projectId } = project
  const { data: roadmap } = useQuery({
    queryKey: ['card-roadmap', orgSlug, wsSlug, projectId],
    queryFn: () => getProjectRoadmap(orgSlug, wsSlug, projectId),
  })
  const stored = card.roadmapDeliverableId
  /** What was chosen here, until the card comes back with it. */
  const [choice, setChoice] = useState<{ from: string | null; to: string | null } | null>(null)
  const [isBusy, setBusy] = useState(false)
  // Setting state while rendering makes React render again at once. It can't loop, because
  // `choice` is null the next time.
  if (choice && choice.to === stored) setChoice(null)
  // A choice counts only while the card still says what it said when the choice was made. With `a`
  // stored and `b` chosen, `b` is shown; if the card then comes back with `c`, `c` is shown.
  const chosen = choice?.from === stored ? choice.to : stored
  // There is no data while loading either, so nothing is drawn then. A roadmap without phases
  // still shows if the card has a link, so that the link can be seen and taken off.
  if (!roadmap || (!roadmap.phases.length && !stored)) return null

  const choose = async (next: string | null) => {
    if (next === chosen) return
    setChoice({ from: stored, to: next })
    setBusy(true)
    try {
      // The expected value is what is shown here, not `stored`, which may lag. After `a` to `b`,
      // with the card still at `a`, a change to `c` expects `b`.
      const link = { cardId: card.id, deliverableId: next, expectedDeliverableId: chosen }
      await linkRoadmapCards(orgSlug, wsSlug, projectId, [link])
      deliverableLinked(next)
    } catch (error) {
      // `choice` is the value from before this call, so a failed step from `b` to `c` returns to
      // `b` even if the card still says `a`.
      setChoice(choice)
      addNotification({ type: 'error', message: safeErrorMessage(error, t('roadmapView.linkError')) })
    }
    // Reached after a failure too, since the catch block does not throw again.
    setBusy(false)
  }
  // -1 when nothing is chosen or when no phase holds the chosen deliverable; only the second case
  // shows the warning. Positions count from 0, so the text adds 1.
  const at = roadmap.phases.findIndex(({ deliverables }) => deliverables.some(({ id }) => id === chosen))
  const address = `/o/${encodeURIComponent(orgSlug)}/w/${encodeURIComponent(wsSlug)}/projects/${encodeURIComponent(projectId)}`
  return (
    <div role="group" aria-label={t('cardRoadmap.label')} className="grid gap-1.5">
      <span aria-hidden className="text-xs leading-4 font-semibold text-muted">
        {t('cardRoadmap.label')}
      </span>
      <div className="flex items-center gap-1.5">
        <DeliverableSelect
          className="flex-1"
          roadmap={roadmap}
          value={chosen}
          ariaLabel={t('cardRoadmap.pickerAria')}
          disabled={!can.edit || isBusy}
          onChange={(next) => void choose(next)}
        />
        <IconLink to={`${address}?view=roadmap`} icon={<Route aria-hidden />} label={t('cardRoadmap.openRoadmap')} />
      </div>
      {at >= 0 && (
        <p className="text-xs leading-4 text-muted">
          {t('cardRoadmap.phase', { index: at + 1, name: roadmap.phases[at]!.name })}
        </p>
      )}
      {chosen && at < 0 && <p className="text-xs leading-4 text-warning">{t('cardRoadmap.dangling')}</p>}
    </div>
  )
}
