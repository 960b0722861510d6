import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent, useState } from 'react'
import { listGithubRepositories, type GithubRepository } from '../../../api/github.ts'
import { parseGithubRepositoryReference } from '../logic/names.ts'

const PAUSE_MS = 220
const MOST_FOUND = 8
const MOST_CHECKED = 5

const isNamed = (fullName: string) => (repository: GithubRepository) =>
  repository.fullName.toLowerCase() === fullName.toLowerCase()

/**
 * Searches the repositories that the workspace reaches. One whose address was pasted is chosen as soon as it is found.
 * Who comes back from GitHub may have given access to more.
 */
export function useRepositorySearch(orgSlug: string, wsSlug: string, onFound: (repository: GithubRepository) => void) {
  const [words, setWords] = useState('')
  const [asked, setAsked] = useState('')
  useEffect(() => {
    const timer = setTimeout(() => setAsked(words), words ? PAUSE_MS : 0)
    return () => clearTimeout(timer)
  }, [words])
  const reference = parseGithubRepositoryReference(asked)
  const q = reference ?? asked.trim()
  const { data, error, isFetching, isPlaceholderData, refetch } = useQuery({
    queryKey: ['github-repositories', orgSlug, wsSlug, q],
    queryFn: () => listGithubRepositories(orgSlug, wsSlug, { q, page: 1, limit: MOST_FOUND }),
    placeholderData: keepPreviousData,
    refetchOnWindowFocus: true,
  })

  const named = reference && !isPlaceholderData ? data?.data.find(isNamed(reference)) : undefined
  const choose = useEffectEvent(() => {
    if (named) onFound(named)
  })
  // Read again, it may have changed a little: by then the person may have chosen another one.
  const namedId = named?.id
  useEffect(() => choose(), [namedId])
  return {
    words,
    setWords,
    reference,
    found: error ? [] : (data?.data ?? []),
    error,
    isLoading: isFetching || asked !== words,
    retry: () => void refetch(),
  }
}

export type GithubRemoteCheck =
  | { is: 'none' }
  | { is: 'checking' | 'inaccessible' | 'notConnected'; fullName: string }
  | { is: 'accessible'; repository: GithubRepository }

/** Whether the workspace reaches the repository that a folder of this computer names as its origin. */
export function useRemoteCheck(
  orgSlug: string,
  wsSlug: string,
  fullName: string | undefined,
  github: { isConnected: boolean; isLoading: boolean },
): GithubRemoteCheck {
  const { data, isPending } = useQuery({
    queryKey: ['github-repositories', orgSlug, wsSlug, 'of-folder', fullName],
    queryFn: () => listGithubRepositories(orgSlug, wsSlug, { q: fullName!, page: 1, limit: MOST_CHECKED }),
    enabled: Boolean(fullName) && github.isConnected,
  })
  if (!fullName) return { is: 'none' }
  if (!github.isConnected) return { is: github.isLoading ? 'checking' : 'notConnected', fullName }
  if (isPending) return { is: 'checking', fullName }
  const repository = data?.data.find(isNamed(fullName))
  return repository ? { is: 'accessible', repository } : { is: 'inaccessible', fullName }
}
