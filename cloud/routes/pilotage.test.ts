/*
 * Exercises the cockpit endpoints through the renderer's own API functions, against one test
 * cloud. A shared client signs in before each test; where a test needs a row that already exists,
 * it reads it from the server's state or the seed. The tests change something through one endpoint
 * and then look for the effect elsewhere: in dashboard counts, a member's profile, the event list,
 * or what a socket has heard.
 */
import { beforeEach, expect, it } from 'vitest'
import { testClient } from '../../tests/support/client-calls.ts'
import { listen } from '../../tests/support/cloud-socket.ts'
import { testCloud } from '../../tests/support/test-cloud.ts'
import { missionAttentions } from '../pilotage/pilotage.ts'
import { PEOPLE, WORKSPACE } from '../seed/ids.ts'
import { CARDS, PROJECTS } from '../seed/plan.ts'

const AT = ['acme', 'default'] as const
const local = testCloud()
/**
 * The modules are merged into one object, so if two of them export the same name, the later spread
 * wins.
 */
const client = testClient(local, async () => ({
  ...(await import('../../renderer/api/cards.ts')),
  ...(await import('../../renderer/api/documents.ts')),
  ...(await import('../../renderer/api/missions.ts')),
  ...(await import('../../renderer/api/pilotage.ts')),
  ...(await import('../../renderer/api/projects.ts')),
  ...(await import('../../renderer/api/workspaces.ts')),
}))
beforeEach(() => client.signIn())

/**
 * Fetches the whole dashboard again at each call, so the counts are those after the latest change.
 */
const missionOf = async (id: string) =>
  (await client.of.getPilotageDashboard(...AT)).missions.find((mission) => mission.id === id)!

it('holds no mission back for one that is finished or lies in the trash', async () => {
  const { of } = client
  const add = (objective: string, blockedByIds: string[] = []) =>
    of.createPilotageMission(...AT, { objective, blockedByIds, module: 'Shop' } as never)
  // The awaits in the array run one after another, so the missions are created in this order.
  const [finished, trashed, open] = [await add('Finished'), await add('Trashed'), await add('Open')]
  const { id } = await add('Waits', [finished.id, trashed.id, open.id])
  // All three count at first, which shows that the drop to one below comes from finishing and
  // deleting.
  expect((await missionOf(id)).blockedByIds).toHaveLength(3)
  await of.updatePilotageMission(...AT, finished.id, { status: 'done' })
  await of.deletePilotageMission(...AT, trashed.id)
  expect(await missionOf(id)).toMatchObject({ blockedByIds: [open.id], blockedByCount: 1 })
  // Looks at the same links from the other side: the finished mission holds up nobody, the open
  // one still holds up one.
  expect([(await missionOf(finished.id)).blockingCount, (await missionOf(open.id)).blockingCount]).toEqual([0, 1])
  expect((await of.listPilotageEvents(...AT, 1))[0]!.metadata).toMatchObject({ module: 'Shop' })
})

it('closes a blocker only through its own mission, and gives to-dos to nobody from outside', async () => {
  const { of } = client
  // Taken from the server's rows because the test needs the blocker's id together with the mission
  // that owns it.
  const blocker = missionAttentions(local.server.cloud).find(({ workspaceId }) => workspaceId === WORKSPACE)!
  const other = await of.createPilotageMission(...AT, { objective: 'Other' } as never)
  // The blocker's id stays the same in both calls; only the mission it is addressed through
  // differs.
  const close = (missionId: string) =>
    of.updatePilotageMissionAttention(...AT, missionId, blocker.id, { status: 'resolved' } as never)
  await expect(close(other.id)).rejects.toThrow()
  expect(await close(blocker.missionId)).toMatchObject({ status: 'resolved' })
  const todo = (assigneeIds: string[]) => of.createPilotageTodo(...AT, { label: 'Call', assigneeIds } as never)
  await expect(todo([PEOPLE.tom])).rejects.toThrow()
  expect((await todo([PEOPLE.lea])).assigneeIds).toEqual([PEOPLE.lea])
})

it("counts a member's missions and to-dos", async () => {
  const { of } = client
  const figures = async () => {
    const { missionsAssigned, todos } = await of.getWorkspaceMemberProfile(...AT, PEOPLE.marc)
    return [missionsAssigned, todos.open, todos.done]
  }
  // The figures before any change serve as the base, so the test doesn't depend on what Marc has
  // been given already.
  const [missions, open, done] = (await figures()) as [number, number, number]
  const { id } = await of.createPilotageMission(...AT, { objective: 'Move the shop' } as never)
  await of.addPilotageMissionAssignee(...AT, id, { userId: PEOPLE.marc, role: 'contributor' })
  const todo = await of.createPilotageTodo(...AT, { label: 'Pack', assigneeIds: [PEOPLE.marc] } as never)
  expect(await figures()).toEqual([missions + 1, open + 1, done])
  await of.updatePilotageTodo(...AT, todo.id, { status: 'done' })
  // Finishing moves the to-do from one count to the other; the missions stay as they were.
  expect(await figures()).toEqual([missions + 1, open, done + 1])
})

it('tells open cockpits of a changed card, document or run', async () => {
  const { of } = client
  const ada = local.as('ada')
  const { socket, heard } = await listen(local.server.url, ada, 'scope')
  // Waits for the acknowledgement, so that the room is joined before the first change is made.
  await socket.emitWithAck('join:cockpit', WORKSPACE)
  const { id } = CARDS.crash
  await of.updateCard(...AT, PROJECTS.mobile.id, id, { priority: 'high' })
  await of.createDocument(...AT, { title: 'Notes', contextType: 'project', contextId: PROJECTS.mobile.id } as never)
  const [run] = await of.listAgentMissions(...AT, undefined, { activeOnly: true })
  await of.cancelAgentMission(...AT, run!.id)
  const types = () => new Set(heard.map(({ payload }) => (payload as { type: string }).type))
  // Messages arrive on their own time, hence the polling. The set drops repeats and order: three
  // messages about a card count as one type.
  await expect.poll(types).toEqual(new Set(['card', 'document', 'run']))
})

it('imports a project with people of this workspace alone, or not at all', async () => {
  const { of } = client
  const file = (...cards: unknown[]) => ({ project: { name: 'Copy' }, columns: [{ name: 'To do' }], cards }) as never
  const names = async () => (await of.listWorkspaceProjects(...AT)).map(({ name }) => name)
  // The first card is fine and the second is null, so this would leave a project behind if the
  // import wrote as it went along.
  await expect(of.importProject(...AT, file({ title: 'One' }, null))).rejects.toThrow()
  expect(await names()).not.toContain('Copy')
  const assigneeEmails = ['tom@acme.test', 'lea@acme.test']
  const { id } = await of.importProject(...AT, file({ title: 'One', columnIndex: 0, assigneeEmails }))
  // Tom's address is dropped without failing the import, whereas a to-do for him is refused
  // outright.
  expect((await of.listCards(...AT, id))[0]!.assignees.map(({ userId }) => userId)).toEqual([PEOPLE.lea])
})
