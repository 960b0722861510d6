/*
 * Puts together the settings of the current workspace: a frame with the list of sections, the card
 * of the chosen one, and the questions about leaving and deleting. The page takes the organization
 * and the workspace from the context and passes them down as props. The inner component works out
 * the rights once and hands them to the sections that need them. The chosen section steers the
 * highlighted entry, the card and whether the owners are counted for the danger section.
 */
import { ArrowLeft, GraduationCap, Puzzle, Settings, WandSparkles, Workflow } from 'lucide-react'
import type { ReactNode } from 'react'
import type { Workspace } from '../../../api/workspaces.ts'
import { useOnboarding } from '../../../contexts/onboarding.ts'
import { useOrgWorkspace } from '../../../contexts/org-workspace.tsx'
import { usePermissions } from '../../../contexts/permissions.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { ButtonLink } from '../../../ui/ButtonLink.tsx'
import { afterScreen } from '../../../ui/behaviour/focus-heir.ts'
import { WorkspaceAgentsSection } from '../../agents/public.ts'
import { AiConfigSection } from '../ai/AiConfigSection.tsx'
import { McpConnectionsSection } from '../connections/McpConnectionsSection.tsx'
import { useSection } from '../frame/sections.ts'
import { SettingsFrame } from '../frame/SettingsFrame.tsx'
import { SettingsSectionCard } from '../frame/SettingsSectionCard.tsx'
import { WorkspaceMembersSection } from '../members/WorkspaceMembersSection.tsx'
import { WorkspaceRolesSection } from '../roles/WorkspaceRolesSection.tsx'
import { useDanger } from './danger.ts'
import { DangerDialogs } from './DangerDialogs.tsx'
import { DangerSection } from './DangerSection.tsx'
import { InformationSection } from './InformationSection.tsx'
import {
  parseWorkspaceSettingsSection,
  WORKSPACE_SETTINGS_SECTIONS,
  workspaceSettingsSectionMeta as meta,
  type WorkspaceSettingsSection,
} from './sections.tsx'
import { WorkflowSection } from './WorkflowSection.tsx'
import { WorkspaceProgressStatusesSection } from './WorkspaceProgressStatusesSection.tsx'

/**
 * The button carries this id so that it can be found again after the set-up. A kept reference
 * would point to the old element, which is no longer on the page by then.
 */
const RELAUNCH = 'relaunch-setup'
/** The set-up stands in place of the whole frame, which is drawn anew behind it. */
const goOnWhereItBegan = () => afterScreen(() => document.getElementById(RELAUNCH)?.focus())

interface Props {
  orgSlug: string
  workspace: Workspace
}

/**
 * Holds everything that lasts as long as one workspace is shown. The dialogs stand beside the card
 * and not inside the danger section, so a question can be open whichever section is chosen.
 */
function WorkspaceSettings({ orgSlug, workspace }: Props) {
  const t = useText()
  const { can } = usePermissions()
  const onboarding = useOnboarding()
  // The same open serves the list of the frame and the button in the danger section that leads to
  // the members.
  const [section, open] = useSection(parseWorkspaceSettingsSection)
  // The last argument keeps the owners from being counted while another section is shown, unless
  // the panel asked for is the one about leaving.
  const danger = useDanger(orgSlug, workspace, section === 'danger')
  const { name, slug: wsSlug } = workspace
  const base = `/o/${orgSlug}/w/${wsSlug}`
  const place = { orgSlug, wsSlug }
  // Decides whether the workflow, the progress statuses and the information can be edited; without
  // it they are shown read-only.
  const mayChange = can('workspace.update')
  // Used twice, for the list and for the card. Someone without the right to configure AI who opens
  // the address of "ia" finds no such entry and no card, but still gets the frame.
  const mayOpen = (id: WorkspaceSettingsSection) => id !== 'ia' || can('ai.configure')

  // Functions and not finished elements, so that just the chosen one is called. The Record type
  // makes a section without content a type error.
  const contents: Record<WorkspaceSettingsSection, () => ReactNode> = {
    membres: () => <WorkspaceMembersSection {...place} />,
    roles: () => <WorkspaceRolesSection {...place} />,
    agents: () => <WorkspaceAgentsSection {...place} />,
    connexions: () => <McpConnectionsSection {...place} />,
    ia: () => <AiConfigSection {...place} />,
    workflows: () => <WorkflowSection {...place} workspace={workspace} mayChange={mayChange} />,
    progress: () => <WorkspaceProgressStatusesSection {...place} readOnly={!mayChange} />,
    infos: () => <InformationSection {...place} workspace={workspace} mayChange={mayChange} />,
    // The sole owner has to name another one before leaving, and this brings them to the members
    // without leaving the page.
    danger: () => <DangerSection workspace={workspace} danger={danger} onMembers={() => open('membres')} />,
  }
  return (
    <SettingsFrame
      title={t('wsSettings.title')}
      detail={name}
      icon={<Settings aria-hidden />}
      actions={
        <>
          <ButtonLink variant="ghost" to={base}>
            <ArrowLeft size={14} aria-hidden />
            <span className="max-w-48 truncate">{t('wsSettings.back', { name })}</span>
          </ButtonLink>
          <Button id={RELAUNCH} variant="secondary" onClick={() => onboarding.open(goOnWhereItBegan)}>
            <WandSparkles size={14} aria-hidden />
            {t('workspaceSetup.relaunch')}
          </Button>
        </>
      }
      sections={WORKSPACE_SETTINGS_SECTIONS.filter(mayOpen).map((id) => ({
        ...meta[id],
        id,
        label: t(meta[id].label),
      }))}
      current={section}
      onChoose={open}
      links={[
        { to: `${base}/settings/plugins`, label: t('wsSettings.section.plugins'), icon: <Puzzle aria-hidden /> },
        { to: `${base}/settings/skills`, label: t('wsSettings.section.skills'), icon: <GraduationCap aria-hidden /> },
        { to: `${base}/pipelines`, label: t('pipelines.sidebar'), icon: <Workflow aria-hidden /> },
      ]}
    >
      {mayOpen(section) && (
        <SettingsSectionCard
          title={t(meta[section].label)}
          icon={meta[section].icon}
          iconColor={meta[section].tint}
          isDangerous={section === 'danger'}
        >
          {contents[section]()}
        </SettingsSectionCard>
      )}
      <DangerDialogs orgSlug={orgSlug} workspace={workspace} danger={danger} />
    </SettingsFrame>
  )
}

/** What is open, typed or asked here belongs to one workspace, and goes with it. */
export default function WorkspaceSettingsPage() {
  const { currentOrg, currentWorkspace } = useOrgWorkspace()
  // Both are needed to build an address, so nothing is drawn while either is missing.
  if (!currentOrg || !currentWorkspace) return null
  // A new id makes React drop the old component with its state. Fresh data for the same workspace,
  // such as a new name, keeps the id and therefore the state.
  return <WorkspaceSettings key={currentWorkspace.id} orgSlug={currentOrg.slug} workspace={currentWorkspace} />
}
