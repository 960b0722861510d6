/*
 * Picks the key moments out of the events it is given and lists them as feed items that open the
 * event. For those who can manage, an item whose event yields a former status also gets an undo
 * button that sets the mission back to it.
 */
import { History, Undo2 } from 'lucide-react'
import type { CockpitEvent, CockpitMission } from '../../../../api/pilotage-records.ts'
import { useText } from '../../../../core/i18n.ts'
import { IconButton } from '../../../../ui/IconButton.tsx'
import { SectionHeading } from '../../../../ui/layout/SectionHeading.tsx'
import { ActivityFeedItem, cockpitStatusLabel } from '../../../cockpit/public.ts'
import { useInHomePanels } from '../home-panels.ts'
import { formerStatusOf, keyMomentsOf } from './signals.ts'

interface Props {
  mission: CockpitMission
  events: readonly CockpitEvent[]
}

/** What changed the course of the mission. Its present status can be taken back from here. */
export function MissionKeyMoments({ mission, events }: Props) {
  const t = useText()
  const { canManage, openEvent, setMissionStatus } = useInHomePanels()
  const moments = keyMomentsOf(events)
  // Without key moments the heading goes as well.
  if (moments.length === 0) return null
  return (
    <section className="grid gap-1">
      <SectionHeading level={3} icon={<History />} title={t('cockpit.warroom.keyMoments')} />
      <ul>
        {moments.map((event) => {
          // Worked out for each event against the mission as it is now. Null, which anybody who
          // cannot manage gets for each row, means no undo button.
          const former = canManage ? formerStatusOf(event, mission) : null
          return (
            <ActivityFeedItem key={event.id} event={event} onEventClick={openEvent}>
              {former && (
                <IconButton
                  size="sm"
                  icon={<Undo2 />}
                  label={t('cockpit.activity.revertTo', { status: cockpitStatusLabel(former) })}
                  onClick={() => setMissionStatus(mission.id, former)}
                />
              )}
            </ActivityFeedItem>
          )
        })}
      </ul>
    </section>
  )
}
