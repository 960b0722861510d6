import type { CockpitEvent, PilotageInsight } from '../../../api/pilotage-records.ts'
import type { PanelStackEntry } from '../../../core/panel-stack.ts'
import { RegisteredPanel } from '../../../shell/panels/PanelHost.tsx'
import { DecisionDetailPanel } from './DecisionDetailPanel.tsx'
import { EventPanel } from './event/EventPanel.tsx'
import { useInHomePanels } from './home-panels.ts'
import { InsightDetailPanel } from './insight/InsightDetailPanel.tsx'
import { MemberPanel } from './member/MemberPanel.tsx'
import { RecordGone } from './RecordGone.tsx'
import { TodoDetailPanel } from './todo/TodoDetailPanel.tsx'
import { MissionWarRoomPanel } from './war-room/MissionWarRoomPanel.tsx'

interface Props {
  entry: PanelStackEntry
  onPop(): void
}

/** The panel for a kind of record, with the record as the home knows it now. */
export default function CockpitPanelContent({ entry, onPop }: Props) {
  const { dashboard } = useInHomePanels()
  const { type, id, data } = entry
  // Finds the entry's record in a list by id, or gives undefined.
  const named = <Record extends { id: string }>(all: readonly Record[]) => all.find((one) => one.id === id)
  switch (type) {
    case 'mission': {
      const mission = named(dashboard.missions)
      return mission ? <MissionWarRoomPanel mission={mission} /> : <RecordGone />
    }
    case 'todo': {
      const todo = named(dashboard.todos)
      return todo ? <TodoDetailPanel todo={todo} /> : <RecordGone />
    }
    case 'decision': {
      const decision = named(dashboard.decisions)
      return decision ? <DecisionDetailPanel decision={decision} /> : <RecordGone />
    }
    case 'insight': {
      // The dashboard's copy comes first as the fresher one. What the opener handed over serves
      // for an insight that the dashboard doesn't hold.
      const insight = named(dashboard.insights) ?? (data as PilotageInsight | undefined)
      return insight ? <InsightDetailPanel insight={insight} /> : <RecordGone />
    }
    case 'event':
      // The other way round than for insights: the handed-over event wins, and the recent ones are
      // the fallback. The id goes along too, since both can be missing, as with an older event
      // after a reload.
      return <EventPanel id={id} event={(data as CockpitEvent | undefined) ?? named(dashboard.recentEvents)} />
    case 'member':
      return <MemberPanel userId={id} />
    default: {
      // Old links name an agent by its member.
      const configId = dashboard.agents.find(({ agentId }) => agentId === id)?.configId ?? id
      // Only the id is swapped, on a copy, so the entry in the stack and its address stay as they
      // were. An id that matches no agent's member is passed on unchanged.
      return <RegisteredPanel entry={{ ...entry, id: configId }} onClose={onPop} />
    }
  }
}
