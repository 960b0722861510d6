/*
 * Lists the mission's active runs as buttons that lead to the agent behind each one. With no runs
 * it says so instead, and offers those who can manage a button that opens the launch dialog. Both
 * ways out, openAgent and dialog, come from the home panels, so nothing is fetched or kept here.
 */
import { Bot, ChevronRight, Rocket } from 'lucide-react'
import type { CockpitMission } from '../../../../api/pilotage-records.ts'
import { useText } from '../../../../core/i18n.ts'
import { Badge } from '../../../../ui/Badge.tsx'
import { Button } from '../../../../ui/Button.tsx'
import { SectionHeading } from '../../../../ui/layout/SectionHeading.tsx'
import { useInHomePanels } from '../home-panels.ts'

/** The agents that work on the mission now, or the way to send one. */
export function AgentsAtWork({ mission: { activeMissionRuns } }: { mission: CockpitMission }) {
  const t = useText()
  // Only the launch button depends on canManage; the rows can be opened by whoever sees them.
  const { canManage, openAgent, dialog } = useInHomePanels()
  // Rows are keyed by the run and not by the agent: one agent with two runs gets two rows, and
  // both open the same agent. The card title is left out, along with its dot, where a run has
  // none.
  return (
    <section className="grid gap-2">
      <SectionHeading level={3} icon={<Bot />} title={t('cockpit.warroom.aiLever')} />
      {activeMissionRuns.length > 0 ? (
        <ul className="grid gap-1">
          {activeMissionRuns.map(({ id, agentId, agentName, cardTitle }) => (
            <li key={id}>
              <button
                type="button"
                onClick={() => openAgent(agentId)}
                className="flex min-h-9 w-full items-center gap-2 rounded-md border border-line px-3 py-1.5 text-left transition hover:bg-hover"
              >
                <span className="min-w-0 flex-1 truncate">
                  <span className="font-medium">{agentName}</span>
                  {cardTitle && <span className="text-muted"> · {cardTitle}</span>}
                </span>
                <Badge variant="ai">{t('cockpit.agents.running')}</Badge>
                <ChevronRight size={14} aria-hidden className="shrink-0 text-faint" />
              </button>
            </li>
          ))}
        </ul>
      ) : (
        <div className="flex flex-wrap items-center gap-3">
          <p className="min-w-0 flex-1 text-muted">{t('cockpit.warroom.noAiActive')}</p>
          {canManage && (
            <Button variant="secondary" size="sm" onClick={() => dialog.open('launch-agent')}>
              <Rocket size={14} aria-hidden />
              {t('cockpit.warroom.deployAi')}
            </Button>
          )}
        </div>
      )}
    </section>
  )
}
