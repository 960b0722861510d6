import { RefreshCw } from 'lucide-react'
import { useState } from 'react'
import type { Agent } from '../../../api/agents.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { useCopying } from './copying.ts'
import { McpSnippet, useMcpSnippet } from './McpSnippet.tsx'
import { useNewToken } from './new-token.ts'
import { CopyButton, TokenBox } from './TokenBox.tsx'

interface Props {
  agent: Pick<Agent, 'id' | 'name' | 'slug' | 'status'>
  orgSlug: string
  wsSlug: string
  /** May issue a new token. */
  canManage: boolean
}

/** How an outside tool connects as this agent. A token that was issued here goes with the section. */
export function AgentMcpSection({ agent, orgSlug, wsSlug, canManage }: Props) {
  const t = useText()
  const [isAsking, setAsking] = useState(false)
  const [token, setToken] = useState<string | null>(null)
  const { isRunning, issue } = useNewToken(orgSlug, wsSlug)
  const { copied, copy } = useCopying<'config' | 'token'>()
  const snippet = useMcpSnippet(agent.slug, token)
  const isPaused = agent.status === 'paused'
  const renew = async () => {
    const issued = await issue(agent)
    if (issued) setToken(issued)
    setAsking(false)
  }
  return (
    <section className="grid gap-2">
      <div className="flex flex-wrap items-center gap-2">
        <h4 className="min-w-0 flex-1 text-xs leading-4 font-semibold text-muted">{t('agent.label.mcpConfig')}</h4>
        <CopyButton
          label={t('agent.mcp.copyConfig')}
          isCopied={copied === 'config'}
          onCopy={() => copy('config', snippet)}
        />
        {canManage && !isPaused && (
          <Button variant="secondary" size="sm" disabled={isRunning} onClick={() => setAsking(true)}>
            <RefreshCw size={14} aria-hidden className={isRunning ? 'animate-spin' : ''} />
            {t('agent.action.regenToken')}
          </Button>
        )}
      </div>
      <McpSnippet snippet={snippet} />
      {token ? (
        <Callout tone="warning" role="status">
          <p className="mb-2">{t('agent.hint.tokenWarning')}</p>
          <TokenBox
            token={token}
            label={t('agent.mcp.copyToken')}
            isCopied={copied === 'token'}
            onCopy={() => copy('token', token)}
          />
        </Callout>
      ) : (
        <p className="text-xs leading-4.5 text-muted">
          {t(isPaused ? 'agent.mcp.needsActive' : 'agent.mcp.tokenNotShown')}
        </p>
      )}
      <ConfirmDialog
        isOpen={isAsking}
        danger
        title={t('agent.confirm.regenTokenTitle', { name: agent.name })}
        message={t('agent.confirm.regenTokenMessage')}
        confirmLabel={t('agent.confirm.regenTokenLabel')}
        confirmDisabled={isRunning}
        onConfirm={renew}
        onCancel={() => setAsking(false)}
      />
    </section>
  )
}
