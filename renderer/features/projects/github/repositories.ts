import { useQuery } from '@tanstack/react-query'
import { useEffect, useState } from 'react'
import { listProjectGithubRepositories } from '../../../api/github.ts'
import { useProjectData } from '../page-context.ts'

const PAUSE_MS = 180
const MOST_FOUND = 12

/** Searches the repositories that the workspace may use, once the person pauses. An answer for older words never shows. */
export function useRepositorySearch(isEnabled: boolean) {
  const { orgSlug, wsSlug, projectId } = useProjectData()
  const [words, setWords] = useState('')
  const [asked, setAsked] = useState('')
  useEffect(() => {
    const timer = setTimeout(() => setAsked(words), PAUSE_MS)
    return () => clearTimeout(timer)
  }, [words])
  const { data, error, isFetching, refetch } = useQuery({
    queryKey: ['project-github-repositories', orgSlug, wsSlug, projectId, asked.trim()],
    queryFn: () => listProjectGithubRepositories(orgSlug, wsSlug, projectId, { q: asked, page: 1, limit: MOST_FOUND }),
    enabled: isEnabled,
  })
  return {
    words,
    setWords,
    found: data?.data ?? [],
    error,
    isLoading: isFetching || asked !== words,
    search: () => refetch(),
  }
}

export type RepositorySearch = ReturnType<typeof useRepositorySearch>
