import { listOrganizations } from '../../api/organizations.ts'
import { listOrganizationWorkspaces } from '../../api/workspaces.ts'
import { isSame } from '../../core/is-same.ts'
import { createStore } from '../../core/store.ts'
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

/** Where the person is. It outlives the screens, so that coming back to a workspace waits for nothing. */
export function createPlaces() {
  const state = createStore(START)
  /** Raised by every new question: an answer to an older one is dropped. */
  let resolutions = 0
  const refreshes = { organizations: 0, workspaces: 0 }

  const change = (changes: Partial<PlacesState>) => {
    const now = state.get()
    const names = Object.keys(changes) as (keyof PlacesState)[]
    const changed = names.filter((name) => !isSame(now[name], changes[name]))
    if (changed.length === 0) return
    // What says the same stays the same object, and its screens are not drawn again.
    state.set({ ...now, ...Object.fromEntries(changed.map((name) => [name, changes[name]])) })
  }

  /** Loads one list anew. The answer counts unless the person moved on or asked again. */
  const refresh = async (list: keyof typeof refreshes, load: () => Promise<Partial<Places>>) => {
    const asked = [resolutions, ++refreshes[list]]
    const changes = await load().catch(() => ({}))
    if (isSame(asked, [resolutions, refreshes[list]])) change(changes)
  }

  return {
    state,

    /** Goes where the address leads; answers nothing when another address came meanwhile. */
    async resolve(asked: WorkspacePair, last: WorkspacePair | null): Promise<FoundPlaces | null> {
      const resolution = ++resolutions
      const { currentOrg, workspaces } = state.get()
      const known = currentOrg?.slug === asked.orgSlug && workspaces.find(({ slug }) => slug === asked.wsSlug)
      change(known ? { currentWorkspace: known, loading: false } : { loading: true })
      const found = await resolvePlaces(asked, last, state.get())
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
      const currentOrg = state.get().organizations.find((org) => org.slug === slug)
      if (!currentOrg) return false
      if (currentOrg.id !== state.get().currentOrg?.id) {
        resolutions++
        change({ currentOrg, workspaces: [], currentWorkspace: null, loading: true })
      }
      return true
    },
    enterWorkspace(slug: string) {
      const currentWorkspace = state.get().workspaces.find((workspace) => workspace.slug === slug)
      if (currentWorkspace) change({ currentWorkspace })
    },

    refreshOrgs: () =>
      refresh('organizations', async () => {
        const organizations = await listOrganizations()
        const { currentOrg } = state.get()
        return { organizations, currentOrg: organizations.find(({ id }) => id === currentOrg?.id) ?? currentOrg }
      }),
    refreshWorkspaces: () =>
      refresh('workspaces', async () => {
        const { currentOrg } = state.get()
        if (!currentOrg) return {}
        const workspaces = await listOrganizationWorkspaces(currentOrg.slug)
        const { currentWorkspace } = state.get()
        return {
          workspaces,
          currentWorkspace: workspaces.find(({ id }) => id === currentWorkspace?.id) ?? currentWorkspace,
        }
      }),

    forget() {
      resolutions++
      change(START)
    },
  }
}
