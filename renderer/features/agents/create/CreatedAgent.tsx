/*
 * Shows the name and slug of a new agent and, if there is a token, one of two ways to take it
 * along. With `mcpOnly` or the mode `external_mcp` it is the settings to paste, followed by the
 * token; otherwise the token sits in a fold. The two conditions exclude each other, so the token
 * is drawn once at most.
 */
import type { Agent } from '../../../api/agents.ts'
import { useText } from '../../../core/i18n.ts'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Fold } from '../../../ui/layout/Fold.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { useCopying } from '../connection/copying.ts'
import { McpSnippet, useMcpSnippet } from '../connection/McpSnippet.tsx'
import { CopyButton, TokenBox } from '../connection/TokenBox.tsx'
import { executionModeOf } from '../form/form-state.ts'

/** The agent that was just made. Its token is seen here and nowhere else. */
export function CreatedAgent({ agent, token }: { agent: Agent; token: string }) {
  const t = useText()
  // One hook serves both buttons, so a single one is marked at a time: copying the token right
  // after the settings moves the mark, which goes 1600 ms after the later copy.
  const { copied, copy } = useCopying<'config' | 'token'>(1600)
  // Called for each agent, though only one branch uses it, because a hook can't stand inside a
  // condition.
  const snippet = useMcpSnippet(agent.slug, token)
  // Built once for both branches, so that the warning goes with the token in either.
  const tokenPart = (
    <div className="grid gap-2">
      <TokenBox
        token={token}
        label={t('common.copy')}
        isCopied={copied === 'token'}
        onCopy={() => copy('token', token)}
      />
      <p className="text-xs leading-4.5 text-warning">{t('team.create.tokenWarning')}</p>
    </div>
  )
  return (
    <div className="grid gap-5">
      <Callout tone="success" role="status">
        <p className="font-semibold">{t('team.create.agentCreated', { name: agent.name })}</p>
        <p className="font-mono text-xs text-muted select-text">{agent.slug}</p>
      </Callout>
      {token && (agent.mcpOnly || executionModeOf(agent) === 'external_mcp') && (
        <section className="grid gap-3">
          <div>
            <SectionHeading title={t('team.create.mcpConnectTitle')} level={3}>
              <CopyButton
                label={t('team.create.copyConfig')}
                isCopied={copied === 'config'}
                onCopy={() => copy('config', snippet)}
              />
            </SectionHeading>
            <p className="text-xs leading-4.5 text-muted">{t('team.create.mcpConnectHint')}</p>
          </div>
          <McpSnippet snippet={snippet} />
          <p className="text-xs leading-4 font-semibold text-muted">{t('team.create.apiToken')}</p>
          {tokenPart}
        </section>
      )}
      {token && !agent.mcpOnly && executionModeOf(agent) !== 'external_mcp' && (
        <Fold title={t('team.create.apiToken')} level={3}>
          <p className="mb-2 text-xs leading-4.5 text-muted">{t('team.create.apiTokenHint')}</p>
          {tokenPart}
        </Fold>
      )}
    </div>
  )
}
