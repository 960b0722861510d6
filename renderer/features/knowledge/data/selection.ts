import { useEffect, useEffectEvent } from 'react'
import { useLocation } from 'react-router'
import { useUpdateSearchParams } from '../../../contexts/url-state.ts'
import type { Documents } from './documents.ts'

const PARAMETER = 'document'

/** The open document: the one that the address names, else the first one where there is room beside the list. */
export function useSelection({ documents, isLoaded, isFetching }: Documents, isNarrow: boolean) {
  const asked = new URLSearchParams(useLocation().search).get(PARAMETER)
  const update = useUpdateSearchParams()
  const select = (id: string | null, replace = false) =>
    update((query) => (id ? query.set(PARAMETER, id) : query.delete(PARAMETER)), { replace })

  const named = documents.find(({ id }) => id === asked)
  const isComing = asked !== null && isFetching
  const current = named ?? (isNarrow || isComing ? undefined : documents[0])
  const currentId = current?.id ?? null

  // A load that failed says nothing about what the address names.
  const isWrong = isLoaded && !isComing && asked !== currentId
  const mend = useEffectEvent(() => select(currentId, true))
  useEffect(() => {
    if (isWrong) mend()
  }, [isWrong, currentId])
  return { current, select }
}
