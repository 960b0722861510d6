/*
 * Mounts the workspace provider in a router held in memory and checks which place and address come
 * out of a given one. `open` renders a small screen that records its address, messages, place and
 * navigation on each render. Tests then wait with `settled` until all of these agree. The cloud is
 * mocked with two organizations and can be switched off through `isDown`. The provider keeps its
 * places at module level, so what one test has loaded is known to those after it.
 */
import { act, cleanup, render, waitFor } from '@testing-library/react'
import { MemoryRouter, Route, Routes, useLocation, useNavigate } from 'react-router'
import { expect, it, vi } from 'vitest'
import { text } from '../core/i18n.ts'
import { NotificationProvider, useNotifications } from './notifications.tsx'
import { OrgWorkspaceProvider, useOrgWorkspace } from './org-workspace.tsx'

const place = (slug: string, more = {}) => ({ id: slug, slug, name: slug, isPersonal: false, ...more })
/**
 * Looked up at each call, so a test can bring the cloud back between two attempts.
 */
let isDown = false
vi.mock('../api/organizations.ts', () => ({
  listOrganizations: async () => {
    if (isDown) throw new Error('down')
    return [place('acme', { previousSlugs: ['old'] }), place('beta')]
  },
}))
vi.mock('../api/workspaces.ts', () => ({
  listOrganizationWorkspaces: async (org: string) => {
    if (isDown) throw new Error('down')
    if (org === 'acme') return [place('main'), place('lab')]
    if (org === 'beta') return [place('start')]
    throw new Error('no such organization')
  },
}))
// Paths are still built by the real module. Only the remembering is switched off, so that a place
// visited in one test does not steer the next.
vi.mock('./session/last-workspace.ts', async (original) => ({
  ...(await original()),
  rememberLastOrgWorkspace: () => {},
}))

const open = async (address: string) => {
  // A test may open several addresses, and the screen before has to be gone first.
  cleanup()
  let seen: ReturnType<typeof useSeen>
  function useSeen() {
    const { pathname, search, hash } = useLocation()
    return {
      address: pathname + search + hash,
      toasts: useNotifications().notifications.map(({ message }) => message),
      place: useOrgWorkspace(),
      go: useNavigate(),
    }
  }
  const Screen = () => {
    seen = useSeen()
    return null
  }
  render(
    <MemoryRouter initialEntries={[address]}>
      <NotificationProvider>
        <Routes>
          <Route
            path="/o/:orgSlug/w/:wsSlug/*"
            element={
              <OrgWorkspaceProvider>
                <Screen />
              </OrgWorkspaceProvider>
            }
          />
        </Routes>
      </NotificationProvider>
    </MemoryRouter>,
  )
  // The workspace expected is cut out of the address: `/o/acme/w/lab?setup=guided` gives `lab`.
  // All three have to hold in the same moment, because address and place change in separate steps.
  const settled = (expected: string) =>
    waitFor(() => {
      expect(seen.place.loading).toBe(false)
      expect(seen.address).toBe(expected)
      expect(seen.place.currentWorkspace?.slug).toBe(/\/w\/([^/?#]+)/.exec(expected)?.[1])
    })
  // A function rather than the value, as each render replaces `seen`.
  return { settled, seen: () => seen }
}

// First: later the places are known.
it('asks again by itself while the cloud is out of reach', async () => {
  // The faked clock also moves on with real time; otherwise the polling of `waitFor` would stand
  // still.
  vi.useFakeTimers({ shouldAdvanceTime: true })
  isDown = true
  const { seen, settled } = await open('/o/new/w/main')
  await waitFor(() => expect(seen().place).toMatchObject({ unreachable: true, loading: false }))
  isDown = false
  // Long enough for the first retry delay to pass. The slug `new` is unknown, so the retry also
  // has to correct the address.
  await act(() => vi.advanceTimersByTimeAsync(5000))
  await settled('/o/acme/w/main')
  vi.useRealTimers()
})

it('corrects an address and keeps the rest of it; only what is out of reach is worth a message', async () => {
  // `old` is a former slug of acme, so the address is corrected silently, with path, search and
  // hash kept.
  const renamed = await open('/o/old/w/main/projects/p1?view=list#c')
  await renamed.settled('/o/acme/w/main/projects/p1?view=list#c')
  expect(renamed.seen().toasts).toEqual([])

  // The slug is percent-encoded in the address but decoded in the route parameters. An address may
  // thus only be compared with another address, not with a slug.
  const unknown = await open('/o/caf%C3%A9/w/main/team')
  await unknown.settled('/o/acme/w/main/team')
  expect(unknown.seen().toasts).toEqual([text('workspace.outOfReach')])
})

it('switches without a message, and without a moment in which the two places are mixed', async () => {
  const { settled, seen } = await open('/o/acme/w/main')
  await settled('/o/acme/w/main')
  act(() => seen().place.switchWorkspace('lab', { search: '?setup=guided' }))
  // Checked without waiting: the new workspace is entered in the same step, not after the router
  // has followed.
  expect(seen().place).toMatchObject({ loading: false, currentWorkspace: { slug: 'lab' } })
  await settled('/o/acme/w/lab?setup=guided')
  act(() => seen().place.switchOrg('beta'))
  // The workspace of the old organization has to be gone at once, or `beta` would be paired with
  // `lab` until the answer comes.
  expect(seen().place).toMatchObject({ currentOrg: { slug: 'beta' }, currentWorkspace: null })
  await settled('/o/beta/w/start')
  expect(seen().toasts).toEqual([])
})

it('takes nobody back who is already on the way to another workspace', async () => {
  const { settled, seen } = await open('/o/acme/w/gone')
  // The answer for `gone` comes while the router is already heading for `lab`. Acting on it would
  // show a message and replace the address they just chose.
  await act(async () => {
    void seen().go('/o/acme/w/lab')
    // The old address is still shown when its answer comes.
    await new Promise((answered) => setTimeout(answered, 20))
  })
  await settled('/o/acme/w/lab')
  expect(seen().toasts).toEqual([])
})
