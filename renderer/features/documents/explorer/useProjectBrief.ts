/*
 * Polls the brief of a project while it is being refreshed, and carries the document it comes with
 * into the library. The query cache holds the brief; refresh writes the server's answer there, and
 * a status of refreshing in it starts the polling.
 */
import { useQuery, useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useState } from 'react'
import { getProjectContextBrief, refreshProjectContextBrief, type ProjectContextBrief } from '../../../api/projects.ts'
import type { DocumentLibrary } from '../data/library.ts'

const AGAIN_MS = 2500

/** What agents read first of a project, and the document in which it stands. */
export function useProjectBrief(orgSlug: string, wsSlug: string, projectId: string, library: DocumentLibrary) {
  const queries = useQueryClient()
  const queryKey = ['project-brief', orgSlug, wsSlug, projectId]
  const [isAsking, setAsking] = useState(false)
  const { data: brief, isError } = useQuery({
    queryKey,
    queryFn: () => getProjectContextBrief(orgSlug, wsSlug, projectId),
    // The interval is worked out from the latest data, so polling ends by itself once the status
    // changes.
    refetchInterval: ({ state }) => (state.data?.status === 'refreshing' ? AGAIN_MS : false),
  })

  const written = brief?.document
  // As an effect event it sees the current library without making each change of the library run
  // the effect again.
  const take = useEffectEvent(() => {
    if (!written) return
    const known = library.documents.find(({ id }) => id === written.id)
    // An unknown document is added; a known one is replaced only by a newer version, so an old
    // brief can't undo later changes.
    if (!known) library.add([written])
    else if (known.updatedAt < written.updatedAt) library.merge(written)
  })
  const isThere = library.isLoaded
  useEffect(() => {
    if (isThere) take()
  }, [isThere, written?.id, written?.updatedAt])

  return {
    brief,
    status: isError && !brief ? 'failed' : (brief?.status ?? 'missing'),
    isRefreshing: isAsking || brief?.status === 'refreshing',
    refresh() {
      setAsking(true)
      return refreshProjectContextBrief(orgSlug, wsSlug, projectId)
        .then((asked) => queries.setQueryData<ProjectContextBrief>(queryKey, asked) ?? asked)
        .finally(() => setAsking(false))
    },
  }
}
export type ProjectBrief = ReturnType<typeof useProjectBrief>
