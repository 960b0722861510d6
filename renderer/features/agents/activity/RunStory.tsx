import { Suspense } from 'react'
import type { ToolProposal } from '../../../api/missions.ts'
import { Approval } from '../../../ui/approval/Approval.tsx'
import { MissionEventTimeline } from '../../missions/public.ts'
import type { AnswerProposal } from './answering.ts'
import type { useListedRun } from './listed-run.ts'

interface Props {
  followed: ReturnType<typeof useListedRun>
  proposals: readonly ToolProposal[]
  onAnswer: AnswerProposal
}

/** Everything that one run tells, live while it goes on, and what it waits for. */
export const RunStory = ({ followed: { run, isLive, refresh }, proposals, onAnswer }: Props) => (
  <>
    {/* It loads when a run is first opened, while the screen around it stays. */}
    <Suspense>
      <MissionEventTimeline events={run?.progress ?? []} isLive={isLive} agentUserId={run?.agentUserId} />
    </Suspense>
    {proposals.map((proposal) => (
      <Approval
        key={proposal.id}
        proposal={proposal}
        isListed={proposals.length > 1}
        onAnswer={(answer) => onAnswer(proposal, answer).finally(refresh)}
      />
    ))}
  </>
)
