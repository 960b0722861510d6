import { Bot, Ear } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import type { AgentStatus } from '../data/live.ts'
import { agentStatusText } from '../logic/tool-preview.ts'
import './status.css'

/** What an agent is doing, with the tool that it uses. */
export function AgentStatusLine({ status, tool }: { status: AgentStatus; tool: string }) {
  const detail = status.decisionNote || status.reasonSummary
  return (
    <div
      role="status"
      className="mx-3 mb-2 flex items-center gap-2.5 rounded-lg border border-ai/20 bg-ai/8 px-3 py-2 text-xs leading-4.5"
    >
      <Bot size={15} aria-hidden className="shrink-0 text-ai" />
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
        <span className="hidden max-w-40 shrink-0 truncate rounded-sm bg-hover px-1.5 font-mono text-2xs text-muted @md:block">
          {tool}
        </span>
      )}
    </div>
  )
}

/** An agent reads along and answers. */
export function AttentionLine({ name, onStop }: { name: string; onStop(): void }) {
  const t = useText()
  return (
    <div className="mx-3 mb-2 flex items-center gap-2.5 rounded-lg bg-ai/6 py-1 pr-1 pl-3 text-xs text-ai-text">
      <Ear size={14} aria-hidden className="shrink-0" />
      <p className="min-w-0 flex-1 truncate">{t('appChat.agentAttentionHint', { name })}</p>
      <Button variant="ghost" size="sm" onClick={onStop}>
        {t('appChat.stopAgentAttention')}
      </Button>
    </div>
  )
}
