/*
 * Shows the cockpit's widgets by category, in one of three states. Category and state live in the
 * address, so a choice survives a reload. The workspace's figures are read with one query whatever
 * the state is, but reach the widgets only in `full`; the other two states hand over a prepared
 * empty set.
 */
import { useQuery } from '@tanstack/react-query'
import { useLocation } from 'react-router'
import { listDocumentSummaries } from '../../api/documents.ts'
import { listProposals } from '../../api/missions.ts'
import { getOrganizationAiUsage } from '../../api/organizations.ts'
import { getPilotageDashboard } from '../../api/pilotage.ts'
import { listPendingPipelineApprovals } from '../../api/pipeline-runs.ts'
import { listPipelines } from '../../api/pipelines.ts'
import { getProjectPortfolio } from '../../api/projects.ts'
import { useWorkspaceSlugs } from '../../contexts/org-workspace.tsx'
import { useUpdateSearchParams } from '../../contexts/url-state.ts'
import { ScrollArea } from '../../ui/layout/ScrollArea.tsx'
import { Segments } from '../../ui/layout/Segments.tsx'
import { EMPTY_PILOTAGE_DASHBOARD, WidgetSizes, type CockpitWidgetData } from '../cockpit/public.ts'
import { useSay } from './say.ts'

const CATEGORIES = ['action', 'agents', 'dashboard', 'metric', 'pilotage'] as const
const STATES = ['full', 'empty', 'failed'] as const

/** What a workspace's home hands to its widgets, read once. */
async function readData(orgSlug: string, wsSlug: string) {
  const at = [orgSlug, wsSlug] as const
  // The calls run side by side, and the names on the left must keep the order of the calls. If one
  // of them fails the whole read fails, and there are no partial figures.
  const [dashboard, portfolio, pipelines, pendingApprovals, proposals, documents, aiUsage] = await Promise.all([
    getPilotageDashboard(...at),
    getProjectPortfolio(...at),
    listPipelines(...at),
    listPendingPipelineApprovals(...at),
    listProposals(...at),
    listDocumentSummaries(...at),
    getOrganizationAiUsage(orgSlug),
  ])
  // Proposals that are already decided are left out before the widgets see them.
  const agentPendingProposals = proposals.filter(({ status }) => status === 'pending')
  const found = { documents: documents.data, documentsTotal: documents.total }
  return { dashboard, portfolio, pipelines, pendingApprovals, agentPendingProposals, aiUsage, ...found }
}

/**
 * Every widget of the cockpit in every size, with the figures of this workspace, with none and when they fail. Widgets
 * that load by themselves are empty in an empty workspace.
 */
export default function WidgetsPage() {
  const say = useSay()
  const { orgSlug, wsSlug } = useWorkspaceSlugs()
  const query = new URLSearchParams(useLocation().search)
  const updateQuery = useUpdateSearchParams()
  const { data: read } = useQuery({
    queryKey: ['gallery-widgets', orgSlug, wsSlug],
    queryFn: () => readData(orgSlug, wsSlug),
  })
  // A missing or unknown value in the address falls back to the first category, and below to
  // `full`.
  const category = CATEGORIES.find((one) => one === query.get('category')) ?? 'action'
  const state = STATES.find((one) => one === query.get('state')) ?? 'full'
  // The base for all three states. In `failed` the slug changes for what widgets load themselves,
  // and the flag tells of the dashboard's failure; `wsBase` keeps the real slug.
  const nothing: CockpitWidgetData = {
    dashboard: EMPTY_PILOTAGE_DASHBOARD,
    events: [],
    orgSlug,
    // No such workspace: whatever is asked of it fails.
    wsSlug: state === 'failed' ? 'gone' : wsSlug,
    wsBase: `/o/${orgSlug}/w/${wsSlug}`,
    dashboardUnavailable: state === 'failed',
  }
  // What was read replaces the empty fields, while the slugs, `wsBase` and the flag stay, as
  // `readData` returns none of them. The events aren't read apart but taken out of the dashboard.
  const data = state === 'full' && read ? { ...nothing, ...read, events: read.dashboard.recentEvents } : nothing
  // Made once for each parameter: `choose('state')('empty')` sets `state` to `empty` and leaves
  // the category alone.
  const choose = (name: string) => (value: string) => updateQuery((next) => next.set(name, value))
  const words = { full: say('Full', 'Pleins'), empty: say('Empty', 'Vides'), failed: say('Failed', 'En échec') }
  // In `full` the widgets wait until the figures are there, so that empty ones don't pass for the
  // workspace's own. The other states need no figures and are drawn at once.
  return (
    <ScrollArea place={`widgets ${category} ${state}`} className="grid h-full content-start gap-6 p-6">
      <h1 className="text-lg font-semibold">{say('Widgets of the cockpit', 'Widgets du cockpit')}</h1>
      <div className="flex flex-wrap gap-4">
        <Segments
          label={say('Kind', 'Type')}
          tabs={CATEGORIES.map((id) => ({ id, label: id }))}
          current={category}
          onChange={choose('category')}
        />
        <Segments
          label={say('State', 'État')}
          tabs={STATES.map((id) => ({ id, label: words[id] }))}
          current={state}
          onChange={choose('state')}
        />
      </div>
      {(read ?? state !== 'full') && <WidgetSizes category={category} data={data} actions={{ showAiCosts: true }} />}
    </ScrollArea>
  )
}
