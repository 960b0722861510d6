/*
 * Holds the settings cards of the agent page: identity, role and autonomy, and where and with what
 * the agent runs. The cards keep no values of their own: they show `settings.form` and hand each
 * edit to `change` as a partial form with just the fields that were touched. Saving happens behind
 * `change`, so there is no submit button. Without `canEdit` the fields stay visible but disabled.
 */
import { useEffect, useRef, type ReactNode } from 'react'
import { useSearchParams } from 'react-router'
import type { Agent } from '../../../api/agents.ts'
import type { AiProviderProfile } from '../../../api/ai-config.ts'
import type { WorkspaceRole } from '../../../api/roles.ts'
import { useText } from '../../../core/i18n.ts'
import { Input } from '../../../ui/Input.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { UserAvatar } from '../../../ui/people/UserAvatar.tsx'
import { Surface } from '../../../ui/Surface.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import { McpSnippet, useMcpSnippet } from '../connection/McpSnippet.tsx'
import { AgentChatScopeControl } from '../form/AgentChatScopeControl.tsx'
import { LocalRunnerSection } from '../form/LocalRunnerSection.tsx'
import { AutonomyField, ExecutionModeField } from '../form/ModeFields.tsx'
import { AiSourceField, RoleField } from '../form/SourceFields.tsx'
import { AgentStatusBadge } from '../list/AgentStatusBadge.tsx'
import type { AgentForm } from './agent-form.ts'

interface Props {
  orgSlug: string
  wsSlug: string
  agent: Agent
  /**
   * The form shared by the whole page, so an edit in one card is seen by the others at once.
   */
  settings: AgentForm
  canEdit: boolean
}

const Card = ({ title, children }: { title: string; children: ReactNode }) => (
  <Surface className="px-4 pt-2 pb-4">
    <section className="grid gap-2.5">
      <SectionHeading title={title} />
      {children}
    </section>
  </Surface>
)

/**
 * The heading shows the name from the record and the input the name in the form, so the two differ
 * while an edit is not saved. An emptied field therefore leaves the old name in the heading. The
 * error for it appears only to those who may edit.
 */
export function IdentityCard({ agent, settings: { form, problem, change }, canEdit }: Props) {
  const t = useText()
  return (
    <Surface className="grid gap-3 p-4">
      <div className="flex items-center gap-3">
        <UserAvatar isAgent size="xl" />
        <div className="min-w-0">
          <div className="flex flex-wrap items-center gap-2">
            <h1 className="min-w-0 text-lg leading-6 font-semibold wrap-anywhere">{agent.name}</h1>
            <AgentStatusBadge status={agent.status} />
          </div>
          <p className="font-mono text-xs leading-4.5 text-muted select-text">{agent.slug}</p>
        </div>
      </div>
      <Input
        label={t('agent.field.name')}
        placeholder={t('agent.placeholder.name')}
        disabled={!canEdit}
        value={form.name}
        {...(canEdit && problem === 'name' && { error: t('agent.error.nameRequired') })}
        onChange={({ target }) => change({ name: target.value })}
      />
      <Textarea
        id="agent-description"
        label={t('agent.field.description')}
        placeholder={t('agent.placeholder.description')}
        rows={2}
        autoResize
        disabled={!canEdit}
        value={form.description}
        onChange={({ target }) => change({ description: target.value })}
      />
    </Surface>
  )
}

export function RoleCard({ settings, canEdit, roles }: Props & { roles: WorkspaceRole[] }) {
  const t = useText()
  // The three fields write to the same form, and each sends its own key alone: choosing a role
  // calls `change({ roleId })` and leaves autonomy and chat scope as they are.
  const { form, change } = settings
  return (
    <Card title={t('agent.section.roleAutonomy')}>
      <RoleField roles={roles} roleId={form.roleId} disabled={!canEdit} onChange={(roleId) => change({ roleId })} />
      <AutonomyField
        value={form.autonomyMode}
        disabled={!canEdit}
        onChange={(autonomyMode) => change({ autonomyMode })}
      />
      <AgentChatScopeControl
        value={form.chatReadScope}
        disabled={!canEdit}
        onChange={(chatReadScope) => change({ chatReadScope })}
      />
    </Card>
  )
}

/** Read by a tool, in the language that all of them know. */
const ACTIVATION_PROMPT =
  'Call quillon_init to get your configuration. Then call get_next_mission to process the next queued mission (or use mode "batch" for all). When done, call complete_mission or fail_mission for each.'

/**
 * What to paste into a tool that runs the agent from outside: first the configuration made from
 * the slug, then the prompt that sets it to work. Both texts can be selected for copying by hand
 * or belong to the snippet.
 */
function OutsideTool({ slug }: Pick<Agent, 'slug'>) {
  const t = useText()
  return (
    <div className="grid gap-1.5">
      <span className="text-xs leading-4 font-semibold text-muted">{t('agent.label.mcpConfig')}</span>
      <McpSnippet snippet={useMcpSnippet(slug, null)} />
      <span className="mt-1.5 text-xs leading-4 font-semibold text-muted">{t('agent.label.activationPrompt')}</span>
      <p
        lang="en"
        className="rounded-lg border border-line bg-base p-3 font-mono text-xs leading-4.5 wrap-anywhere select-text"
      >
        {ACTIVATION_PROMPT}
      </p>
      <p className="text-xs leading-4.5 text-muted">{t('agent.hint.mcpPaste')}</p>
    </div>
  )
}

export function AiCard({
  orgSlug,
  wsSlug,
  agent,
  settings,
  canEdit,
  profiles,
}: Props & { profiles: AiProviderProfile[] }) {
  const t = useText()
  const { form, change } = settings
  // True for an address that ends in `?show=ai`. The page's redirect from a member's id keeps the
  // query, so the wish survives it.
  const isWanted = useSearchParams()[0].get('show') === 'ai'
  const area = useRef<HTMLDivElement>(null)
  // Runs after the card is mounted, when `area` is set, and again only if the wish changes. Edits
  // in the card re-render it without scrolling the page back.
  useEffect(() => {
    // Somebody comes from a mission that could not run where, or with what, the agent works.
    if (isWanted) area.current?.scrollIntoView({ block: 'start' })
  }, [isWanted])
  // The chosen mode decides which block follows: 'local_desktop' shows the runner, 'external_mcp'
  // the snippet and prompt, 'cloud' the AI source. The form's mode is used, so the block changes
  // with the choice and does not wait for the save. The runner and the source fields may change
  // several keys and so get `change` itself.
  return (
    <div ref={area}>
      <Card title={t('agent.section.aiConfig')}>
        <ExecutionModeField
          value={form.executionMode}
          disabled={!canEdit}
          onChange={(executionMode) => change({ executionMode })}
        />
        {form.executionMode === 'local_desktop' && (
          <LocalRunnerSection orgSlug={orgSlug} wsSlug={wsSlug} fields={form} disabled={!canEdit} onChange={change} />
        )}
        {form.executionMode === 'external_mcp' && <OutsideTool slug={agent.slug} />}
        {form.executionMode === 'cloud' && (
          <AiSourceField profiles={profiles} source={form} disabled={!canEdit} onChange={change} />
        )}
      </Card>
    </div>
  )
}
