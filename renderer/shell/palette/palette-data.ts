import { useQuery } from '@tanstack/react-query'
import { useEffect, useEffectEvent } from 'react'
import { getProjectPortfolio, type Project } from '../../api/projects.ts'
import { safeErrorMessage } from '../../core/errors.ts'
import { useText } from '../../core/i18n.ts'
import { useFramePlace } from '../frame/frame-place.ts'
import { useProjectList } from '../projects/project-list.ts'
import { projectEntries } from './build-entries.ts'
import { loadStructure, type ProjectStructure, type Structure } from './structure.ts'

/** How long figures and views serve the next openings. */
const FRESH_MS = 30_000

const NONE: readonly Project[] = []

/** A hook of its own, so that it is worked out once and not again for each letter. */
function useProjectRows(projects: readonly Project[], structure: ReadonlyMap<string, ProjectStructure> | undefined) {
  const { wsBase } = useFramePlace()
  return projectEntries(wsBase, projects, structure)
}

/** What the open palette lists. The projects are asked for each time, the rest only now and then. */
export function usePaletteData() {
  const t = useText()
  const { orgSlug, wsSlug, wsBase } = useFramePlace()
  // On the pages of the account as well: the sidebar beside them has the projects of the last workspace, too.
  const hasPlace = wsBase !== ''
  const { projects, isLoading, failure, reload } = useProjectList()

  const portfolio = useQuery({
    queryKey: ['portfolio', orgSlug, wsSlug],
    queryFn: async () => (await getProjectPortfolio(orgSlug, wsSlug)).projects,
    enabled: hasPlace,
    staleTime: FRESH_MS,
  })
  const structure = useQuery({
    queryKey: ['project-structure', orgSlug, wsSlug],
    queryFn: ({ client, queryKey }) =>
      loadStructure(orgSlug, wsSlug, projects, (soFar) =>
        // Hundreds of projects take long. Later on less would take the place of more.
        client.setQueryData<Structure>(queryKey, (known) => (!known || known.isPartial ? soFar : undefined)),
      ),
    enabled: hasPlace && !isLoading && projects.length > 0,
    staleTime: FRESH_MS,
  })
  const look = useEffectEvent(() => {
    if (hasPlace) reload()
  })
  useEffect(() => look(), [orgSlug, wsSlug])

  const failures = [
    { error: failure?.error, at: failure?.at ?? 0, fallback: t('api.projects.fetchError') },
    { error: portfolio.error, at: portfolio.errorUpdatedAt, fallback: t('api.projects.fetchPortfolioError') },
    { error: structure.data?.failure, at: structure.dataUpdatedAt, fallback: t('api.scopes.fetchViewsError') },
  ]
  const latest = failures.filter(({ error }) => error).toSorted((a, b) => b.at - a.at)[0]
  return {
    projects: hasPlace ? projects : NONE,
    projectRows: useProjectRows(hasPlace ? projects : NONE, structure.data?.projects),
    portfolio: portfolio.data,
    isLoading: structure.isLoading || structure.data?.isPartial === true,
    error: latest ? safeErrorMessage(latest.error, latest.fallback) : null,
  }
}
