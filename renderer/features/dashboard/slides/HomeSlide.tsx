/*
 * Draws one slide panel of the home: the frame with its title and width, and inside it the content
 * chosen by name. The content gets its data from the home state and the panels object and sends
 * user actions back through these and the widget actions. Agents and projects wait for the first
 * figures, while documents, approvals, budget and pipelines carry the state of the second loading
 * tier. The content can also hand a footer up to the frame.
 */
import { useState, type ReactNode } from 'react'
import type { ToolProposal } from '../../../api/missions.ts'
import { useText } from '../../../core/i18n.ts'
import { PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { SlidePanel } from '../../../ui/SlidePanel.tsx'
import { CreateAgentPanel } from '../../agents/public.ts'
import type { CockpitWidgetActions } from '../../cockpit/public.ts'
import type { DashboardDataState } from '../data/dashboard-data.ts'
import type { HomePanels } from '../panels/home-panels.ts'
import { AiBudgetPanel } from './AiBudgetPanel.tsx'
import { DocumentsPanel } from './DocumentsPanel.tsx'
import { HumanGatesPanel } from './HumanGatesPanel.tsx'
import { OperatorsPanel } from './OperatorsPanel.tsx'
import { PipelinesPanel } from './PipelinesPanel.tsx'
import { ProjectsPanel } from './ProjectsPanel.tsx'
import type { SlideName } from './slide-names.ts'

/**
 * The title key and the width of each panel. The component looks its name up here without a
 * fallback, so a new slide name needs an entry as well as a case in the switch below.
 */
const LOOKS = {
  documents: ['dashboard.hz.aiContext', 460],
  gates: ['dashboard.hz.humanGates', 460],
  'ai-budget': ['dashboard.hz.aiBudget', 460],
  agents: ['dashboard.hz.agentFleet', 480],
  pipelines: ['dashboard.hz.pipelinesSection', 480],
  projects: ['dashboard.hz.projects', 480],
  'create-agent': ['dashboard.hz.addAgent', 720],
} as const

export interface HomeSlideProps {
  name: SlideName
  isOpen: boolean
  onClose(): void
  home: DashboardDataState
  panels: HomePanels
  actions: CockpitWidgetActions
}

/**
 * Kept apart from the frame so that it can return early for loading or failure while the title and
 * the close button stay in place.
 */
function Content({ name, home, panels, actions, onFooter }: HomeSlideProps & { onFooter(footer: ReactNode): void }) {
  const { orgSlug, wsSlug, wsBase, dashboard, dialog, openCard } = panels
  const { agents } = dashboard
  // Errors are held per source, so a failed load of pipelines, for example, leaves the documents
  // panel as it is.
  const { errors } = home
  // Shared by the panels that draw their own loading and failure states. Trying again reloads the
  // whole home, not just the source that failed.
  const state = { wsBase, isLoading: home.tier2Loading, onRetry: home.reload }
  // A proposal leads to its card, which takes both a project and a card id. If either is missing,
  // the list of agents opens instead.
  const openProposal = ({ projectId, cardId }: ToolProposal) => {
    if (!projectId || !cardId) return dialog.open('agents')
    // This panel goes first, then the card opens on its attention part.
    dialog.close(name)
    openCard({ projectId, cardId, panel: 'attention' })
  }
  // Neither is known to be missing before the first figures are there.
  if ((name === 'agents' || name === 'projects') && !panels.isLoaded)
    return home.tier1Error ? <PaneFailed description={home.tier1Error} onRetry={home.reload} /> : <PaneLoading />
  // There is no default case: a name without a branch would draw an empty frame.
  switch (name) {
    case 'documents':
      return (
        <DocumentsPanel
          {...state}
          orgSlug={orgSlug}
          wsSlug={wsSlug}
          documents={home.documents}
          agents={agents}
          error={errors.documents}
        />
      )
    // Two kinds of approval meet here, from pipelines and from agents. There is room for one
    // error, and that of the pipelines comes first when both failed.
    case 'gates':
      return (
        <HumanGatesPanel
          {...state}
          pipelineApprovals={home.pendingApprovals}
          agentApprovals={home.agentPendingProposals}
          error={errors.pendingApprovals ?? errors.agentPendingProposals}
          onOpenProposal={openProposal}
          onAnswer={async (id, answer) =>
            answer === 'approve' ? actions.onApproveProposal?.(id) : actions.onRejectProposal?.(id)
          }
        />
      )
    case 'ai-budget':
      return <AiBudgetPanel {...state} aiUsage={home.aiUsage} showAiCosts={panels.showAiCosts} error={errors.aiUsage} />
    case 'agents':
      return (
        <OperatorsPanel
          agents={agents}
          wsBase={wsBase}
          onSelectAgent={({ agentId }) => {
            // In this order a step back leads to the list.
            panels.openAgent(agentId)
            dialog.close(name)
          }}
          onAddAgent={actions.onConfigureAgents}
        />
      )
    case 'pipelines':
      return (
        <PipelinesPanel
          {...state}
          pipelines={home.pipelines}
          pendingApprovals={home.pendingApprovals}
          error={errors.pipelines}
        />
      )
    case 'projects':
      return (
        <ProjectsPanel
          portfolio={home.portfolio}
          roadmaps={home.roadmaps}
          wsBase={wsBase}
          onCreateProject={actions.createProject}
        />
      )
    // Its footer belongs to the frame around this content, so it is passed up rather than drawn
    // here. Once an agent is created the home is reloaded, and the panel doesn't wait for that.
    case 'create-agent':
      return (
        <CreateAgentPanel
          orgSlug={orgSlug}
          wsSlug={wsSlug}
          canManage
          onCreated={() => void home.reload()}
          onFooterChange={onFooter}
        />
      )
  }
}

/** One of the slide panels that the address of the home names. */
export default function HomeSlide(props: HomeSlideProps) {
  const { name, isOpen, onClose } = props
  const t = useText()
  // Starts empty, and stays so for the panels that never hand one up.
  const [footer, setFooter] = useState<ReactNode>(null)
  const [title, width] = LOOKS[name]
  return (
    <SlidePanel open={isOpen} onClose={onClose} title={t(title)} width={width} footer={footer}>
      <Content {...props} onFooter={setFooter} />
    </SlidePanel>
  )
}
