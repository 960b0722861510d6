/*
 * Tries the mission sync against a cloud server that all tests here share. Each test signs in
 * through connected, which puts a new service in sync; ids and realtimeIs read its snapshot, and
 * afterEach stops it. Missions and addresses are changed on the server's side, and the tests then
 * wait for the snapshot to follow.
 */
import { afterAll, afterEach, beforeAll, expect, it, vi } from 'vitest'
import { addMission, changeMission } from '../../../cloud/agents/missions.ts'
import { FRENCH_WORKSPACE, PEOPLE, WORKSPACE } from '../../../cloud/seed/ids.ts'
import { organizations } from '../../../cloud/server/directory.ts'
import { startCloud, type RunningCloud } from '../../../cloud/server/server.ts'
import { connectTo } from '../../../tests/support/cloud-connection.ts'
import { MissionSyncService } from './mission-sync.ts'

let server: RunningCloud
beforeAll(async () => {
  server = await startCloud()
})
afterAll(() => server.close())

let sync: MissionSyncService
// Also ends the timer and the link of a test that failed halfway, which would otherwise run on
// into the next.
afterEach(() => void sync.stop())

async function connected(workspaceId?: string) {
  const connection = connectTo(server.url)
  await connection.signIn()
  if (workspaceId) await connection.cloud.selectWorkspace(workspaceId)
  // Polls every 200 milliseconds instead of the usual 30 seconds, so the tests can wait for a
  // poll.
  sync = new MissionSyncService(connection.cloud, connection.client, 200)
  return connection
}
const launch = (workspaceId: string) =>
  addMission(server.cloud, { workspaceId, agentUserId: 'agent', launcherUserId: PEOPLE.ada, objective: 'Mend it' })
const ids = () => sync.snapshot().missions.map(({ id }) => id)
const realtimeIs = (state: string) => vi.waitFor(() => expect(sync.snapshot().realtime).toBe(state), 5000)

it('hears of missions at once, comes back after the cloud dropped it, and stops', async () => {
  const { cloud } = await connected(WORKSPACE)
  expect(await sync.start()).toMatchObject({ active: true, workspace: { id: WORKSPACE } })
  await realtimeIs('connected')
  expect((await cloud.getSession()).connection.realtime).toBe('connected')
  const mission = launch(WORKSPACE)
  await vi.waitFor(() => expect(ids()).toContain(mission.id), 5000)

  server.cloud.realtime.drop()
  // The drop has to be seen first, or the old 'connected' would satisfy the next line at once.
  await realtimeIs('polling')
  await realtimeIs('connected')
  changeMission(server.cloud, mission.id, { status: 'completed' })
  await vi.waitFor(() => expect(ids()).not.toContain(mission.id), 5000)
  // A stop keeps the workspace in the snapshot; only signOut clears it.
  expect(sync.stop()).toMatchObject({ active: false, realtime: 'stopped', workspace: { id: WORKSPACE } })
  expect((await cloud.getSession()).connection.realtime).toBe('stopped')
  sync.signOut()
  expect(sync.snapshot()).toEqual({ active: false, realtime: 'stopped', workspace: null, missions: [] })
})

it('never brings an old workspace back when it is stopped while it starts', async () => {
  const { cloud } = await connected(WORKSPACE)
  // Left without await on purpose: stop has to come while this start is still waiting for the
  // cloud.
  const old = sync.start()
  sync.stop()
  await cloud.selectWorkspace(FRENCH_WORKSPACE)
  await sync.start()
  // The old start is waited for last, so anything it still wrote would show in the checks below.
  await old
  await realtimeIs('connected')
  expect(sync.snapshot().workspace?.id).toBe(FRENCH_WORKSPACE)
  sync.stop()
  const mission = launch(FRENCH_WORKSPACE)
  // Two poll intervals of 200 milliseconds: a timer left running would have fetched the new
  // mission by then.
  await new Promise((done) => setTimeout(done, 400))
  expect(ids()).not.toContain(mission.id)
  expect(sync.snapshot().active).toBe(false)
})

it('says what is missing, and goes on asking', async () => {
  const { cloud, signIn } = await connected()
  expect(await sync.start()).toMatchObject({ realtime: 'polling', error: 'Aucun workspace selectionne.' })
  await cloud.logout()
  // Nobody calls start again: the timer alone finds the session gone, and later the new one.
  await vi.waitFor(() => expect(sync.snapshot().error).toBe('Quillon session required.'), 5000)
  await signIn()
  await cloud.selectWorkspace(WORKSPACE)
  await vi.waitFor(() => expect(sync.snapshot().workspace?.id).toBe(WORKSPACE), 5000)
  expect(sync.snapshot()).not.toHaveProperty('error')
})

it('reads on when the organization has got a new address', async () => {
  const { cloud } = await connected(WORKSPACE)
  await sync.start()
  const acme = organizations(server.cloud).find(({ slug }) => slug === 'acme')!
  acme.slug = 'acme-works'
  try {
    expect((await cloud.listProjects()).length).toBeGreaterThan(0)
    await cloud.selectWorkspace(WORKSPACE)
    // The second change comes while the service is running, so its own poll has to find the new
    // address.
    acme.slug = 'acme-labs'
    await vi.waitFor(() => expect(sync.snapshot().workspace?.orgSlug).toBe('acme-labs'), 5000)
    expect(sync.snapshot()).not.toHaveProperty('error')
  } finally {
    // The server is shared, so the organization gets its address back even when a check fails.
    acme.slug = 'acme'
  }
})
