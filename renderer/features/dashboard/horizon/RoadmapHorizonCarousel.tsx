/*
 * Shows the roadmap entries as one row of slides, with arrows and dots below it. The entries first
 * pass through withPinnedFirst, and the slide index that the hook, the arrows and the dots share
 * is a place in that reordered list, not in `entries`. useCarousel holds the position, and the
 * track, the arrows and the dots work through what it returns. While loading, or without any
 * entry, a placeholder stands in for the whole row.
 */
import { ChevronLeft, ChevronRight, Map as MapIcon } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { ButtonLink } from '../../../ui/ButtonLink.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { PaneEmpty, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import type { DashboardRoadmapEntry } from '../../cockpit/public.ts'
import { PageDots } from './PageDots.tsx'
import { withPinnedFirst } from './roadmap-entries.ts'
import { RoadmapHorizonSlide } from './RoadmapHorizonSlide.tsx'
import { useCarousel } from './useCarousel.ts'

interface Props {
  entries: readonly DashboardRoadmapEntry[]
  wsBase: string
  isLoading: boolean
  pinnedId: string | null
  onPin(projectId: string | null): void
}

/** The roadmaps of the first projects, one at a time. */
export function RoadmapHorizonCarousel({ entries, wsBase, isLoading, pinnedId, onPin }: Props) {
  const t = useText()
  // With entries A, B, C and C pinned, the slides are C, A, B. A pin that matches no entry leaves
  // the order alone.
  const slides = withPinnedFirst(entries, pinnedId)
  // Runs before the early returns below, since React needs the same hooks in each render, so the
  // count may be 0 here.
  const { current, goTo, back, on, hover, track, staysMs } = useCarousel(slides.length, pinnedId)
  // Comes before the check for an empty list, which would otherwise say that there is no roadmap
  // while the entries are still on their way.
  if (isLoading) return <PaneLoading rows={3} label={t('dashboard.hz.roadmap')} />
  if (!slides.length)
    return (
      <PaneEmpty
        icon={<MapIcon aria-hidden />}
        title={t('dashboard.hz.noRoadmap')}
        description={t('dashboard.hz.createRoadmapHint')}
        action={
          <ButtonLink size="sm" variant="secondary" to={`${wsBase}/projects`}>
            {t('dashboard.hz.viewProjects')}
          </ButtonLink>
        }
      />
    )
  // Taken out so that it can be joined with the fixed classes; what remains carries the ref along
  // with the handlers.
  const { className, ...handlers } = track
  // Slides out of sight stay in the page but are inert, so the focus cannot land on their links.
  return (
    <div {...hover} className="flex h-full flex-col">
      <div
        role="region"
        aria-label={t('dashboard.hz.roadmap')}
        {...handlers}
        className={`relative flex flex-1 snap-x snap-mandatory touch-pan-y overflow-hidden rounded-lg -outline-offset-2 ${className}`}
      >
        {slides.map((entry, at) => (
          <div key={entry.projectId} inert={at !== current} className="w-full shrink-0 snap-start">
            <RoadmapHorizonSlide entry={entry} wsBase={wsBase} isPinned={entry.projectId === pinnedId} onPin={onPin} />
          </div>
        ))}
      </div>
      {slides.length > 1 && (
        <div className="flex items-center justify-center gap-1 pb-2">
          <IconButton
            size="sm"
            icon={<ChevronLeft />}
            label={t('common.previous')}
            disabled={current === 0}
            onClick={back}
          />
          <PageDots
            names={slides.map(({ projectName }) => projectName)}
            current={current}
            staysMs={staysMs}
            marked={slides.findIndex(({ projectId }) => projectId === pinnedId)}
            onChoose={goTo}
          />
          <IconButton
            size="sm"
            icon={<ChevronRight />}
            label={t('common.next')}
            disabled={current === slides.length - 1}
            onClick={on}
          />
        </div>
      )}
    </div>
  )
}
