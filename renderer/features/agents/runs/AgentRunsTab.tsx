/*
 * Lays out the work of one agent in up to three sections: the runs started here for a cloud agent,
 * the open proposals that no run or mission accounts for, and the missions. It keeps no state,
 * since lists, answers and reloads go through `work`. An error stands above the sections rather
 * than in their place, because `useAgentRuns` keeps the earlier half of its data when one of its
 * two reads fails.
 */
import { Inbox } from 'lucide-react'
import type { AgentExecutionMode } from '../../../api/agents.ts'
import type { ToolProposal } from '../../../api/missions.ts'
import { useText } from '../../../core/i18n.ts'
import { Approval } from '../../../ui/approval/Approval.tsx'
import { EmptyState } from '../../../ui/EmptyState.tsx'
import { PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { unlinkedProposals } from '../activity/rows.ts'
import { AgentMissionList } from './AgentMissionList.tsx'
import { AgentRunList } from './AgentRunList.tsx'
import type { AgentRuns } from './agent-runs.ts'

interface Props {
  orgSlug: string
  wsSlug: string
  /** As the form has it. */
  executionMode: AgentExecutionMode
  /** Of `useAgentRuns`, which the page keeps: it has the number for the tab, and the runs outlive a change of tabs. */
  work: AgentRuns
}

/** What an agent did and does. `NewRunButton` stands beside the tabs. */
export function AgentRunsTab({ orgSlug, wsSlug, executionMode, work }: Props) {
  const t = useText()
  // Only a cloud agent gets the runs section, and for it the last branch below draws no empty
  // state, as that section is already on the page.
  const isCloud = executionMode === 'cloud'
  // `isLoading` holds until the first read has brought data. Later refreshes keep the lists in
  // sight, so the loading pane does not flash up at each event.
  const { missions, error, isLoading } = work
  // What no run below asks for has to be decided too.
  const isOfRun = ({ missionRunId }: ToolProposal) => work.runs.some(({ runId }) => runId === missionRunId)
  // A proposal with `missionRunId` 'r1' is dropped when a run 'r1' was started here, since the
  // step in that run offers the answer. A run not yet named has the id '' and so claims no
  // proposal whose `missionRunId` is absent.
  const unlinked = unlinkedProposals(work.proposals, missions).filter((proposal) => !isOfRun(proposal))
  return (
    <div className="grid gap-3">
      {error && <RetryCallout onRetry={work.reload}>{error}</RetryCallout>}
      {isCloud && (
        <section>
          <SectionHeading title={t('agents.run.title')} count={work.runs.length || undefined} />
          <AgentRunList
            runs={work.runs}
            proposals={work.proposals}
            onAnswer={work.answer}
            isBrief={isLoading || missions.length > 0 || unlinked.length > 0}
          />
        </section>
      )}
      {unlinked.length > 0 && (
        <section className="grid gap-2">
          <SectionHeading title={t('agent.proposals.title')} count={unlinked.length} />
          {unlinked.map((proposal) => (
            <Approval
              key={proposal.id}
              proposal={proposal}
              isListed
              onAnswer={(answer) => work.answer(proposal, answer)}
            />
          ))}
        </section>
      )}
      {isLoading ? (
        <PaneLoading />
      ) : missions.length > 0 ? (
        <section>
          <SectionHeading title={t('agent.mission.title')} count={missions.length} />
          <AgentMissionList orgSlug={orgSlug} wsSlug={wsSlug} work={work} />
        </section>
      ) : (
        !isCloud &&
        !error && (
          <EmptyState
            icon={<Inbox size={20} aria-hidden />}
            title={t('agent.empty.noMissions')}
            description={executionMode === 'external_mcp' && t('agent.empty.queueHint')}
          />
        )
      )}
    </div>
  )
}
