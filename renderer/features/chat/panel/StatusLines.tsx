/*
 * Draws two strips about agents in a conversation: one for what an agent is doing now, one for an
 * agent that listens. Both get finished values and fetch nothing. `Thread` shows at most one of
 * them, as it withholds the banner whenever there is a status.
 */
import { Bot, Ear, EarOff } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import type { AgentStatusEvent } from '../data/live.ts'
import { agentStatusText } from '../logic/tool-preview.ts'
import { PresenceDot } from '../spaces/PresenceDot.tsx'
import './status.css'

/** What an agent is doing, with the tool that it uses. */
export function AgentStatusLine({ status, tool }: { status: AgentStatusEvent; tool: string }) {
  // An empty note counts as none and gives way to the summary; if both are empty, the second line
  // is left out.
  const detail = status.decisionNote || status.reasonSummary
  return (
    <div
      role="status"
      className="mx-3 mb-2 flex items-center gap-2.5 rounded-lg border border-ai/20 bg-ai/8 px-3 py-2 text-xs leading-4.5"
    >
      <span aria-hidden className="relative grid size-6 shrink-0 place-items-center rounded-md bg-ai/15 text-ai">
        <Bot size={14} />
        <PresenceDot kind="agent" busy={false} size="size-1.5" />
      </span>
      <div className="min-w-0 flex-1">
        <p className="flex items-center gap-1.5 font-medium text-ai-text">
          <span className="min-w-0 truncate">{agentStatusText(status, tool)}</span>
          <span aria-hidden className="quillon-chat-dots">
            <i />
            <i />
            <i />
          </span>
        </p>
        {detail && <p className="truncate text-muted">{detail}</p>}
      </div>
      {tool && (
        // Said beside it.
        <span
          aria-hidden
          className="hidden max-w-40 shrink-0 truncate rounded-sm bg-hover px-1.5 font-mono text-2xs text-muted @md:block"
        >
          {tool}
        </span>
      )}
    </div>
  )
}

/** An agent reads along and answers. It shows over the end of the messages, to whoever is here to read or write. */
export function AgentAttentionBanner({ name, onStop }: { name: string; onStop(): void }) {
  // The banner is hidden by opacity alone, so the keyboard still reaches its button, and the focus
  // then reveals it. It depends on an ancestor with `group/thread` for hover and focus, and on a
  // positioned parent: in `Thread` that is a wrapper without height, which makes the banner lie
  // over the end of the messages.
  const t = useText()
  return (
    <div className="absolute inset-x-3 bottom-2 z-1 flex items-center gap-2.5 rounded-lg border border-ai/20 bg-overlay py-1 pr-1 pl-3 text-xs text-ai-text opacity-0 transition-opacity duration-150 group-focus-within/thread:opacity-100 group-hover/thread:opacity-100 pointer-coarse:opacity-100">
      <Ear size={14} aria-hidden className="shrink-0" />
      <p className="min-w-0 flex-1 truncate">{t('appChat.agentAttentionHint', { name })}</p>
      <IconButton size="sm" icon={<EarOff />} label={t('appChat.stopAgentAttention')} onClick={onStop} />
    </div>
  )
}
