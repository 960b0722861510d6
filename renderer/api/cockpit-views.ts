import { call, callJson, callList, workspaceApiPath, query } from './client.ts'

/** What a widget is set to. Each type adds options of its own; metrics and charts keep their whole question here. */
export interface WidgetConfig {
  title?: string
  /** The rows that a list shows at most. */
  limit?: number
  hideOnMobile?: boolean
  [option: string]: unknown
}

export interface CockpitLayoutItem {
  i: string
  widgetType: string
  /** Older views lack some of these four. */
  x?: number
  y?: number
  w?: number
  h?: number
  config?: WidgetConfig
}

/** A widget's place where the grid has one column. */
export interface MobileLayoutEntry {
  i: string
  x: number
  y: number
  w: number
  h: number
}

export interface CockpitLayout {
  /** Arranged on twelve columns. */
  items: CockpitLayoutItem[]
  /** Arranged on one; absent until somebody does. */
  mobile?: MobileLayoutEntry[]
}

/** A saved dashboard of a workspace, or of one of its projects. */
export interface CockpitView {
  id: string
  name: string
  layout?: CockpitLayout
  isDefault: boolean
  /** `personal`: its creator's own. */
  visibility: 'personal' | 'shared'
  projectId: string | null
  order: number
  createdById: string
  /** Changes with every change of the view: a layout is only saved over the one that it was made from. */
  updatedAt: string
}

export interface CockpitViewSnapshot {
  id: string
  createdAt: string
  layout: CockpitLayout
}

export type ViewFields = Pick<CockpitView, 'name' | 'visibility' | 'isDefault' | 'order'>
export type ViewPatch = { layout: CockpitLayout; expectedUpdatedAt: string } | Partial<ViewFields>

/** What the cloud tells everybody who has a cockpit open. */
export interface CockpitViewEvent {
  viewId: string
  action: string
  originClientId?: string
}

/** Names this page: the news of its own changes come back to it. */
export const COCKPIT_CLIENT_ID = crypto.randomUUID()

export const newWidgetId = (widgetType: string) => `${widgetType}-${crypto.randomUUID().slice(0, 8)}`

const headers = { 'x-cockpit-client': COCKPIT_CLIENT_ID }

export const listCockpitViews = (org: string, ws: string, projectId?: string | null) =>
  callList<CockpitView>(
    'GET',
    workspaceApiPath(org, ws)`/cockpit/views` + query({ projectId }),
    'api.cockpitViews.fetchError',
    { lists: ['layout.items?'] },
  )

export const createCockpitView = (
  org: string,
  ws: string,
  view: { name: string; layout: CockpitLayout },
  projectId?: string | null,
) =>
  callJson<CockpitView>(
    'POST',
    workspaceApiPath(org, ws)`/cockpit/views` + query({ projectId }),
    'api.cockpitViews.createError',
    { json: view, headers },
  )

/** A refusal carries its `status`: 409 when somebody else has changed the layout. */
export const updateCockpitView = (org: string, ws: string, viewId: string, patch: ViewPatch) =>
  callJson<CockpitView>('PATCH', workspaceApiPath(org, ws)`/cockpit/views/${viewId}`, 'api.cockpitViews.updateError', {
    json: patch,
    headers,
    refusal: (_, status, message) => Object.assign(new Error(message), { status }),
  })

export const deleteCockpitView = (org: string, ws: string, viewId: string) =>
  call('DELETE', workspaceApiPath(org, ws)`/cockpit/views/${viewId}`, 'api.cockpitViews.deleteError', { headers })

export const listViewSnapshots = (org: string, ws: string, viewId: string) =>
  callList<CockpitViewSnapshot>(
    'GET',
    workspaceApiPath(org, ws)`/cockpit/views/${viewId}/snapshots`,
    'api.cockpitViews.fetchError',
    { lists: ['layout.items?'] },
  )

export const restoreViewSnapshot = (org: string, ws: string, viewId: string, snapshotId: string) =>
  callJson<CockpitView>(
    'POST',
    workspaceApiPath(org, ws)`/cockpit/views/${viewId}/snapshots/${snapshotId}/restore`,
    'api.cockpitViews.updateError',
    { headers },
  )
