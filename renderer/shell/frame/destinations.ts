import type { LucideIcon } from 'lucide-react'
import type { WorkspaceModule } from '../../api/workspace-preferences.ts'
import { useAuth } from '../../contexts/auth.tsx'
import { useWorkspaceUiPreferences } from '../../contexts/workspace-ui-preferences.ts'
import type { Need, NavigationList } from '../../core/addresses.ts'
import { allAddresses } from '../../core/features.ts'
import type { TextKey } from '../../core/texts.ts'
import { useFramePlace } from './frame-place.ts'

/** A screen that a list of the frame offers. */
export interface Destination {
  id: string
  to: string
  label: TextKey
  icon: LucideIcon
  words: string
}

const MODULES: readonly Need[] = ['pipelines', 'knowledge', 'team'] satisfies WorkspaceModule[]
const isModule = (need: Need): need is WorkspaceModule => MODULES.includes(need)

/** Whether the person has a right, and sees a part of the workspace. */
export function useNeeds() {
  const { can, isModuleVisible } = useWorkspaceUiPreferences()
  return (need: Need | undefined) => !need || (isModule(need) ? isModuleVisible(need) : can(need))
}

/** Where a path below a workspace leads; nowhere outside of one. */
export const inWorkspace = (wsBase: string, path: string) =>
  path.startsWith('/') ? path : wsBase && (/^$|^\?/.test(path) ? wsBase + path : `${wsBase}/${path}`)

/** What a list of the frame offers here and to this person, in the order of the addresses. */
export function useDestinations(list: NavigationList): Destination[] {
  const { user } = useAuth()
  const { wsBase, orgSlug } = useFramePlace()
  const has = useNeeds()
  return allAddresses().flatMap(({ guard, path, listing }) => {
    if (!listing?.lists.includes(list) || !has(listing.needs)) return []
    if (guard === 'admin' && !user?.isSuperAdmin) return []
    if (path.includes(':orgSlug') && !orgSlug) return []
    const to = inWorkspace(wsBase, path.replace(':orgSlug', orgSlug))
    return to ? [{ id: `nav-${path}`, to, label: listing.label, icon: listing.icon, words: listing.words ?? '' }] : []
  })
}
