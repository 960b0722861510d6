/*
 * Takes two missions of one project through the real Codex tool, whose replies are scripted, and
 * checks what the cloud holds afterwards. Both missions are queued before the service starts, so
 * their order and separation are up to the service.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { WORKSPACE } from '../../../cloud/seed/ids.ts'
import { PROJECTS } from '../../../cloud/seed/plan.ts'
import { executionHost, type ExecutionHost } from '../../../tests/support/execution-host.ts'
import { LONG_ANSWER, startRealTool } from '../../../tests/support/real-tools.ts'

let host: ExecutionHost
beforeEach(async () => {
  host = await executionHost()
})
afterEach(() => host.dispose())

it('carries out two missions with the real Codex, one after the other', async () => {
  const codex = await startRealTool('codex')
  const project = { id: PROJECTS.mobile.id, name: 'Mobile', githubRepoFullName: null }
  const { id } = await host.repos.addRepository(codex.repository)
  await host.repos.linkProject(id, { workspaceId: WORKSPACE, projectId: project.id, projectName: project.name })
  // The script is asked again once the command has run: without results it calls for the command,
  // with results it gives the final answer.
  codex.play(({ results }) =>
    results ? { answer: LONG_ANSWER } : { tool: 'exec_command', input: { cmd: 'date +%s%N > "$(date +%s%N).txt"' } },
  )
  const [first, second] = [host.mission({ project }), host.mission({ project })]
  await host.open({ runners: codex.registry }).start()
  await vi.waitFor(() => expect(host.inCloud(second.id).status).toBe('completed'), { timeout: 60_000, interval: 50 })
  const [one, two] = [host.inCloud(first.id), host.inCloud(second.id)]
  expect(one).toMatchObject({
    resolutionStatus: 'done',
    completion: { objectiveMet: true, usage: { provider: 'codex' } },
  })
  // The file name comes from the clock in nanoseconds, so each mission makes a file of its own. A
  // single entry shows that the other mission's file is not counted here.
  expect(one.completion!.filesChanged).toEqual([expect.stringMatching(/^created \d+\.txt$/)])
  // Returning an empty list makes `flatMap` leave out events without a `rawType`.
  const types = one.progress.flatMap(({ data }) => data['rawType'] ?? [])
  expect([one.progress[0]!.event, types[0], types.at(-1)]).toEqual([
    'local_runner_started',
    'thread.started',
    'turn.completed',
  ])
  // The second mission may begin no earlier than the last progress of the first, so the two do not
  // overlap.
  expect(Date.parse(two.progress[0]!.createdAt)).toBeGreaterThanOrEqual(Date.parse(one.progress.at(-1)!.createdAt))
  codex.dispose()
}, 300_000)
