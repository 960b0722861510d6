import { afterAll, beforeAll, expect, it } from 'vitest'
import { runnerHosts } from '../../../cloud/agents/desktop-hosts.ts'
import { FRENCH_WORKSPACE, WORKSPACE } from '../../../cloud/seed/ids.ts'
import { startCloud, type RunningCloud } from '../../../cloud/server/server.ts'
import type { LocalRepository } from '../../../shared/bridge/repos.ts'
import type { LocalRunnerModelOption, LocalRunnerProviderCatalog } from '../../../shared/runners.ts'
import { connectTo } from '../../../tests/support/cloud-connection.ts'
import { normalizeSyncProviders, repositoryRefsForWorkspace } from './host-sync.ts'

let server: RunningCloud
beforeAll(async () => {
  server = await startCloud()
})
afterAll(() => server.close())

const model = (value: string, more: Partial<LocalRunnerModelOption> = {}): LocalRunnerModelOption => ({
  provider: 'codex',
  value,
  label: value,
  source: 'test',
  ready: true,
  capabilities: { chat: true, reasoning: false, repoEdits: true },
  ...more,
})
const capabilities = { headless: true, models: true, login: true, reasoning: false, chat: true, repoEdits: true }
const codex: LocalRunnerProviderCatalog = {
  provider: 'codex',
  label: 'Codex',
  state: 'ready',
  version: '1.2.3',
  models: [model('b'), model('a', { ready: false })],
  actions: [{ kind: 'login', label: 'Sign in' }],
  capabilities,
}

it('numbers each declaration, and uses a number up even when the cloud is away', async () => {
  const { cloud, settings, signIn } = connectTo(server.url)
  const declare = () =>
    cloud.syncLocalRunnerHost({
      catalog: { providers: [codex], models: [] },
      repositories: [],
      acceptsMissions: true,
      appVersion: '9',
    })
  await expect(declare()).rejects.toThrow('Quillon session required.')
  await signIn()
  await expect(declare()).rejects.toThrow('Select a workspace before sharing local models.')
  await cloud.selectWorkspace(WORKSPACE)
  await cloud.setSharedLocalRunnerModels(
    WORKSPACE,
    ['b', 'a', 'gone'].map((value) => ({ provider: 'codex', value })),
  )
  const { desktopHostId } = await settings.load()
  expect(await declare()).toMatchObject({ desktopHostId, inventoryRevision: 1 })
  server.cloud.faults.add({ path: '/orgs/acme/workspaces/default/desktop', kind: 'refuse', status: 503 })
  await expect(declare()).rejects.toMatchObject({ status: 503 })
  await declare()
  const host = runnerHosts(server.cloud).find((row) => row.desktopHostId === desktopHostId)
  expect(host).toMatchObject({
    workspaceId: WORKSPACE,
    inventoryRevision: 3,
    appVersion: '9',
    // The other shared models stay stored until their runner is ready.
    sharedModels: [{ provider: 'codex', value: 'b' }],
  })
})

it('states what a runner was not proven to do, under a fingerprint of its own', () => {
  const toolControl = { providerFingerprint: 'claimed', controls: ['b', 'a', 'b'], limitations: [] } as never
  const [claude, plain] = normalizeSyncProviders({
    providers: [codex, { ...codex, provider: 'claude', toolControl }],
    models: [],
  })
  expect(plain).not.toHaveProperty('actions')
  expect(plain?.models.map(({ value }) => value)).toEqual(['a', 'b'])
  expect(plain?.toolControl).toMatchObject({
    adapter: 'codex-unknown-v4',
    fidelity: 'unsupported',
    limitations: ['runner_probe_unavailable'],
    runtimeEvidenceDigest: 'unavailable',
    canary: { catalog: false, allowedCall: false },
  })
  expect(claude?.toolControl).toMatchObject({ controls: ['a', 'b'], limitations: [] })
  expect(claude?.toolControl.providerFingerprint).toMatch(/^claude:1\.2\.3:desktop-unknown:/)
})

it('makes providers of bare models', () => {
  const image = { chat: true, reasoning: false, repoEdits: true, imageInput: true }
  const models = [
    model('x', { provider: 'cursor', capabilities: image }),
    model('y', { provider: 'cursor' }),
    model('z'),
  ]
  expect(normalizeSyncProviders({ providers: [], models })).toMatchObject([
    { provider: 'codex', label: 'Codex', capabilities: { imageInput: false } },
    {
      provider: 'cursor',
      label: 'Cursor',
      capabilities: { imageInput: true },
      models: [{ value: 'x' }, { value: 'y' }],
    },
  ])
  expect(normalizeSyncProviders({ providers: [], models: [] })).toEqual([])
})

it('names only the repositories that are here and linked to the workspace', () => {
  const repository = (exists: boolean, workspaceId: string, projectId: string, ...githubFullNames: string[]) =>
    ({ exists, projectLinks: [{ workspaceId, projectId }], git: { githubFullNames } }) as unknown as LocalRepository
  const refs = repositoryRefsForWorkspace(WORKSPACE, [
    repository(true, WORKSPACE, 'p1', 'Acme/Site', 'acme/site'),
    repository(false, WORKSPACE, 'p2', 'acme/gone'),
    repository(true, FRENCH_WORKSPACE, 'p3', 'acme/other'),
  ])
  expect(refs).toEqual([{ githubFullName: 'acme/site' }, { projectId: 'p1' }])
})
