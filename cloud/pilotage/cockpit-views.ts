import type { CockpitLayout, CockpitView, CockpitViewSnapshot } from '../../renderer/api/cockpit-views.ts'
import { COCKPIT_PRESET_LAYOUTS, type PresetWidget } from '../../renderer/api/cockpit-presets.ts'
import type { Cloud } from '../server/cloud.ts'
import { workspaces } from '../server/directory.ts'

export type CockpitViewRow = CockpitView & { workspaceId: string }

export const cockpitViews = (cloud: Cloud) => cloud.table<CockpitViewRow>('cockpitViews')
export const viewSnapshots = (cloud: Cloud) =>
  cloud.table<CockpitViewSnapshot & { viewId: string; byId: string }>('cockpitSnapshots')
/** The workspaces and projects that have had their first view, by their ids: once deleted, it stays away. */
const furnished = (cloud: Cloud) => cloud.table<{ id: string }>('cockpitFurnished')

const SNAPSHOTS_KEPT = 30
/** Changes that follow each other so closely are one change to whoever looks back. */
const ONE_GO_MS = 10_000

/** A later time than before, also within a millisecond: it tells one state of a view from the next. */
export const laterThan = (before: string) => new Date(Math.max(Date.now(), Date.parse(before) + 1)).toISOString()

export const layoutOf = (widgets: readonly PresetWidget[]): CockpitLayout => ({
  items: widgets.map((widget) => ({ i: `${widget.widgetType}-first`, ...widget })),
})

export interface CockpitPlace {
  workspaceId: string
  projectId: string | null
}

export const noFirstView = (cloud: Cloud, id: string) => void furnished(cloud).add({ id })

/** The views of a workspace or project in the order of their tabs. Both are born with one that everybody shares. */
export function viewsOf(cloud: Cloud, { workspaceId, projectId }: CockpitPlace): CockpitViewRow[] {
  const placeId = projectId ?? workspaceId
  if (!furnished(cloud).get(placeId)) {
    furnished(cloud).add({ id: placeId })
    const workspace = workspaces(cloud).get(workspaceId)
    cockpitViews(cloud).add({
      workspaceId,
      projectId,
      name: workspace?.locale === 'fr' ? 'Vue d’ensemble' : 'Overview',
      layout: layoutOf(COCKPIT_PRESET_LAYOUTS[projectId ? 'pilotageOperations' : 'dashboardComplete']),
      isDefault: true,
      visibility: 'shared',
      order: 0,
      createdById: workspace?.ownerId ?? '',
      updatedAt: laterThan(new Date(0).toISOString()),
    })
  }
  return cockpitViews(cloud)
    .filter((view) => view.workspaceId === workspaceId && view.projectId === projectId)
    .toSorted((one, other) => one.order - other.order)
}

/** Keeps the layout that a change is about to replace. */
export function keepSnapshot(cloud: Cloud, { id: viewId, layout }: CockpitViewRow, byId: string, isAlways: boolean) {
  const own = viewSnapshots(cloud).filter((snapshot) => snapshot.viewId === viewId)
  const last = own.at(-1)
  const isSameGo = last?.byId === byId && Date.parse(last.createdAt) > Date.now() - ONE_GO_MS
  if (isSameGo && !isAlways) return
  const createdAt = new Date().toISOString()
  viewSnapshots(cloud).add({ viewId, byId, createdAt, layout: structuredClone(layout ?? { items: [] }) })
  for (const { id } of own.slice(0, own.length + 1 - SNAPSHOTS_KEPT)) viewSnapshots(cloud).remove(id)
}
