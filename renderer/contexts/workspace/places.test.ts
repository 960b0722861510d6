import { beforeEach, describe, expect, it, vi } from 'vitest'
import { createPlaces } from './places.ts'

const cloud = vi.hoisted(() => ({
  organizations: null as object[] | null,
  workspaces: {} as Record<string, object[] | undefined>,
  alone: null as object | null,
  calls: [] as string[],
}))
const answer = async (call: string, list: object[] | null | undefined) => {
  cloud.calls.push(call)
  if (!list) throw new Error('offline')
  return list
}
vi.mock('../../api/organizations.ts', () => ({ listOrganizations: () => answer('organizations', cloud.organizations) }))
vi.mock('../../api/workspaces.ts', () => ({
  listOrganizationWorkspaces: (slug: string) => answer(slug, cloud.workspaces[slug]),
  getWorkspace: async (org: string, slug: string) =>
    (await answer(`${org}/${slug}`, cloud.alone ? [cloud.alone] : null))[0],
}))

const place = (slug: string, more = {}) => ({ id: slug, slug, isPersonal: false, ...more })
const go = async (places: ReturnType<typeof createPlaces>, address: string, last = '') => {
  const [orgSlug = '', wsSlug = ''] = address.split('/')
  const [lastOrg = '', lastWs = ''] = last.split('/')
  const found = await places.resolve({ orgSlug, wsSlug }, last ? { orgSlug: lastOrg, wsSlug: lastWs } : null)
  if (!found) return null
  const { currentOrg, currentWorkspace, outOfReach } = found
  return `${currentOrg?.slug}/${currentWorkspace?.slug}${outOfReach ? ' instead' : ''}`
}

beforeEach(() => {
  cloud.calls.length = 0
  cloud.organizations = [
    place('acme', { previousSlugs: ['acme-labs'] }),
    place('ada', { isPersonal: true }),
    place('new'),
  ]
  cloud.workspaces = {
    acme: [place('main'), place('lab')],
    ada: [place('notes'), place('home', { isPersonal: true })],
    new: [],
  }
})

describe('an address', () => {
  it.each([
    ['acme/lab', '', 'acme/lab'],
    ['acme-labs/main', '', 'acme/main'],
    ['unknown/main', '', 'ada/home instead'],
    ['unknown/gone', 'acme/lab', 'acme/lab instead'],
    ['acme/gone', 'acme/lab', 'acme/lab instead'],
    ['acme/default', '', 'acme/main'],
    ['new/default', '', 'ada/home instead'],
  ])('%s, last in %s, leads to %s', async (address, last, led) => {
    expect(await go(createPlaces(), address, last)).toBe(led)
  })

  it('leads nowhere without an organization, and says whether that is known', async () => {
    const places = createPlaces()
    Object.assign(cloud, { organizations: null, workspaces: {} })
    await go(places, 'acme/main')
    expect(places.state.get()).toMatchObject({ loading: false, unreachable: true })
    cloud.organizations = []
    await go(places, 'acme/main')
    expect(places.state.get()).toMatchObject({ currentOrg: null, unreachable: false })
  })
})

it("enters the workspace of the address also while one of the two lists can't be read", async () => {
  cloud.organizations = null
  expect(await go(createPlaces(), 'acme/lab')).toBe('acme/lab')
  cloud.organizations = [place('acme')]
  cloud.workspaces = {}
  cloud.alone = place('lab')
  expect(await go(createPlaces(), 'acme/lab')).toBe('acme/lab')
  cloud.alone = null
  const places = createPlaces()
  await go(places, 'acme/lab')
  expect(places.state.get()).toMatchObject({ unreachable: true })
})

it('keeps what it knows while the cloud is silent', async () => {
  const places = createPlaces()
  await go(places, 'acme/main')
  cloud.organizations = null
  cloud.workspaces = {}
  const going = go(places, 'acme/lab')
  expect(places.state.get()).toMatchObject({ loading: false, currentWorkspace: { slug: 'lab' } })
  expect(await going).toBe('acme/lab')
  await go(places, 'ada/home')
  expect(places.state.get()).toMatchObject({ unreachable: true, currentWorkspace: null })
})

it('listens to the newest question only', async () => {
  const places = createPlaces()
  expect(await Promise.all([go(places, 'ada/notes'), go(places, 'acme/lab')])).toEqual([null, 'acme/lab'])

  places.enterOrg('ada')
  expect(places.state.get()).toMatchObject({ currentOrg: { slug: 'ada' }, currentWorkspace: null, loading: true })
  await go(places, 'ada/default')
  const before = places.state.get().currentWorkspace
  const refreshing = places.refreshWorkspaces()
  cloud.workspaces['ada'] = [place('notes', { name: 'Late' })]
  await places.refreshWorkspaces()
  await refreshing
  expect(places.state.get().workspaces).toEqual(cloud.workspaces['ada'])
  expect(places.state.get().currentWorkspace).toBe(before)
})

it('takes new lists of both kinds, but none of the organization that was left', async () => {
  const places = createPlaces()
  await go(places, 'acme/main')
  cloud.organizations = [...cloud.organizations!, place('beta')]
  cloud.workspaces['acme'] = [place('main'), place('lab'), place('fresh')]
  await Promise.all([places.refreshOrgs(), places.refreshWorkspaces()])
  expect([places.state.get().organizations.length, places.state.get().workspaces.length]).toEqual([4, 3])
  const late = places.refreshWorkspaces()
  places.enterOrg('ada')
  await late
  expect(places.state.get().workspaces).toEqual([])
})
