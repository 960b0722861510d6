/*
 * Counts cards, missions, agents, documents and pipeline runs for metrics and charts. thingsOf
 * brings each kind into one shape, counted narrows it by scope and status, and metricOf or one of
 * the three chart builders turns the result into numbers. A kind that cannot be counted is null
 * all the way, unlike an empty list, and ends as sourceMissing or as a warning. chartOf removes
 * such series before it draws, and colours come last.
 */
import type {
  ChartDataset,
  ChartResult,
  ChartSeries,
  ChartSpec,
  MetricResult,
  MetricSource,
  MetricSpec,
  TimeBucket,
} from '../../renderer/api/cockpit-figures.ts'
import { agents } from '../agents/agents.ts'
import { documents, visibleTo } from '../documents/documents.ts'
import { cockpitMissions, toCockpitMission } from '../pilotage/pilotage.ts'
import { pipelines } from '../pipelines/pipelines.ts'
import { projectsFor, seesProject } from '../projects/projects.ts'
import { accounts } from '../server/accounts.ts'
import type { WorkspaceCall } from '../server/api.ts'
import { membershipOf, workspaces } from '../server/directory.ts'
import { rowsOf } from '../server/input.ts'
import { readableCards } from './cockpit-cards.ts'
import { workflowRuns } from './cockpit-work.ts'
import { DAY_MS, dayOf, percentOf } from './measures.ts'

/** Something that can be counted: its properties, each with what it is called where its key is an id. */
interface Thing {
  /**
   * Null for what belongs to no project, such as an agent. A project scope leaves those things
   * out, while asPoints counts them for each project.
   */
  projectId: string | null
  status: string
  /**
   * The keys are what groupBy may name; a missing one is counted under a dash.
   */
  groups: Record<string, string | null | undefined>
  /**
   * An empty text sorts before any day, so such a thing is never new within a step of a chart.
   */
  at: string
}
/**
 * The part that a metric and a series of a chart have in common, so counted can serve both.
 */
type Counted = Pick<MetricSpec, 'source' | 'filter' | 'groupBy' | 'customFieldId' | 'scope'>

const DAYS = { '7d': 7, '30d': 30, '90d': 90, '365d': 365 } as const

/** Everything of a kind that the member may read. */
function thingsOf(call: WorkspaceCall, source: MetricSource, customFieldId?: string): Thing[] | null {
  const { cloud, user } = call
  switch (source) {
    case 'cards':
      // Done and cancelled cards count here, only archived ones do not. A card with several
      // assignees is grouped under the first, so it is counted once.
      return readableCards(call)
        .filter(({ archived }) => !archived)
        .map(({ projectId, status, priority, assigneeIds, customFields, createdAt }) => ({
          projectId,
          status,
          groups: {
            status,
            priority: priority ?? 'no_priority',
            assignee: accounts(cloud).get(assigneeIds[0] ?? '')?.name ?? 'unassigned',
            customField: String(customFields[customFieldId ?? ''] ?? '—'),
          },
          at: createdAt,
        }))
    case 'missions':
      // The project of the linked card goes before the linked project. Access is checked on the id
      // chosen, so that filter has to come after the mapping.
      return rowsOf(call, cockpitMissions(cloud))
        .filter(({ trashedAt }) => !trashedAt)
        .map((row) => toCockpitMission(cloud, row))
        .map(({ status, module, linkedProjectId, linkedCardProjectId, createdAt }) => ({
          projectId: linkedCardProjectId ?? linkedProjectId ?? null,
          status,
          groups: { status, module: module ?? '—' },
          at: createdAt,
        }))
        .filter(({ projectId }) => seesProject(cloud, user.id, projectId))
    case 'agents':
      return rowsOf(call, agents(cloud))
        .filter(({ archivedAt }) => !archivedAt)
        .map(({ status, autonomyMode }) => ({
          projectId: null,
          status,
          groups: { status, autonomyMode },
          // Nobody knows since when: it was always there.
          at: '',
        }))
    case 'documents':
      // A document without an index status counts as pending. Its review can be grouped by, but a
      // status filter looks at the index status.
      return visibleTo(cloud, rowsOf(call, documents(cloud)), user.id)
        .filter(({ archivedAt }) => !archivedAt)
        .map(({ projectId, indexStatus = 'pending', reviewStatus, docType, createdAt }) => ({
          projectId: projectId ?? null,
          status: indexStatus,
          groups: { status: indexStatus, indexStatus, reviewStatus: reviewStatus ?? '—', docType },
          at: createdAt,
        }))
    case 'pipelines':
      // A run is dated by its start, and falls under the dash when its pipeline is not found.
      return workflowRuns(call).map(({ projectId, status, pipelineId, startedAt }) => ({
        projectId,
        status,
        groups: { status, pipeline: pipelines(cloud).get(pipelineId)?.name ?? '—' },
        at: startedAt,
      }))
    // Null and not an empty list, so that callers can tell a kind nobody can count from one that
    // has nothing in it.
    default:
      return null
  }
}

/** The same question in each workspace of the organization that the person belongs to. */
const callsOfOrganization = (call: WorkspaceCall): WorkspaceCall[] =>
  workspaces(call.cloud)
    .filter(({ id, organizationId }) => {
      return organizationId === call.workspace.organizationId && Boolean(membershipOf(call.cloud, id, call.user.id))
    })
    .map((workspace) => ({ ...call, workspace }))

/** The things of a question, and all of its scope: a share is one of the other. */
function counted(call: WorkspaceCall, { source, filter, scope, customFieldId }: Counted) {
  const places = scope?.level === 'org' ? callsOfOrganization(call) : [call]
  const found = places.map((place) => thingsOf(place, source, customFieldId))
  // The kind is the same in each place, so one null stands for all, and past this check there are
  // only lists.
  const all = found.includes(null)
    ? null
    : found
        .flatMap((things) => things!)
        .filter(({ projectId }) => scope?.level !== 'project' || projectId === scope.projectId)
  // The status narrows found but not all: of 12 cards with 3 cancelled, a share of the cancelled
  // sets 3 against 12. An empty list is truthy, so only null is passed on as null.
  return all && { all, found: filter?.status ? all.filter(({ status }) => status === filter.status) : all }
}

/** How many there are of each, most first. */
function groupsOf(things: readonly Thing[], groupBy: string) {
  const counts = new Map<string, number>()
  for (const { groups } of things) {
    const key = groups[groupBy] ?? '—'
    counts.set(key, (counts.get(key) ?? 0) + 1)
  }
  // The sort is stable, so groups of equal size stay in the order in which they were first met.
  return [...counts].toSorted(([, one], [, other]) => other - one).map(([key, value]) => ({ key, value }))
}

export function metricOf(call: WorkspaceCall, spec: MetricSpec): MetricResult {
  const things = counted(call, spec)
  if (!things) return { value: 0, sourceMissing: true }
  const { all, found } = things
  const isShare = spec.measure === 'percent'
  // Of everything: what is done, unless somebody asks for another status.
  const part =
    isShare && !spec.filter?.status ? found.filter(({ status }) => /done|completed|indexed|active/.test(status)) : found
  const value = isShare ? percentOf(part.length, all.length) : found.length
  // The groups hold plain counts, even when the value is a share.
  return { value, ...(spec.groupBy && { groups: groupsOf(found, spec.groupBy) }) }
}

/** The first day of each step, up to today. */
function bucketsOf({ timeRange = '30d', timeBucket = 'day' }: ChartSpec): string[] {
  // A month is a fixed span of 30 days, so the steps do not follow the calendar.
  const step: Record<TimeBucket, number> = { day: 1, week: 7, month: 30 }
  const days = DAYS[timeRange]
  const count = Math.ceil(days / step[timeBucket])
  // For 30 days by week there are ceil(30 / 7) = 5 steps, which start 28, 21, 14, 7 and 0 days
  // ago. The last one always starts today.
  return Array.from({ length: count }, (_, n) => dayOf(Date.now() - (count - 1 - n) * step[timeBucket] * DAY_MS))
}

function overTime(call: WorkspaceCall, spec: ChartSpec): ChartResult {
  const labels = bucketsOf(spec)
  const datasets = spec.series.map((series): ChartDataset => {
    const { found = [] } = counted(call, series) ?? {}
    const data = labels.map((from, n) => {
      // A step ends where the next begins, and that day belongs to the next. The last step stays
      // open.
      const until = labels[n + 1] ?? '9999'
      // A burndown counts what began before the step ended and is not done; other charts count
      // what began within the step.
      const isLeft = spec.chartType === 'burndown'
      return found.filter(({ at, status }) =>
        isLeft ? at.slice(0, 10) < until && status !== 'done' : at.slice(0, 10) >= from && at.slice(0, 10) < until,
      ).length
    })
    return datasetOf(series, data)
  })
  return { labels, datasets, timeBucket: spec.timeBucket ?? 'day' }
}

/**
 * Leaves out optional fields that are not set, so that inPalette can tell a series without a
 * colour of its own.
 */
const datasetOf = ({ id, label, role, axis, stack, color }: ChartSeries, data: ChartDataset['data']): ChartDataset => ({
  id,
  label,
  data,
  ...(role && { role }),
  ...(axis && { axis }),
  ...(stack && { stack }),
  ...(color && { color }),
})

/** One point a project: how much of each series it has. */
function asPoints(call: WorkspaceCall, spec: ChartSpec): ChartResult {
  // A series is found by its role, or else by its position, so three series without roles serve as
  // x, y and r in turn.
  const series = (role: string, at: number) => spec.series.find((one) => one.role === role) ?? spec.series[at]
  const [x, y, r] = [series('x', 0), series('y', 1), series('r', 2)]
  // Counts anew for each project and each axis; a missing series gives 0.
  const countIn = (one: ChartSeries | undefined, projectId: string) =>
    one
      ? (counted(call, one)?.found.filter((thing) => thing.projectId === null || thing.projectId === projectId)
          .length ?? 0)
      : 0
  // The radius starts at 4 and stops at 24: 7 things give 11, and 30 give 24.
  const data = projectsFor(call.cloud, call.workspace.id, call.user.id)
    .filter(({ id }) => !x?.scope?.projectId || x.scope.projectId === id)
    .map(({ id }) => ({ x: countIn(x, id), y: countIn(y, id), r: Math.min(24, 4 + countIn(r, id)) }))
  return { labels: [], datasets: [{ label: spec.label, data }] }
}

function byCategory(call: WorkspaceCall, spec: ChartSpec): ChartResult {
  const parts = spec.series.map((series) => {
    const { found = [], all = [] } = counted(call, series) ?? {}
    // Without a groupBy the series becomes a single category under its own label.
    const groups = series.groupBy
      ? groupsOf(found, series.groupBy)
      : [
          {
            key: series.label,
            value:
              series.measure === 'percent'
                ? percentOf(found.filter(({ status }) => status === 'done').length, all.length)
                : found.length,
          },
        ]
    return { series, groups }
  })
  // All series share these labels. If one has only open: 3 and the other only done: 2, the labels
  // are open and done, with data 3, 0 and 0, 2.
  const labels = [...new Set(parts.flatMap(({ groups }) => groups.map(({ key }) => key)))]
  const datasets = parts.map(({ series, groups }) => {
    const values = labels.map((label) => groups.find(({ key }) => key === label)?.value ?? 0)
    // In range mode a value becomes a bar from a third of it, rounded down, up to itself: 10 gives
    // [3, 10].
    return datasetOf(
      series,
      spec.dataMode === 'range' ? values.map((value): [number, number] => [Math.floor(value / 3), value]) : values,
    )
  })
  return { labels, datasets }
}

/** The colours of a palette, one series after the other; without any the page takes its own. */
const PALETTES: Partial<Record<string, readonly string[]>> = {
  cool: ['#38bdf8', '#818cf8', '#2dd4bf', '#60a5fa', '#22d3ee'],
  warm: ['#fb923c', '#fb7185', '#fbbf24', '#f472b6'],
}
const SOURCE_COLOURS: Partial<Record<string, string>> = {
  missions: '#60a5fa',
  cards: '#34d399',
  agents: '#a78bfa',
  documents: '#fbbf24',
  pipelines: '#22d3ee',
}

/** A colour that somebody gave a series counts for more than the palette. */
function inPalette({ palette, series }: ChartSpec, result: ChartResult): ChartResult {
  // Colours by source are in the order of the series, so the series given here have to be the ones
  // that were drawn.
  const colours = palette === 'source' ? series.map(({ source }) => SOURCE_COLOURS[source]) : PALETTES[palette]
  if (!colours?.length) return result
  const datasets = result.datasets.map((dataset, at) => {
    // The palette starts over when it runs out: the fifth series in warm gets the first colour
    // again.
    const colour = dataset.color ?? colours[at % colours.length]
    return colour ? { ...dataset, color: colour } : dataset
  })
  return { ...result, datasets }
}

export function chartOf(call: WorkspaceCall, spec: ChartSpec): ChartResult {
  // Only null matters here, so the custom field is not passed on.
  const unknown = spec.series.filter(({ source }) => !thingsOf(call, source))
  // The comparison is by identity, which works because filter hands on the same series objects.
  const known = { ...spec, series: spec.series.filter((series) => !unknown.includes(series)) }
  const drawn =
    spec.dataMode === 'time'
      ? overTime(call, known)
      : spec.dataMode === 'point'
        ? asPoints(call, known)
        : byCategory(call, known)
  // Takes known instead of spec, as a series left out would shift the colours of those after it.
  const result = inPalette(known, drawn)
  return unknown.length
    ? { ...result, warnings: unknown.map(({ label }) => `There is nothing to count for ${label}.`) }
    : result
}
