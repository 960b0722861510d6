/*
 * Keeps one user's cockpit preferences for one workspace in two places, localStorage and the
 * cloud, with the query cache between them and the screen. A render shows the cached data or,
 * before there is any, the local record; the query then merges the cloud's answer into that record
 * and writes it back. Each setter goes through save, which updates record and cache first and then
 * sends just the changed fields. A failed request leaves the local change in place and shows up in
 * syncError.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import type { CockpitUserPrefs } from '../../../api/pilotage-records.ts'
import { getPilotagePrefs, updatePilotagePrefs } from '../../../api/pilotage.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { isSame } from '../../../core/is-same.ts'
import { sendAgainIfLost } from '../../../ui/forms/change-once.ts'

const STORED = 'cockpit-user-prefs'

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value)

/**
 * Under these names soundPrefs drops a value that isn't an array, since the code below spreads and
 * searches such lists. Fields with other names pass unchecked.
 */
const LISTS = ['pinnedMissionIds', 'pinnedDecisionIds', 'collapsedSections', 'sectionOrder']
/** Without what should be a list and is none. */
const soundPrefs = (prefs: object): CockpitUserPrefs =>
  Object.fromEntries(Object.entries(prefs).filter(([name, value]) => !LISTS.includes(name) || Array.isArray(value)))

/** The stored record names whose it is: nobody's pins end up in another account or workspace. */
function readStored(owner: string): CockpitUserPrefs {
  // A record that can't be read or parsed counts as no preferences, just like one of another
  // owner.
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

const without = (ids: readonly string[] | undefined, id: string) => (ids ?? []).filter((other) => other !== id)

/** What somebody set up for their own cockpit: at once from this computer, then from the cloud, which wins. */
export function useCockpitUserPrefs(orgSlug: string, wsSlug: string) {
  const t = useText()
  const queries = useQueryClient()
  const { user } = useAuth()
  // Goes into both the stored record and the query key, so a change of account or workspace
  // switches both together.
  const owner = `${user?.id ?? ''} ${orgSlug}/${wsSlug}`
  const queryKey = ['cockpit-prefs', owner]
  const [saveError, setSaveError] = useState<string | null>(null)
  const { data, error } = useQuery({
    queryKey,
    queryFn: async () => {
      // Taken before the request goes out, to tell afterwards which fields were changed while it
      // was under way.
      const before = new Map(Object.entries(readStored(owner)))
      const newest = soundPrefs(await getPilotagePrefs(orgSlug, wsSlug))
      const stored = readStored(owner)
      // What was set up meanwhile may have come too late for this answer.
      const changed = Object.entries(stored).filter(([name, value]) => !isSame(value, before.get(name)))
      // Later spreads win: local record, then cloud, then what changed meanwhile. With the order
      // ['team'] before, ['team', 'risks'] set during the request and ['risks'] from the cloud,
      // ['team', 'risks'] stays, while an untouched mode comes from the cloud.
      const prefs = { ...stored, ...newest, ...Object.fromEntries(changed) }
      store(owner, prefs)
      return prefs
    },
  })
  const prefs = data ?? readStored(owner)

  const save = (changes: CockpitUserPrefs) => {
    const next = { ...prefs, ...changes }
    // Has to be written at once: a read still under way looks at this record when its answer
    // arrives, and would otherwise put the older value back.
    store(owner, next)
    queries.setQueryData(queryKey, next)
    setSaveError(null)
    // Sends the changes and not the whole of next, so fields that were set elsewhere aren't
    // overwritten with what this computer knows.
    sendAgainIfLost(() => updatePilotagePrefs(orgSlug, wsSlug, changes)).catch((failure: unknown) =>
      setSaveError(safeErrorMessage(failure, t('cockpit.error.updateFailed'))),
    )
  }
  const pin = (name: 'pinnedMissionIds' | 'pinnedDecisionIds', id: string) => {
    const ids = prefs[name] ?? []
    // Pinning something twice neither adds a duplicate nor sends a request.
    if (!ids.includes(id)) save({ [name]: [...ids, id] })
  }
  const { collapsedSections = [] } = prefs
  // In syncError a failed save goes before a failed read, and the next save clears it.
  return {
    prefs,
    syncError: saveError ?? (error && safeErrorMessage(error, t('cockpit.error.loading'))),
    pinMission: (id: string) => pin('pinnedMissionIds', id),
    unpinMission: (id: string) => save({ pinnedMissionIds: without(prefs.pinnedMissionIds, id) }),
    pinDecision: (id: string) => pin('pinnedDecisionIds', id),
    unpinDecision: (id: string) => save({ pinnedDecisionIds: without(prefs.pinnedDecisionIds, id) }),
    setFavoriteMode: (favoriteExecMode: string) => save({ favoriteExecMode }),
    toggleSection: (id: string) =>
      save({
        collapsedSections: collapsedSections.includes(id) ? without(collapsedSections, id) : [...collapsedSections, id],
      }),
    setSectionOrder: (sectionOrder: string[]) => save({ sectionOrder }),
  }
}
