/*
 * Draws a card on one agent's tool access and opens the editor dialog to change it. The badges and
 * the line on the source are read straight from the agent, while the summary comes from a query
 * that combines the agent with the catalog and the profiles. Both buttons open the same dialog,
 * each in its own view. After a save in the dialog the summary is fetched again.
 */
import { useQuery } from '@tanstack/react-query'
import { SlidersHorizontal } from 'lucide-react'
import { useState } from 'react'
import type { Agent, AgentChanges } from '../../api/agents.ts'
import { getToolAccessCatalog, listToolAccessProfiles } from '../../api/tool-access.ts'
import { useText } from '../../core/i18n.ts'
import { Badge } from '../../ui/Badge.tsx'
import { Button } from '../../ui/Button.tsx'
import { Surface } from '../../ui/Surface.tsx'
import { EditorDialog } from './editor/EditorDialog.tsx'
import { SummaryBody } from './editor/SummaryBody.tsx'
import { summarizeAccess } from './logic/summary.ts'
import type { ToolAccessViewMode } from './logic/types.ts'

export interface ToolAccessSummaryCardProps {
  agent: Agent
  orgSlug: string
  wsSlug: string
  canManage: boolean
  /** Sends what changes on the agent, made from what it is by now: others may have changed it since it was read. */
  saveAgent?(changesOf: (newest: Agent) => AgentChanges): Promise<Agent>
  /**
   * Optional like saveAgent: each is passed on to the dialog only if given, and is otherwise left
   * out instead of being set to undefined.
   */
  onAgentUpdated?(agent: Agent): void
  /** Closer together. */
  compact?: boolean
}

/** The policy stands in the key by its content: whoever saves by themselves hands over new objects all the time. */
function useSummary({ agent, orgSlug, wsSlug }: ToolAccessSummaryCardProps) {
  const { id, toolAccessPolicy, toolAccessProfileId, tools } = agent
  // TanStack Query compares keys by content: two policy objects with equal fields share one
  // result, while a changed decision asks again. With gcTime and staleTime at 0, nothing is kept
  // for a later mount.
  return useQuery({
    queryKey: ['tool-access-summary', orgSlug, wsSlug, id, toolAccessProfileId, tools?.length, toolAccessPolicy],
    queryFn: async () => {
      // The requests don't wait for each other. Without a profile there is nothing to look up, so
      // an empty list takes the place of the second one.
      const [catalog, { profiles }] = await Promise.all([
        getToolAccessCatalog(orgSlug, wsSlug, { agentId: id }),
        toolAccessProfileId ? listToolAccessProfiles(orgSlug, wsSlug) : { profiles: [] },
      ])
      // Uses the agent of the render that made this function. A further field that the summary
      // comes to depend on must go into the key as well, or a change to it brings no new count.
      return summarizeAccess(agent, catalog, profiles)
    },
    gcTime: 0,
    staleTime: 0,
  })
}

/** Where an agent's rights come from, how many tools they come to, and the way to change them. */
export default function ToolAccessSummaryCard(props: ToolAccessSummaryCardProps) {
  const { agent, orgSlug, wsSlug, canManage, saveAgent, onAgentUpdated, compact = false } = props
  const t = useText()
  const [view, setView] = useState<ToolAccessViewMode>('easy')
  const [isOpen, setOpen] = useState(false)
  const summary = useSummary(props)
  // React applies both updates in one render, so the dialog opens with the view of the button that
  // was pressed.
  const open = (next: ToolAccessViewMode) => {
    setView(next)
    setOpen(true)
  }
  const { toolAccess, toolAccessPolicy, toolAccessProfile, toolAccessProfileId } = agent
  // The mode in toolAccess goes before that of the agent's own policy. If toolAccess is missing
  // and the policy says 'custom', the badge reads 'custom'; with neither, it reads 'none'.
  const mode = toolAccess?.mode ?? toolAccessPolicy?.mode ?? 'none'
  // Tries toolAccess, then the profile on the agent. The empty text is the last resort, so that
  // the sentence on the shared profile has a name to fill in even when neither gives one.
  const profileName = toolAccess?.profileName ?? toolAccessProfile?.name ?? ''
  // The exception badge needs both a profile id and a policy of the agent's own. The invalid badge
  // asks for exactly false, so a missing toolAccess or valid raises no alarm. The body is given
  // isFetching, which is true during a refetch too and not just on the first load.
  return (
    <Surface className={`@container ${compact ? 'p-4' : 'p-5'}`}>
      <section aria-label={t('agent.toolAccess.title')} className={`grid ${compact ? 'gap-3' : 'gap-4'}`}>
        <div className="flex flex-wrap items-start gap-x-4 gap-y-2">
          <div className="min-w-[min(100%,14rem)] flex-1">
            <div className="flex flex-wrap items-center gap-2">
              <h3 className="leading-6 font-semibold">{t('agent.toolAccess.title')}</h3>
              <Badge>{t(`agent.toolAccess.mode.${mode}`)}</Badge>
              {toolAccessProfileId && toolAccessPolicy && (
                <Badge variant="accent">{t('agent.toolAccess.exception')}</Badge>
              )}
              {toolAccess?.valid === false && <Badge variant="error">{t('agent.toolAccess.invalid')}</Badge>}
            </div>
            <p className="text-xs leading-4.5 text-muted">
              {toolAccessProfileId
                ? t('agent.toolAccess.summarySharedProfile', { name: profileName })
                : t('agent.toolAccess.summaryAgentOverride')}
            </p>
          </div>
          <Button variant="secondary" size="sm" disabled={!canManage} onClick={() => open('easy')}>
            <SlidersHorizontal size={14} aria-hidden />
            {t('agent.toolAccess.manage')}
          </Button>
        </div>
        <SummaryBody summary={summary.data} isLoading={summary.isFetching} />
        <div className="flex flex-wrap items-center gap-x-2 gap-y-1 text-xs leading-4.5 text-muted">
          <Button variant="ghost" size="sm" className="-ml-3" disabled={!canManage} onClick={() => open('expert')}>
            {t('agent.toolAccess.addOrRemove')}
          </Button>
          <span>
            {t(toolAccessProfileId ? 'agent.toolAccess.sharedOverrideHint' : 'agent.toolAccess.presetOverrideHint')}
          </span>
        </div>
      </section>
      <EditorDialog
        isOpen={isOpen}
        onClose={() => setOpen(false)}
        // A saved profile changes what this agent gets, and nothing of its record.
        onSaved={() => void summary.refetch()}
        orgSlug={orgSlug}
        wsSlug={wsSlug}
        agent={agent}
        canManage={canManage}
        {...(saveAgent && { saveAgent })}
        {...(onAgentUpdated && { onAgentUpdated })}
        initialViewMode={view}
      />
    </Surface>
  )
}
