/*
 * Keeps the cockpit's views, which belong to a workspace or to one of its projects, and works out
 * the figures they show. A view is loaded through viewOf, which hides other people's personal
 * ones; editableView and ownView add the stricter checks for changing and publishing. Changes go
 * through `change`, which renews updatedAt and tells those who see the view. That time also serves
 * as the version by which two people editing one layout notice each other, and a layout is kept as
 * a snapshot before it is replaced.
 */
import type { ChartResult, ChartSpec, MetricResult, MetricSpec } from '../../renderer/api/cockpit-figures.ts'
import type { CockpitLayout, CockpitView } from '../../renderer/api/cockpit-views.ts'
import type { WorkspacePermission } from '../../renderer/api/permissions.ts'
import { cockpitViews, keepSnapshot, laterThan, viewsOf, viewSnapshots } from '../pilotage/cockpit-views.ts'
import type { CockpitPlace, CockpitViewRow } from '../pilotage/cockpit-views.ts'
import { projectOf } from '../projects/projects.ts'
import { assertMay, Refusal, requiredText, type Routes, type WorkspaceCall } from '../server/api.ts'
import { bare, fieldsOf, rowOf } from '../server/input.ts'
import { ownRoom } from '../server/rooms.ts'
import { chartOf, metricOf } from '../work/cockpit-figures.ts'

const FIELDS = { visibility: ['personal', 'shared'], isDefault: 'flag', order: 'number' } as const

const placeOf = (call: WorkspaceCall): CockpitPlace => {
  const { projectId } = call.query
  // projectOf checks the project for this call, so a view can't be placed in, or listed from, one
  // it refuses.
  return { workspaceId: call.workspace.id, projectId: projectId ? projectOf(call, projectId).id : null }
}

const isOwn = ({ user }: WorkspaceCall, { createdById }: CockpitViewRow) => createdById === user.id
const isSeen = (call: WorkspaceCall, view: CockpitViewRow) => view.visibility === 'shared' || isOwn(call, view)

function viewOf(call: WorkspaceCall): CockpitViewRow {
  const view = rowOf(call, cockpitViews(call.cloud), call.params['viewId'], 'COCKPIT_VIEW_NOT_FOUND')
  // Called for its refusal alone: even a shared view of a project needs access to that project.
  if (view.projectId) projectOf(call, view.projectId)
  // Somebody else's own view is as good as absent.
  if (!isSeen(call, view)) throw new Refusal(404, 'COCKPIT_VIEW_NOT_FOUND', 'There is no such view.')
  return view
}

/** A view that the member may change: their own, or a shared one with the right to it. */
function editableView(call: WorkspaceCall) {
  const view = viewOf(call)
  // A personal view needs no further right, since viewOf has let only its maker through.
  if (view.visibility === 'shared') assertMay(call, 'cockpit.view.edit_shared')
  return view
}

/** Publishing, and taking back what was published, is up to whoever made the view. */
function ownView(call: WorkspaceCall, permission: WorkspacePermission | false) {
  const view = viewOf(call)
  if (!isOwn(call, view)) throw new Refusal(403, 'AUTHORIZATION_MISSING_PERMISSION', 'Only who made the view.')
  if (permission) assertMay(call, permission)
  return view
}

/** Tells everybody who sees the view, or saw it until now. */
function tell(
  { cloud, request }: WorkspaceCall,
  view: CockpitViewRow,
  action: 'created' | 'updated' | 'deleted',
  isForAll = view.visibility === 'shared',
) {
  // A view for all goes to the room of its project or workspace, a personal one only to its
  // maker's own part of that room. The client's id goes along, so that the window which made the
  // change can recognise it.
  const room = view.projectId ? `cockpit-project:${view.projectId}` : `cockpit:${view.workspaceId}`
  const originClientId = request.get('x-cockpit-client')
  const rooms = isForAll ? room : ownRoom(room, view.createdById)
  cloud.realtime.emit('scope', rooms, 'cockpit:view', { viewId: view.id, action, originClientId })
}

function change(call: WorkspaceCall, view: CockpitViewRow, fields: Partial<CockpitView>) {
  // Worked out before the change, from the old and the new visibility. When a shared view becomes
  // personal, the others still have to hear of it to drop it from their lists.
  const isForAll = [view.visibility, fields.visibility].includes('shared')
  // laterThan takes the old time into account because updatedAt is compared for equality as a
  // version: two changes in the same millisecond must not look like one.
  cockpitViews(call.cloud).change(view.id, { ...fields, updatedAt: laterThan(view.updatedAt) })
  tell(call, view, 'updated', isForAll)
}

const layoutIn = (body: Record<string, unknown>): CockpitLayout | undefined => {
  // Returns undefined when the body has no layout, which a new view turns into an empty one and a
  // patch into no change.
  const { layout } = fieldsOf<CockpitView>(body, { layout: 'record' })
  if (layout && !Array.isArray(layout.items))
    throw new Refusal(400, 'INVALID_REQUEST_BODY', 'A layout has a list of items.')
  return layout
}

const routes: Routes = (api) => {
  api.workspace.get('/cockpit/views', 'cockpit.view.read', (call) =>
    viewsOf(call.cloud, placeOf(call))
      .filter((view) => isSeen(call, view))
      .map(bare),
  )
  api.workspace.post('/cockpit/views', 'cockpit.view.edit_own', (call) => {
    const place = placeOf(call)
    // Read before the new view is added, so its order is one more than the highest there: 0 and 3
    // give 4, and an empty place gives 0.
    const others = viewsOf(call.cloud, place)
    const view = cockpitViews(call.cloud).add({
      ...place,
      name: requiredText(call.body, 'name'),
      layout: layoutIn(call.body) ?? { items: [] },
      isDefault: false,
      // A project's page shows everybody the same ones.
      visibility: place.projectId ? 'shared' : 'personal',
      order: Math.max(-1, ...others.map(({ order }) => order)) + 1,
      createdById: call.user.id,
      updatedAt: new Date().toISOString(),
    })
    tell(call, view, 'created')
    return bare(view)
  })
  api.workspace.patch('/cockpit/views/:viewId', 'cockpit.view.read', (call) => {
    const { cloud, body, user } = call
    const layout = layoutIn(body)
    const fields = fieldsOf<CockpitView>(body, FIELDS)
    const isPublic = fields.visibility === 'shared'
    // Any visibility in the request, even the present one, asks for the maker, with the right to
    // publish for `shared` and to edit shared views for `personal`. Other changes need only
    // editableView.
    const view = fields.visibility
      ? ownView(call, isPublic ? 'cockpit.view.publish' : 'cockpit.view.edit_shared')
      : editableView(call)
    if (body['name'] !== undefined) fields.name = requiredText(body, 'name')
    if (layout) {
      const expected = body['expectedUpdatedAt']
      // The check is made only if the client sends the time it started from; without it the last
      // one to save wins.
      if (expected !== undefined && expected !== view.updatedAt)
        throw new Refusal(409, 'COCKPIT_VIEW_CONFLICT', 'Somebody else has changed the view.')
      // Keeps the layout that is about to be replaced, so it must come before `change`.
      keepSnapshot(cloud, view, user.id, false)
      fields.layout = layout
    }
    // One at a time is the one that opens first.
    if (fields.isDefault)
      for (const other of viewsOf(cloud, view)) if (other.isDefault && other !== view) other.isDefault = false
    change(call, view, fields)
    return bare(view)
  })
  api.workspace.delete('/cockpit/views/:viewId', 'cockpit.view.read', (call) => {
    // For a personal view the second argument is false, and being its maker is enough.
    const view = ownView(call, viewOf(call).visibility === 'shared' && 'cockpit.view.publish')
    cockpitViews(call.cloud).remove(view.id)
    // The snapshots go with their view, as nothing could reach them without it.
    for (const { id } of viewSnapshots(call.cloud).filter(({ viewId }) => viewId === view.id))
      viewSnapshots(call.cloud).remove(id)
    tell(call, view, 'deleted')
  })

  // One question that can't be answered leaves the others alone.
  const answer = <Result>(asked: Record<string, unknown>[], find: (one: never) => Result, none: Result) =>
    asked.map((one) => {
      try {
        // The result keeps the order and length of the questions, so the client can match them by
        // position; a failed one holds its place with `none`.
        return find(one as never)
      } catch {
        return none
      }
    })
  api.workspace.post('/cockpit/views/resolve-batch', 'cockpit.view.read', (call) => {
    const { metrics = [] } = fieldsOf<{ metrics: Record<string, unknown>[] }>(call.body, { metrics: 'records' })
    return answer<MetricResult>(metrics, (spec: MetricSpec) => metricOf(call, spec), { value: 0, sourceMissing: true })
  })
  api.workspace.post('/cockpit/views/resolve-chart-batch', 'cockpit.view.read', (call) => {
    const { charts = [] } = fieldsOf<{ charts: Record<string, unknown>[] }>(call.body, { charts: 'records' })
    const none = { labels: [], datasets: [], warnings: ['This chart can’t be drawn.'] }
    return answer<ChartResult>(charts, (spec: ChartSpec) => chartOf(call, spec), none)
  })

  api.workspace.get('/cockpit/views/:viewId/snapshots', 'cockpit.view.read', (call) => {
    const { id } = viewOf(call)
    return viewSnapshots(call.cloud)
      .filter(({ viewId }) => viewId === id)
      .map(({ viewId: _, byId: __, ...snapshot }) => snapshot)
      .toReversed()
  })
  api.workspace.post('/cockpit/views/:viewId/snapshots/:snapshotId/restore', 'cockpit.view.read', (call) => {
    const view = editableView(call)
    const snapshot = viewSnapshots(call.cloud).get(call.params['snapshotId'] ?? '')
    // Covers an unknown snapshot and one that belongs to another view alike.
    if (snapshot?.viewId !== view.id) throw new Refusal(404, 'SNAPSHOT_NOT_FOUND', 'There is no such snapshot.')
    // Copied, so that the view and its snapshot never share one layout object. The present layout
    // is then kept as well, before it is overwritten, so a restore can itself be undone.
    const layout = structuredClone(snapshot.layout)
    keepSnapshot(call.cloud, view, call.user.id, true)
    change(call, view, { layout })
    return bare(view)
  })
}
export default routes
