/*
 * Runs the activation routes end to end: the renderer's own API functions call a test cloud, and
 * the tests also reach into the server's tables to find rows and change them. Both tests share one
 * cloud and sign in first, since what the routes answer depends on who asks. The first follows a
 * connection command from queueing to failure and then tries the same computer as another member.
 * The second moves one project from blocked to ready.
 */
import { expect, it } from 'vitest'
import { testClient } from '../../tests/support/client-calls.ts'
import { testCloud } from '../../tests/support/test-cloud.ts'
import { agents } from '../agents/agents.ts'
import { runnerHosts } from '../agents/desktop-hosts.ts'
import { cards } from '../projects/cards.ts'
import { agentConfigId, type SeedAgent } from '../seed/agents.ts'
import { ADAS_LAPTOP } from '../seed/desktop-hosts.ts'
import { PEOPLE } from '../seed/ids.ts'
import { CARDS, PLACES, PROJECTS } from '../seed/plan.ts'
import { queueCardMission } from '../work/agent-work.ts'

const AT = ['acme', 'default'] as const
const local = testCloud()
const client = testClient(local, async () => ({
  ...(await import('../../renderer/api/activation.ts')),
  ...(await import('../../renderer/api/local-runners.ts')),
}))

// Two ids are in play: host.id names the row and goes to the activation calls, while ADAS_LAPTOP
// is the desktopHostId that the desktop's own calls use.
it('names a computer by the id that its own sync answers, and lets its owner alone command it', async () => {
  const { cloud } = local.server
  await client.signIn('ada')
  const host = runnerHosts(cloud).find(({ desktopHostId }) => desktopHostId === ADAS_LAPTOP)!
  const { desktop } = await client.of.fetchActivation(...AT)
  expect(desktop.hosts).toMatchObject([{ id: host.id, displayName: "Ada's laptop", status: 'online' }])
  expect(desktop.models.find(({ hosts }) => hosts[0]!.hostId === host.id)).toHaveProperty('label')
  await client.of.connectLocalApp(...AT, host.id, 'codex')
  const [command] = await client.of.listDesktopCommands(...AT, ADAS_LAPTOP)
  await client.of.claimDesktopCommand(...AT, ADAS_LAPTOP, command!.id)
  await client.of.failDesktopCommand(...AT, ADAS_LAPTOP, command!.id, 'No browser.')
  const { connectionCommands } = (await client.of.fetchActivation(...AT)).desktop
  // The command was failed under ADAS_LAPTOP, yet it has to come back under host.id.
  expect(connectionCommands).toMatchObject([
    { hostId: host.id, provider: 'codex', status: 'failed', error: 'No browser.' },
  ])

  const input = { hostId: host.id, provider: 'codex', model: 'gpt-5-codex', projectId: PROJECTS.mobile.id } as const
  const { agentId } = await client.of.createLocalAgent(...AT, { ...input, name: 'Local' })
  const mission = queueCardMission(cloud, agents(cloud).get(agentId)!, cards(cloud).get(CARDS.crash.id)!, PEOPLE.ada)
  expect(mission.targetHostId).toBe(ADAS_LAPTOP)

  await client.signIn('marc')
  await expect(client.of.connectLocalApp(...AT, host.id, 'codex')).rejects.toThrow()
  await expect(client.of.createDesktopHostCommand(...AT, host.id, { type: 'sync', payload: {} })).rejects.toThrow()
  expect((await client.of.fetchActivation(...AT)).desktop.connectionCommands).toEqual([])
})

it('takes a project for ready once a computer has it linked to a folder, and its agent may use what coding needs', async () => {
  await client.signIn('ada')
  const { id } = PROJECTS.onboarding
  const check = (agent: SeedAgent) => client.of.checkMissionPrerequisites(...AT, agentConfigId(PLACES[0], agent), id)
  // toMatchObject also compares the length of arrays, so this allows no second blocker.
  expect(await check('quill')).toMatchObject({ blockers: [{ code: 'repo_missing' }] })
  const host = runnerHosts(local.server.cloud).find(({ desktopHostId }) => desktopHostId === ADAS_LAPTOP)!
  // The row is changed in place, and the next check reads it.
  host.repositoryRefs.push({ projectId: id })
  expect(await check('quill')).toEqual({ ready: true, blockers: [] })
  expect(await check('compass')).toMatchObject({ ready: false, blockers: [{ code: 'tools_denied' }] })
})
