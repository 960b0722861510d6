import { useQuery, useQueryClient } from '@tanstack/react-query'
import type { CockpitUserPrefs } from '../../../api/pilotage-records.ts'
import { getPilotagePrefs, updatePilotagePrefs } from '../../../api/pilotage.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import { warnOnFailure } from '../../../core/warnings.ts'

const STORED = 'cockpit-user-prefs'

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

const LISTS = ['pinnedMissionIds', 'pinnedDecisionIds', 'collapsedSections', 'sectionOrder']
/** Without what should be a list and is none. */
const soundPrefs = (prefs: object): CockpitUserPrefs =>
  Object.fromEntries(Object.entries(prefs).filter(([name, value]) => !LISTS.includes(name) || Array.isArray(value)))

/** The stored record names whose it is: nobody's pins end up in another account or workspace. */
function readStored(owner: string): CockpitUserPrefs {
  try {
    const stored: unknown = JSON.parse(localStorage.getItem(STORED) ?? '')
    if (!isRecord(stored) || stored['owner'] !== owner || !isRecord(stored['prefs'])) return {}
    return soundPrefs(stored['prefs'])
  } catch {
    return {}
  }
}

function store(owner: string, prefs: CockpitUserPrefs) {
  try {
    localStorage.setItem(STORED, JSON.stringify({ owner, prefs }))
  } catch {
    // Full or switched off: the cloud has them.
  }
}

/**
 * The missions that somebody has pinned in their own cockpit: at once from this computer, then from the cloud, which wins.
 * Other programs pin them; what is thrown away here must not stay pinned there.
 */
export function usePinnedMissions(orgSlug: string, wsSlug: string) {
  const queries = useQueryClient()
  const { user } = useAuth()
  const owner = `${user?.id ?? ''} ${orgSlug}/${wsSlug}`
  const queryKey = ['cockpit-prefs', owner]
  const { data } = useQuery({
    queryKey,
    queryFn: async () => {
      const prefs = { ...readStored(owner), ...soundPrefs(await getPilotagePrefs(orgSlug, wsSlug)) }
      store(owner, prefs)
      return prefs
    },
  })
  const prefs = data ?? readStored(owner)
  const { pinnedMissionIds: pinned = [] } = prefs
  return {
    unpin(missionId: string) {
      if (!pinned.includes(missionId)) return
      const pinnedMissionIds = pinned.filter((id) => id !== missionId)
      store(owner, { ...prefs, pinnedMissionIds })
      queries.setQueryData(queryKey, { ...prefs, pinnedMissionIds })
      updatePilotagePrefs(orgSlug, wsSlug, { pinnedMissionIds }).catch(warnOnFailure('unpinning a mission'))
    },
  }
}
