import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { afterAll, afterEach, beforeAll, beforeEach, describe, expect, it, vi } from 'vitest'
import { aiJobs, hostCommands, queueAiJob, queueHostCommand } from '../../../cloud/agents/desktop-hosts.ts'
import { addMission, changeMission, policyHashOf } from '../../../cloud/agents/missions.ts'
import { PEOPLE, SEED_PASSWORD, WORKSPACE } from '../../../cloud/seed/ids.ts'
import { startCloud, type RunningCloud } from '../../../cloud/server/server.ts'
import type { MissionCompletionPayload } from '../../../shared/missions.ts'
import type { DesktopWorkspace } from '../../../shared/records.ts'
import type { ToolCompilation } from '../../../shared/runners.ts'
import { CloudHttpClient } from './http-client.ts'
import { CloudHttp, route } from './http.ts'

const client = new CloudHttpClient()
const HOST = 'desktop_0123456789abcdef'
const statusOf = (call: Promise<unknown>) =>
  call.then(
    () => 'done',
    (error: { status: number }) => error.status,
  )

describe('against the local cloud', () => {
  let server: RunningCloud
  let token: string
  let workspace: DesktopWorkspace
  beforeAll(async () => {
    server = await startCloud()
    const reply = await client.login({ apiUrl: `${server.url}/`, email: 'ada@acme.test', password: SEED_PASSWORD })
    token = reply.access_token!
    workspace = (await client.listWorkspaces(server.url, token)).find(({ id }) => id === WORKSPACE)!
  })
  afterAll(() => server.close())
  afterEach(() => vi.useRealTimers())

  const queueMission = () => {
    const mission = addMission(server.cloud, {
      workspaceId: WORKSPACE,
      agentUserId: 'agent',
      launcherUserId: PEOPLE.ada,
      objective: 'Mend it',
      executionMode: 'local_desktop',
      allowedToolIds: ['repo.read'],
    })
    const compilation = { policyHash: policyHashOf(mission), compiledAt: 'now' } as ToolCompilation
    return { mission, compilation }
  }
  const claim = (id: string, compilation: ToolCompilation, host = HOST) =>
    client.claimLocalMission(server.url, token, workspace, id, host, compilation)
  const complete = (id: string) =>
    client.completeLocalMission(
      server.url,
      token,
      workspace,
      id,
      { resolutionStatus: 'done', summary: 'Mended' } as MissionCompletionPayload,
      HOST,
    )

  it('lists the workspace whole, with the names of its organization', () => {
    expect(workspace).toEqual({
      id: WORKSPACE,
      name: 'Studio',
      slug: 'default',
      organizationId: 'org-acme',
      orgSlug: 'acme',
      orgName: 'Acme',
      locale: 'en',
      isPersonal: false,
    })
  })

  it('leads a mission from the queue to its end, and takes every repeat of a lost answer', async () => {
    const { mission, compilation } = queueMission()
    const listed = () => client.fetchLocalMissions(server.url, token, workspace, HOST)
    expect((await listed()).find(({ id }) => id === mission.id)).toMatchObject({ status: 'queued' })
    expect(await statusOf(claim(mission.id, { ...compilation, policyHash: 'other' }))).toBe(400)
    for (const compiledAt of ['first', 'again'])
      expect(await claim(mission.id, { ...compilation, compiledAt })).toMatchObject({ status: 'running' })
    expect(await statusOf(claim(mission.id, compilation, 'desktop_somebody_else'))).toBe(409)
    await client.postLocalMissionEvent(server.url, token, workspace, mission.id, { event: 'step', data: {} }, HOST)
    expect(mission.progress.map(({ event }) => event)).toEqual(['step'])
    expect([await complete(mission.id), await complete(mission.id)]).toEqual([
      { status: 'completed' },
      { status: 'completed' },
    ])
    expect(await claim(mission.id, compilation)).toMatchObject({ status: 'completed' })
    expect((await listed()).some(({ id }) => id === mission.id)).toBe(false)
  })

  it('says that a mission was cancelled, and hears that its runner has stopped', async () => {
    const { mission, compilation } = queueMission()
    await claim(mission.id, compilation)
    changeMission(server.cloud, mission.id, { status: 'cancelled' })
    const event = { event: 'step', data: {} }
    expect(await statusOf(client.postLocalMissionEvent(server.url, token, workspace, mission.id, event, HOST))).toBe(
      409,
    )
    expect(await complete(mission.id)).toEqual({ status: 'cancelled' })
    const stopped = client.failLocalMission(server.url, token, workspace, mission.id, 'Stopped.', HOST, true)
    expect(await stopped).toEqual({ status: 'cancelled' })
    expect(mission.progress.at(-1)).toMatchObject({ event: 'local_runner_stopped' })
  })

  it('gives a mission up when its computer falls silent, and old work when nobody takes it', async () => {
    const { mission, compilation } = queueMission()
    await claim(mission.id, compilation)
    const place = { workspaceId: WORKSPACE, desktopHostId: HOST }
    const command = queueHostCommand(server.cloud, { ...place, type: 'list_processes', payload: null })
    vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + 20 * 60_000 })
    expect(await client.fetchHostCommands(server.url, token, workspace, HOST)).toEqual([])
    expect([mission.status, command.status]).toEqual(['failed', 'expired'])
  })

  it('hands small work to one computer once, and takes its result twice', async () => {
    const place = { workspaceId: WORKSPACE, desktopHostId: HOST }
    const command = queueHostCommand(server.cloud, { ...place, type: 'run_command', payload: { command: 'true' } })
    const job = queueAiJob(server.cloud, { ...place, candidate: { provider: 'codex' }, input: {} })
    expect(await client.fetchHostCommands(server.url, token, workspace, 'desktop_other')).toEqual([])
    expect(await client.fetchLocalAiJobs(server.url, token, workspace, HOST)).toHaveLength(1)
    const claimCommand = () => client.claimHostCommand(server.url, token, workspace, HOST, command.id)
    expect(await claimCommand()).toMatchObject({ type: 'run_command', payload: { command: 'true' } })
    expect(await statusOf(claimCommand())).toBe(409)
    await client.failHostCommand(server.url, token, workspace, HOST, command.id, 'x'.repeat(700))
    expect(hostCommands(server.cloud).get(command.id)).toMatchObject({ status: 'failed', error: 'x'.repeat(500) })
    await client.claimLocalAiJob(server.url, token, workspace, job.id, HOST)
    for (const text of ['first', 'again'])
      await client.completeLocalAiJob(server.url, token, workspace, job.id, { text }, HOST)
    expect(aiJobs(server.cloud).get(job.id)).toMatchObject({ status: 'completed', result: { text: 'first' } })
  })
})

describe('whatever a cloud answers', () => {
  let answer: { status: number; body?: string; headers?: Record<string, string>; statusText?: string }
  const seen: { url?: string | undefined; headers: Record<string, unknown> }[] = []
  const server = createServer((request, response) => {
    seen.push({ url: request.url, headers: request.headers })
    response.writeHead(answer.status, answer.statusText ?? '', answer.headers).end(answer.body)
  })
  let url: string
  beforeAll(async () => {
    await new Promise<void>((done) => server.listen(0, '127.0.0.1', done))
    url = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  })
  beforeEach(() => void (seen.length = 0))
  afterAll(() => void server.close())

  it.each([
    [{ status: 400, body: '{"message":["first","second"]}' }, 'first'],
    [{ status: 400, body: '{"message":" "}', statusText: 'Bad' }, 'Bad'],
    [{ status: 500, body: '<html>', statusText: '' }, 'Quillon Cloud request failed'],
  ])('reads a refusal: %o', async (reply, message) => {
    answer = reply
    await expect(client.fetchMe(url, 'token')).rejects.toMatchObject({ message, status: reply.status })
  })

  it('ignores the answer where only success counts, and keeps the lease on the cloud that gave it', async () => {
    answer = { status: 200 }
    const workspace = { orgSlug: 'a/b', slug: 'é' } as DesktopWorkspace
    await client.postLocalMissionEvent(`${url}/base/`, 'token', workspace, '1?x', { event: 'e', data: {} }, HOST)
    expect(seen[0]?.url).toBe('/base/orgs/a%2Fb/workspaces/%C3%A9/agent-runtime/local/missions/1%3Fx/events')
    answer = { status: 200, body: '{"missionRunId":"m","url":"http://elsewhere.example/","more":1}' }
    const lease = (id: string) => client.mintMissionMcpLease(`${url}/base`, 'token', id, HOST)
    expect(await lease('m')).toEqual({ missionRunId: 'm', url: `${url}/mcp/mission`, more: 1 })
    await expect(lease('n')).rejects.toThrow('for a different mission')
  })

  it('never lets an identifier climb out of its place', () => {
    for (const id of ['', '.', '..']) expect(() => route`/orgs/${id}/workspaces`).toThrow('Invalid cloud identifier.')
  })

  it('tells a cloud that cannot be reached from one that refuses', async () => {
    await expect(client.fetchMe('http://127.0.0.1:1', 'token')).rejects.toMatchObject({ status: 0 })
    const cutOff = new CloudHttp(
      async () => new Response(new ReadableStream({ pull: (c) => c.error(new Error('cut')) })),
    )
    await expect(cutOff.json(url, '/', {})).rejects.toMatchObject({ status: 0, message: 'cut' })
  })

  it('hands a redirect back as it came, with the session and the headers of the caller', async () => {
    answer = { status: 302, headers: { location: 'http://elsewhere.example/' } }
    const reply = await client.proxyFetch(url, '/orgs', { headers: { accept: 'text/plain' } }, 'token')
    expect([reply.status, reply.headers.get('location')]).toEqual([302, 'http://elsewhere.example/'])
    expect(seen[0]?.headers).toMatchObject({ accept: 'text/plain', authorization: 'Bearer token' })
  })
})
