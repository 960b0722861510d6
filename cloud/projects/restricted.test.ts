/*
 * Follows one restricted project through the lists, documents, cockpit and live events of a
 * running test cloud, once as a member and once as the workspace's owner, who is not a member. The
 * steps build on each other: both sockets join their rooms before the project exists, and the
 * later checks use its id.
 */
import { expect, it } from 'vitest'
import { listen } from '../../tests/support/cloud-socket.ts'
import { testCloud } from '../../tests/support/test-cloud.ts'
import { PEOPLE, WORKSPACE } from '../seed/ids.ts'

const WS = '/orgs/acme/workspaces/default'

const local = testCloud()
const ada = local.as('ada')
const lea = local.as('lea')
const marc = local.as('marc')

it('keeps a restricted case, its documents, its place in the cockpit and its news to its members', async () => {
  const url = local.server.url
  // Both listen before the project is created, since its creation is itself one of the events
  // under test.
  const [member, other] = [await listen(url, marc, 'scope'), await listen(url, ada, 'scope')]
  for (const { socket } of [member, other])
    for (const room of ['workspace-projects', 'cockpit'])
      expect(await socket.emitWithAck(`join:${room}`, WORKSPACE)).toEqual({ ok: true })

  const fields = { name: 'Alpha', kindKey: 'case', accessMode: 'restricted', memberIds: [PEOPLE.marc] }
  // Lea is not in memberIds, yet creating the project makes her its owner.
  const created = (await lea('POST', `${WS}/projects`, fields)).body
  const { id } = created
  expect(created).toMatchObject({ myRole: 'owner', accessMode: 'restricted' })
  const place = { contextType: 'project', contextId: id }
  const document = (await lea('POST', `${WS}/documents`, { title: 'Plea', ...place })).body
  await lea('POST', `${WS}/pilotage/missions`, { objective: 'Win', linkedProjectId: id })

  const sees = async (who: typeof ada) => ({
    list: (await who('GET', `${WS}/projects`)).body.some((project: { id: string }) => project.id === id),
    project: (await who('GET', `${WS}/projects/${id}`)).status,
    document: (await who('GET', `${WS}/documents/${document.id}`)).status,
    cockpit: JSON.stringify((await who('GET', `${WS}/pilotage/dashboard`)).body).includes(id),
  })
  expect(await sees(marc)).toEqual({ list: true, project: 200, document: 200, cockpit: true })
  // Not even the owner of the workspace.
  expect(await sees(ada)).toEqual({ list: false, project: 404, document: 404, cockpit: false })
  const news = ['project:created', 'cockpit:event']
  await expect.poll(member.events).toEqual(expect.arrayContaining(news))
  // Checked only after the member's events have arrived; earlier, an empty list would prove
  // little. The joined pattern matches either event name.
  expect(other.events()).not.toEqual(expect.arrayContaining([expect.stringMatching(news.join('|'))]))
  expect(await other.socket.emitWithAck('join:project', id)).toMatchObject({ ok: false })
  expect(await member.socket.emitWithAck('join:project', id)).toEqual({ ok: true })

  // An id without a membership in the workspace is answered with a conflict, not skipped.
  const stranger = await lea('POST', `${WS}/projects`, { name: 'Beta', memberIds: ['nobody'] })
  expect(stranger.status).toBe(409)
})
