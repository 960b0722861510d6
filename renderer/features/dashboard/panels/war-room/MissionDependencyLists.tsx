/*
 * Shows which missions hold this one up and which ones it holds up, each as a list of buttons that
 * open them. The counts on the mission decide whether a list appears; its ids are looked up among
 * the dashboard's missions to fill the rows. Where none can be found, a sentence with the count
 * takes their place.
 */
import { Link2 } from 'lucide-react'
import type { CockpitMission } from '../../../../api/pilotage-records.ts'
import { useText } from '../../../../core/i18n.ts'
import { hueStyle } from '../../../../ui/format/hues.ts'
import { SectionHeading } from '../../../../ui/layout/SectionHeading.tsx'
import { MISSION_STATUS_HUES } from '../../../cockpit/public.ts'
import { useInHomePanels } from '../home-panels.ts'

interface ListProps {
  title: string
  ids: readonly string[]
  /** Said where the home knows none of them. */
  counted: string
}

function Missions({ title, ids, counted }: ListProps) {
  const { dashboard, openMission } = useInHomePanels()
  // Keeps the order of the ids and drops those the dashboard lacks. For ids a, b and c with only a
  // and c known, two rows appear; the counted sentence is said only when no row is left.
  const missions = ids.flatMap((id) => dashboard.missions.filter((mission) => mission.id === id))
  return (
    <div className="grid gap-1">
      <h4 className="text-xs font-medium text-muted">{title}</h4>
      {missions.length === 0 && <p>{counted}</p>}
      <ul>
        {missions.map(({ id, objective, status }) => (
          <li key={id}>
            <button
              type="button"
              onClick={() => openMission(id)}
              className="flex min-h-8 w-full items-center gap-2.5 rounded-md px-1.5 text-left transition hover:bg-hover"
            >
              <i
                aria-hidden
                style={hueStyle(MISSION_STATUS_HUES[status])}
                className="size-2 shrink-0 rounded-full bg-(--hue)"
              />
              <span className="truncate">{objective}</span>
            </button>
          </li>
        ))}
      </ul>
    </div>
  )
}

/** What the mission waits for, and what waits for it. */
export function MissionDependencyLists({ mission }: { mission: CockpitMission }) {
  const t = useText()
  const { blockingCount, blockedByCount, blockingIds, blockedByIds } = mission
  // Goes by the counts and not by the ids, so a dependency that cannot be looked up still shows
  // the section.
  if (blockingCount + blockedByCount === 0) return null
  return (
    <section className="grid gap-2">
      <SectionHeading level={3} icon={<Link2 />} title={t('cockpit.dependencies.title')} />
      {blockedByCount > 0 && (
        <Missions
          title={t('cockpit.deps.blockedByTitle')}
          ids={blockedByIds}
          counted={t('cockpit.dependencies.blockedBy', { count: blockedByCount })}
        />
      )}
      {blockingCount > 0 && (
        <Missions
          title={t('cockpit.deps.blocksTitle')}
          ids={blockingIds}
          counted={t('cockpit.dependencies.blocks', { count: blockingCount })}
        />
      )}
    </section>
  )
}
