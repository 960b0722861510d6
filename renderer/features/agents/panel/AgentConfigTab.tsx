/*
 * Shows an agent's configuration in a side panel and saves it as it is edited. The tab waits for
 * the record and then mounts the form, which feeds the cards for autonomy, execution and polling.
 * The tool cards bypass that form and write to the record themselves, and the instructions card
 * only counts rules and skills and opens another panel for them. At the bottom, either a warning
 * about the runner settings or the state of saving is shown, never both.
 */
import { ListChecks, Sparkles } from 'lucide-react'
import { Suspense, type ReactNode } from 'react'
import type { Agent, AgentChanges } from '../../../api/agents.ts'
import { useOptionalPanelStack } from '../../../contexts/panel-stack.tsx'
import { usePermissions } from '../../../contexts/permissions.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { AutosaveStatus } from '../../../ui/AutosaveStatus.tsx'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { SettingsRow } from '../../../ui/layout/SettingsRow.tsx'
import { Surface } from '../../../ui/Surface.tsx'
import { Toggle } from '../../../ui/Toggle.tsx'
import { OwnToolsNotice, ToolAccessSummaryCard } from '../../tool-access/public.ts'
import type { AgentRecord } from '../agent-record.ts'
import { AgentMcpSection } from '../connection/AgentMcpSection.tsx'
import { AgentChatScopeControl } from '../form/AgentChatScopeControl.tsx'
import { AgentMemoryPolicyControl } from '../form/AgentMemoryPolicyControl.tsx'
import { localRunnerProblem } from '../form/form-state.ts'
import { LocalRunnerSection } from '../form/LocalRunnerSection.tsx'
import { AutonomyField, ExecutionModeField } from '../form/ModeFields.tsx'
import { useSettingsForm } from '../form/settings-form.ts'
import { useAgentSkills } from '../instructions/agent-instructions.ts'
import { configChanges, configOf } from './config-form.ts'

interface Props {
  agentId: string
  orgSlug: string
  wsSlug: string
  record: AgentRecord
}

/**
 * Passed to the settings form as its `delay`.
 */
const SAVED_AFTER_MS = 600

const Card = ({ title, children }: { title: string; children: ReactNode }) => (
  <Surface className="p-4">
    <section className="grid gap-3">
      <SectionHeading title={title} level={3} />
      {children}
    </section>
  </Surface>
)

interface TileProps {
  icon: ReactNode
  title: string
  count: number
  text: string
  /**
   * Undefined where there is nothing to open the editor in; the tile is then disabled but still
   * shows its count and text.
   */
  onOpen: (() => void) | undefined
}

const Tile = ({ icon, title, count, text, onOpen }: TileProps) => (
  <button
    type="button"
    disabled={!onOpen}
    onClick={onOpen}
    className="grid min-w-0 content-start gap-1 rounded-lg border border-line bg-elevated p-3 text-left transition hover:border-line-strong hover:bg-hover disabled:pointer-events-none"
  >
    <span className="flex items-center gap-2 font-medium [&>svg]:text-faint">
      {icon}
      {title}
      <span className="text-faint tabular-nums">{count}</span>
    </span>
    <span className="line-clamp-2 text-xs leading-4.5 wrap-anywhere text-muted">{text}</span>
  </button>
)

/** How many rules and skills an agent has, and the way to them. */
function InstructionsCard({ agent, orgSlug, wsSlug }: Pick<Props, 'orgSlug' | 'wsSlug'> & { agent: Agent }) {
  const t = useText()
  // The card can also be shown where no panel stack exists, and this is then empty.
  const panels = useOptionalPanelStack()
  const { skills, error, reload } = useAgentSkills(orgSlug, wsSlug, agent.id)
  // Empty entries are not counted: `['', 'Be brief']` gives a count of 1 and shows "Be brief" as
  // the tile's text.
  const rules = (agent.rules ?? []).filter((rule) => rule !== '')
  // The names come from the library, while the tile's count is the size of `assigned`. With three
  // assigned and two of them found in the library, the tile says 3 and lists two names. Before the
  // skills are loaded, the count is 0 and the list empty.
  const held = skills?.library.filter(({ id }) => skills.assigned.has(id)) ?? []
  // Either a function or an empty value, which disables the tiles and the button alike. The
  // panel's id is built from the agent's id, so each agent has an instructions panel of its own.
  // The slugs go along in `data`, so that the panel is told its workspace by the opener.
  const open =
    panels &&
    (() =>
      panels.pushPanel({
        type: 'agent-instructions',
        id: `${agent.id}-instructions`,
        title: t('agent.instructions.title'),
        accent: 'rgba(139,92,246,0.55)',
        noPadding: true,
        data: { agentId: agent.id, orgSlug, wsSlug },
      }))
  return (
    <Card title={t('agent.instructions.title')}>
      <p className="text-muted">{t('agent.instructions.description')}</p>
      {error && <RetryCallout onRetry={reload}>{safeErrorMessage(error, t('api.skills.fetchError'))}</RetryCallout>}
      <div className="grid grid-cols-2 gap-3">
        <Tile
          icon={<ListChecks size={14} aria-hidden />}
          title={t('agent.section.rules')}
          count={rules.length}
          text={rules[0] ?? t('agent.hint.rulesEmpty')}
          onOpen={open ?? undefined}
        />
        <Tile
          icon={<Sparkles size={14} aria-hidden />}
          title={t('agent.section.skills')}
          count={skills?.assigned.size ?? 0}
          text={held.map(({ name }) => name).join(' · ') || t('agent.hint.skillsEmpty')}
          onOpen={open ?? undefined}
        />
      </div>
      <Button className="justify-self-start" variant="secondary" disabled={!open} onClick={open ?? undefined}>
        {t('agent.instructions.openEditor')}
      </Button>
    </Card>
  )
}

/**
 * The form itself, mounted once there is an agent, so that the hooks below can count on one.
 */
function Configuration({ agent, record, orgSlug, wsSlug }: Omit<Props, 'agentId'> & { agent: Agent }) {
  const t = useText()
  const mayEdit = usePermissions().can('workspace.manage_members')
  // The form is filled by `configOf` and turned back into an update by `configChanges`. While the
  // runner settings have a problem, or the user may not edit, `canSave` holds everything back,
  // edits to other fields included.
  const { form, change, isChanged, state, error, retry } = useSettingsForm(agent, record, {
    name: 'agent-configuration',
    read: configOf,
    changesOf: configChanges,
    canSave: (form) => mayEdit && localRunnerProblem(form) === null,
    delay: SAVED_AFTER_MS,
  })
  // Taken from the form, so the polling switch is enabled or disabled as soon as another mode is
  // chosen.
  const isCloud = form.executionMode === 'cloud'
  // The tool cards save past the form. The record is read first and changed after that, so that
  // the changes are computed from the newest agent; if the read rejects, nothing is changed.
  const saveAgent = async (changesOf: (newest: Agent) => AgentChanges) => {
    await record.read()
    return record.change(changesOf)
  }
  const tools = { agent, orgSlug, wsSlug, canManage: mayEdit, saveAgent }
  // Holds the text key of the problem, or an empty value. A runner that was already incomplete
  // when the panel opened raises no warning until something is edited.
  const missing = isChanged && localRunnerProblem(form)
  // Leaving 'cloud' also turns polling off, in the same `change`: from cloud with polling on,
  // choosing 'local_desktop' sends `{ executionMode: 'local_desktop', pollingEnabled: false }`.
  // Otherwise polling would stay on behind a switch that is disabled outside the cloud. Going back
  // to 'cloud' leaves polling off until it is switched on again. The MCP section appears with the
  // choice, but can be managed only once the agent itself has that mode, which is after the save.
  return (
    <div className="grid gap-3">
      <Card title={t('agent.section.roleAutonomy')}>
        <AutonomyField
          value={form.autonomyMode}
          disabled={!mayEdit}
          onChange={(autonomyMode) => change({ autonomyMode })}
        />
        <AgentMemoryPolicyControl
          checked={form.autoPublishMemories}
          disabled={!mayEdit}
          onChange={(autoPublishMemories) => change({ autoPublishMemories })}
        />
        <AgentChatScopeControl
          value={form.chatReadScope}
          disabled={!mayEdit}
          onChange={(chatReadScope) => change({ chatReadScope })}
        />
      </Card>
      <Card title={t('agent.section.aiConfig')}>
        <ExecutionModeField
          value={form.executionMode}
          disabled={!mayEdit}
          onChange={(executionMode) =>
            change({ executionMode, ...(executionMode !== 'cloud' && { pollingEnabled: false }) })
          }
        />
        {form.executionMode === 'local_desktop' && (
          <LocalRunnerSection
            orgSlug={orgSlug}
            wsSlug={wsSlug}
            fields={form}
            onChange={change}
            disabled={!mayEdit}
            layout="stacked"
          />
        )}
        <Suspense>
          <OwnToolsNotice {...tools} />
        </Suspense>
        {form.executionMode === 'external_mcp' && (
          <AgentMcpSection
            agent={agent}
            orgSlug={orgSlug}
            wsSlug={wsSlug}
            canManage={mayEdit && agent.executionMode === 'external_mcp'}
          />
        )}
        <SettingsRow label={t('team.detail.config.pollingEnabled')} hint={t('team.detail.config.pollingEnabledHint')}>
          <Toggle
            ariaLabel={t('team.detail.config.pollingEnabled')}
            checked={form.pollingEnabled}
            disabled={!mayEdit || !isCloud}
            onChange={(pollingEnabled) => change({ pollingEnabled })}
          />
        </SettingsRow>
      </Card>
      <Suspense>
        <ToolAccessSummaryCard {...tools} compact />
      </Suspense>
      <InstructionsCard agent={agent} orgSlug={orgSlug} wsSlug={wsSlug} />
      <div className="pointer-events-none sticky bottom-0 z-10 flex justify-end *:pointer-events-auto">
        {mayEdit && missing && (
          <div className="rounded-lg bg-elevated shadow-float">
            <Callout tone="warning" role="status">
              {t(missing)}
            </Callout>
          </div>
        )}
        {mayEdit && !missing && (
          <AutosaveStatus
            state={state}
            errorMessage={safeErrorMessage(error, t('api.agents.updateError'))}
            onRetry={retry}
          />
        )}
      </div>
    </div>
  )
}

/** How an agent works. It saves itself, also when the panel closes at once. */
export function AgentConfigTab({ agentId, record, ...place }: Props) {
  // An agent that is there is shown even if a later read failed, so an error does not take the
  // form away. The key gives another agent a fresh form, and nothing typed for the first carries
  // over. Loading and failure matter only while there is no agent.
  const { agent, isLoading, error, reload } = record
  if (agent) return <Configuration key={agentId} agent={agent} record={record} {...place} />
  return isLoading ? <PaneLoading /> : <PaneFailed description={error} onRetry={reload} />
}
