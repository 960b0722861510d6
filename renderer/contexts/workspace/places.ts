import { listOrganizations } from '../../api/organizations.ts'
import { listOrganizationWorkspaces } from '../../api/workspaces.ts'
import type { WorkspacePair } from '../session/last-workspace.ts'
import { resolvePlaces, type FoundPlaces, type Places } from './resolve-places.ts'

export interface PlacesState extends Places {
  loading: boolean
}

const START: PlacesState = {
  organizations: [],
  currentOrg: null,
  workspaces: [],
  currentWorkspace: null,
  unreachable: false,
  loading: true,
}

const isSame = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other)

/** Where the person is. It outlives the screens, so that coming back to a workspace waits for nothing. */
export function createPlaces() {
  let state = START
  /** Raised by every new question: an answer to an older one is dropped. */
  let resolutions = 0
  const refreshes = { organizations: 0, workspaces: 0 }
  const listeners = new Set<() => void>()

  const change = (changes: Partial<PlacesState>) => {
    const names = Object.keys(changes) as (keyof PlacesState)[]
    const changed = names.filter((name) => !isSame(state[name], changes[name]))
    if (changed.length === 0) return
    // What says the same stays the same object, and its screens are not drawn again.
    state = { ...state, ...Object.fromEntries(changed.map((name) => [name, changes[name]])) }
    for (const listener of listeners) listener()
  }

  /** Loads one list anew. The answer counts unless the person moved on or asked again. */
  const refresh = async (list: keyof typeof refreshes, load: () => Promise<Partial<Places>>) => {
    const asked = [resolutions, ++refreshes[list]]
    const changes = await load().catch(() => ({}))
    if (isSame(asked, [resolutions, refreshes[list]])) change(changes)
  }

  return {
    state: () => state,
    subscribe(listener: () => void) {
      listeners.add(listener)
      return () => void listeners.delete(listener)
    },

    /** Goes where the address leads; answers nothing when another address came meanwhile. */
    async resolve(asked: WorkspacePair, last: WorkspacePair | null): Promise<FoundPlaces | null> {
      const resolution = ++resolutions
      const { currentOrg, workspaces } = state
      const known = currentOrg?.slug === asked.orgSlug && workspaces.find(({ slug }) => slug === asked.wsSlug)
      change(known ? { currentWorkspace: known, loading: false } : { loading: true })
      const found = await resolvePlaces(asked, last, state)
      if (resolution !== resolutions) return null
      const { outOfReach: _, ...places } = found
      change({ ...places, loading: false })
      return found
    },
    leave() {
      resolutions++
    },

    /** Nothing of the old organization may meet the new one's address. */
    enterOrg(slug: string): boolean {
      const currentOrg = state.organizations.find((org) => org.slug === slug)
      if (!currentOrg) return false
      if (currentOrg.id !== state.currentOrg?.id) {
        resolutions++
        change({ currentOrg, workspaces: [], currentWorkspace: null, loading: true })
      }
      return true
    },
    enterWorkspace(slug: string) {
      const currentWorkspace = state.workspaces.find((workspace) => workspace.slug === slug)
      if (currentWorkspace) change({ currentWorkspace })
    },

    refreshOrgs: () =>
      refresh('organizations', async () => {
        const organizations = await listOrganizations()
        const currentOrg = organizations.find(({ id }) => id === state.currentOrg?.id) ?? state.currentOrg
        return { organizations, currentOrg }
      }),
    refreshWorkspaces: () =>
      refresh('workspaces', async () => {
        if (!state.currentOrg) return {}
        const workspaces = await listOrganizationWorkspaces(state.currentOrg.slug)
        const currentWorkspace =
          workspaces.find(({ id }) => id === state.currentWorkspace?.id) ?? state.currentWorkspace
        return { workspaces, currentWorkspace }
      }),

    forget() {
      resolutions++
      change(START)
    },
  }
}
