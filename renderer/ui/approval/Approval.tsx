import { Wrench } from 'lucide-react'
import { useId, type ReactNode } from 'react'
import { Badge } from '../Badge.tsx'
import { useGivenAnswer } from './answers.ts'
import { ApprovalBody, type ApprovalProps } from './ApprovalBody.tsx'
import { getToolDisplayName } from './tool-name.ts'

interface Props extends ApprovalProps {
  /** Where it belongs, beside the tool's name: a project, a card. */
  context?: ReactNode
  /** It stays in sight once it is decided, as in a conversation. */
  stays?: boolean
}

/**
 * Asks whether an agent may run a tool: the tool's name and all that it gets stand before the answers. One answer is
 * sent, and with it the question is gone, here and on every other screen.
 */
export function Approval({ context, stays = false, ...props }: Props) {
  const { proposal } = props
  const nameId = useId()
  if (useGivenAnswer(proposal.id)?.state === 'taken' && !stays) return null
  return (
    <article
      aria-labelledby={nameId}
      className="grid min-w-0 gap-2.5 rounded-lg border border-ai/28 bg-ai/6 p-3 text-sm leading-4.5"
    >
      <header className="flex min-w-0 flex-wrap items-center gap-x-2.5 gap-y-1 text-xs text-muted">
        <Badge variant="ai">
          <Wrench aria-hidden />
          <h3 id={nameId}>{getToolDisplayName(proposal.toolId)}</h3>
        </Badge>
        {context && <div className="min-w-0 wrap-anywhere">{context}</div>}
      </header>
      <ApprovalBody {...props} />
    </article>
  )
}
