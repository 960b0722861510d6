/*
 * Reads the follow-up snapshot, keeps it current and runs the changes made to it, one at a time.
 * Query, live list and `shown` share one query key, so a finished change and an added page land in
 * the same cache entry that `status` is read from. Settings being edited live apart, in the
 * persona store, and are laid over the saved ones to form `draft`. Change notices for the
 * workspace start a refresh.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useState } from 'react'
import {
  fetchPellProactivity,
  type PellFollowUpSettings,
  type PellProactivitySnapshot,
} from '../../../../api/pell-follow-up.ts'
import { isSame } from '../../../../core/is-same.ts'
import { safeErrorMessage } from '../../../../core/errors.ts'
import { useText } from '../../../../core/i18n.ts'
import { useLiveList } from '../../../../core/live-list.ts'
import type { Chat } from '../../contract.ts'
import { personaOf, usePersona } from '../state.ts'
import { listenPellFollowUpChanged, notifyPellFollowUpChanged } from './changes.ts'
import { nextCursorOf, readAsFar, readPage, withPage, type FollowUpList } from './snapshot.ts'

type Edits = Partial<PellFollowUpSettings>

/** What of the edits the settings don't say yet. */
const unsaved = (edits: Edits, settings: PellFollowUpSettings): Edits =>
  Object.fromEntries(
    Object.entries(edits).filter(([name, value]) => !isSame(value, settings[name as keyof PellFollowUpSettings])),
  )

/** What Pell follows for the reader, and the settings as they are being edited. */
export function useFollowUps(chat: Chat) {
  const t = useText()
  const queries = useQueryClient()
  const { place, accessKey } = chat
  const { orgSlug, wsSlug } = place
  const queryKey = ['pell-follow-ups', orgSlug, wsSlug, accessKey]
  const shown = () => queries.getQueryData<PellProactivitySnapshot>(queryKey)
  const query = useQuery({
    queryKey,
    // `shown()` runs after the first page has arrived, so pages added in the meantime count
    // towards how far to read.
    queryFn: async ({ signal }) =>
      readAsFar(place, await fetchPellProactivity(orgSlug, wsSlug, { signal }), shown(), signal),
  })
  const list = useLiveList<PellProactivitySnapshot>(queryKey)
  // An effect event sees the latest `list`, so the subscription below needs renewing only when the
  // workspace changes.
  const refresh = useEffectEvent(() => list.refresh())
  useEffect(() => listenPellFollowUpChanged({ orgSlug, wsSlug }, () => refresh()), [orgSlug, wsSlug])

  const [isSaving, setSaving] = useState(false)
  const [problem, setProblem] = useState<string | null>(null)
  /** One at a time. */
  async function work(change: () => Promise<unknown>): Promise<boolean> {
    // A second change isn't queued: its caller gets false, and `problem` stays as it was.
    if (isSaving) return false
    setSaving(true)
    setProblem(null)
    let isDone = false
    try {
      await change()
      isDone = true
    } catch (error) {
      setProblem(safeErrorMessage(error, t('pellFollowUp.requestError')))
    }
    // Reached after success and failure alike, since the error was caught above.
    setSaving(false)
    return isDone
  }

  const status = query.data
  const { followUpEdits } = usePersona(chat)
  const edits = status ? unsaved(followUpEdits, status.settings) : {}
  // An error of the query is held back while it is being fetched again.
  const failure =
    query.error && !query.isFetching ? safeErrorMessage(query.error, t('pellFollowUp.requestError')) : null
  return {
    status,
    /** The settings with what was changed here. A reload leaves the changes alone. */
    draft: status && { ...status.settings, ...edits },
    hasEdits: Object.keys(edits).length > 0,
    isSaving,
    problem: problem ?? failure,
    setProblem,
    reload: list.reload,
    edit: (changes: Edits) =>
      personaOf(chat).set((now) => {
        // Edits equal to the saved settings are dropped: switching something off and on again
        // leaves `hasEdits` false. Before the settings have loaded there is nothing to compare
        // with, so all edits are kept.
        const next = { ...now.followUpEdits, ...changes }
        return { ...now, followUpEdits: status ? unsaved(next, status.settings) : next }
      }),
    /** Changes something in the cloud, which answers with all of it. */
    change: (send: () => Promise<PellProactivitySnapshot>) =>
      work(async () => {
        // The answer may hold fewer entries than the reader had open. With 45 shown and pages of
        // 20, two more pages are read, giving up to 60.
        const whole = await readAsFar(place, await send(), shown())
        list.change(() => whole, { isWhole: true })
        // This hook hears its own notice too, so a refresh follows shortly after.
        notifyPellFollowUpChanged(place)
      }),
    loadMore: (of: FollowUpList) =>
      work(async () => {
        // Without a cursor there is no further page, and the call still counts as done.
        const cursor = status && nextCursorOf(status, of)
        if (!cursor) return
        const page = await readPage(place, of, cursor)
        // The page is joined to the list as it is now, not as it was when the request began.
        list.change((now) => withPage(now, page, of), { isWhole: true })
      }),
  }
}
export type FollowUps = ReturnType<typeof useFollowUps>
