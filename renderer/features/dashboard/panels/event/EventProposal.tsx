/*
 * Shows an agent's proposal in one of two forms. While its id is among the home's pending
 * proposals, it is an approval to be answered; after that, a read-only record is built from the
 * event's metadata.
 */
import { Wrench } from 'lucide-react'
import type { CockpitEvent } from '../../../../api/pilotage-records.ts'
import { usePanelStack } from '../../../../contexts/panel-stack.tsx'
import { useText } from '../../../../core/i18n.ts'
import { AgentWords } from '../../../../ui/approval/AgentWords.tsx'
import { Approval } from '../../../../ui/approval/Approval.tsx'
import { ToolInput } from '../../../../ui/approval/ToolInput.tsx'
import { wordsOf } from '../../../../ui/approval/words.ts'
import { Badge } from '../../../../ui/Badge.tsx'
import { eventMetadata, metadataString, toolProposalLabel, useProposalAnswers } from '../../../cockpit/public.ts'
import { useInHomePanels } from '../home-panels.ts'
import { parseInputPreview, proposalIdOf } from './facts.ts'

/** What an agent asked for: to be decided while it waits, afterwards to be read. */
export function EventProposal({ event }: { event: CockpitEvent }) {
  const t = useText()
  const { orgSlug, wsSlug, proposals, refresh } = useInHomePanels()
  const { removePanel } = usePanelStack()
  // All hooks must stay above the early return, because a proposal can leave the pending list
  // while this is mounted.
  const { onApproveProposal, onRejectProposal } = useProposalAnswers({ orgSlug, wsSlug }, refresh)
  const id = proposalIdOf(event)
  const pending = proposals.find((one) => one.id === id)
  if (pending)
    return (
      <Approval
        proposal={pending}
        onAnswer={async (answer) => {
          await (answer === 'approve' ? onApproveProposal : onRejectProposal)(id)
          // Runs only once the answer has gone through; if it throws, the panel stays open.
          removePanel(event.id)
        }}
      />
    )

  const metadata = eventMetadata(event)
  // The cast promises five strings in the order of the keys, so both lists must change together.
  const [toolId, description, reasonSummary, preview, outcome] = [
    'proposalType',
    'description',
    'reasonSummary',
    'inputPreview',
    'outcome',
  ].map((key) => metadataString(metadata, key)) as [string, string, string, string, string]
  // An object is shown as it is, while text is wrapped first: `{"a":1}` stays an object, but `[1]`
  // comes back as a string and is shown under `input`.
  const input = parseInputPreview(preview)
  const words = wordsOf({ description, reasonSummary, input })
  // A blank preview gives `undefined`, so an event with no tool, words or input leaves no empty
  // box.
  if (!toolId && !words && input === undefined) return null
  return (
    <section className="grid gap-2.5 rounded-lg border border-line bg-elevated/40 p-3">
      <div className="flex flex-wrap items-center gap-2">
        <Badge variant="ai">
          <Wrench aria-hidden />
          {toolId ? toolProposalLabel(toolId) : t('cockpit.eventDetail.agentProposal')}
        </Badge>
        {outcome === 'approved' && <Badge variant="success">{t('approval.approved')}</Badge>}
        {outcome === 'rejected' && <Badge variant="error">{t('approval.rejected')}</Badge>}
      </div>
      {typeof input === 'string' ? <ToolInput input={{ input }} /> : <ToolInput input={input} />}
      {words && <AgentWords name={event.actorIsAgent ? (event.actorName ?? undefined) : undefined} words={words} />}
    </section>
  )
}
