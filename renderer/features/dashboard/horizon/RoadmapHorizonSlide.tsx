/*
 * Draws one project's roadmap: its name with the pin, its phases, the current phase and the links
 * into the project. phasesOf turns the entry into a list of phases, and whether that list is empty
 * decides between the stepper and NoPhases, whether the overall progress shows, and which link
 * stands out. A roadmap of null counts as failed, one without phases as not made yet. Nothing is
 * kept here: the pin comes in as isPinned and goes out through onPin.
 */
import { Map as MapIcon, Pin } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { ButtonLink } from '../../../ui/ButtonLink.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import type { DashboardRoadmapEntry } from '../../cockpit/public.ts'
import { phasesOf } from './roadmap-entries.ts'
import { CurrentPhase, GlobalProgress, PhaseStepper } from './RoadmapPhases.tsx'

/**
 * Numbers for the dashed circles. The length also tells which circle is the last and gets no line
 * after it.
 */
const PLACES = [1, 2, 3, 4, 5]

/** Stands where phases will be. */
function NoPhases({ isFailed }: { isFailed: boolean }) {
  const t = useText()
  // A failed roadmap gets its message alone. The dashed circles and the hint about a first roadmap
  // belong to a project that has none yet.
  return (
    <div className="grid gap-4">
      {!isFailed && (
        <div aria-hidden className="flex items-center">
          {PLACES.map((place) => (
            <span key={place} className="flex items-center not-last:flex-1">
              <i className="grid size-6 shrink-0 place-items-center rounded-full border border-dashed border-line-strong text-2xs text-faint not-italic">
                {place}
              </i>
              {place < PLACES.length && <i className="flex-1 border-t border-dashed border-line-strong" />}
            </span>
          ))}
        </div>
      )}
      <div className="rounded-lg border border-line bg-elevated/50 px-3 py-2.5">
        <p className="font-semibold">{t(isFailed ? 'dashboard.hz.roadmapFailed' : 'dashboard.hz.noRoadmap')}</p>
        {!isFailed && <p className="text-xs text-muted">{t('dashboard.hz.firstRoadmapHint')}</p>}
      </div>
    </div>
  )
}

interface Props {
  entry: DashboardRoadmapEntry
  wsBase: string
  isPinned: boolean
  /**
   * Gets null to take the pin away, otherwise the id of the project to pin.
   */
  onPin(projectId: string | null): void
}

/** How far one project is, and the way into it. */
export function RoadmapHorizonSlide({ entry, wsBase, isPinned, onPin }: Props) {
  const t = useText()
  const { projectId, projectName, roadmap, progress } = entry
  const phases = phasesOf(entry)
  // Found by its place and not by its state, so a phase that is already executed can still be
  // shown here. Undefined when the current index lies outside the list.
  const current = phases.find(({ isCurrent }) => isCurrent)
  // Encoded so that an id with a slash or a question mark stays one segment of the path, also when
  // the query is put after it.
  const base = `${wsBase}/projects/${encodeURIComponent(projectId)}`
  // With phases, opening the project is the primary link and viewing the roadmap the secondary
  // one. A roadmap without phases turns that round and offers to create one. A roadmap of null
  // leaves only the link to the project, as primary.
  const hasPhases = phases.length > 0
  return (
    <div className="flex h-full flex-wrap gap-x-6 gap-y-4 p-4">
      <div className="flex min-w-0 flex-[1_1_18rem] flex-col gap-3">
        <div className="flex items-center gap-2">
          <IconButton
            size="sm"
            icon={<Pin className={isPinned ? 'fill-amber text-amber' : ''} />}
            label={t(isPinned ? 'dashboard.hz.unpinRoadmap' : 'dashboard.hz.pinRoadmap')}
            aria-pressed={isPinned}
            onClick={() => onPin(isPinned ? null : projectId)}
          />
          <h2 className="min-w-0 flex-1 truncate text-lg leading-6 font-semibold">{projectName}</h2>
          <Badge variant="accent">
            <MapIcon aria-hidden />
            {t('dashboard.hz.oneRoadmap')}
          </Badge>
        </div>
        {hasPhases ? (
          <PhaseStepper phases={phases} label={t('dashboard.hz.phasesOf', { name: projectName })} />
        ) : (
          <NoPhases isFailed={roadmap === null} />
        )}
        {current && <CurrentPhase phase={current} />}
        <div className="mt-auto flex flex-wrap gap-2">
          <ButtonLink size="sm" variant={hasPhases || !roadmap ? 'primary' : 'secondary'} to={base}>
            {t('dashboard.hz.openProject')}
          </ButtonLink>
          {roadmap && (
            <ButtonLink size="sm" variant={hasPhases ? 'secondary' : 'primary'} to={`${base}?view=roadmap`}>
              {t(hasPhases ? 'dashboard.hz.viewRoadmap' : 'dashboard.hz.createRoadmap')}
            </ButtonLink>
          )}
        </div>
      </div>
      {hasPhases && <GlobalProgress phases={phases} percent={Math.round(progress?.globalProgress ?? 0)} />}
    </div>
  )
}
