import { useQueryClient } from '@tanstack/react-query'
import { useEffect, useEffectEvent } from 'react'
import { useLocation, useNavigate, useParams } from 'react-router'
import { ProjectUnavailableError } from '../../api/errors.ts'
import { useNotifications } from '../../contexts/notifications.tsx'
import { useWorkspaceSlugs } from '../../contexts/org-workspace.tsx'
import { workspacePath } from '../../contexts/session/last-workspace.ts'
import { useRouterHistory } from '../../contexts/url-state.ts'
import { safeErrorMessage } from '../../core/errors.ts'
import { useText } from '../../core/i18n.ts'
import { removeRecentNavProject } from '../../core/recent-nav.ts'
import { useRescue } from '../../ui/forms/useRescue.ts'
import { isDeletedHere } from './data/project-deletion.ts'
import { useProjectRealtime } from './data/live.ts'
import { useLeftPlace } from './data/place.ts'
import { useFirstCards, useProjectRecords, useScopeRecords, type ProjectId } from './data/records.ts'
import { ModuleLoadingSkeleton } from './layout/BoardLoadingSkeleton.tsx'
import { OpenProject } from './layout/OpenProject.tsx'
import { ProjectLoadError } from './layout/ProjectLoadError.tsx'
import { asModule, findPlace } from './logic/address.ts'
import { useDescriptionLeft } from './overview/description-draft.ts'

function LoadedProject({ id }: { id: ProjectId }) {
  const t = useText()
  const navigate = useNavigate()
  const history = useRouterHistory()
  const queries = useQueryClient()
  const { addNotification } = useNotifications()
  const records = useProjectRecords(id)
  const firstCards = useFirstCards(id)
  const home = workspacePath(id)
  const { search } = useLocation()
  const { scopes, views } = records
  const left = useLeftPlace(id.projectId)
  const places = scopes.data && views.data && { scopes: scopes.data, views: views.data, firstModule: null, left }
  const query = new URLSearchParams(search)
  const scopeId = places && findPlace(query, places).scope?.id
  // The open board need not wait for the cards of the others.
  const board = useScopeRecords(id, scopeId)
  // It listens while the records load: what changes meanwhile is not missed.
  const refresh = useProjectRealtime(id, scopeId, places !== undefined)

  // What is there stays on the screen, and is no longer sure to be current.
  const staleBoard = board.columns && board.tasks ? board.failure : null
  const staleBy = (records.cards.data && records.cards.error) ?? staleBoard
  const complain = useEffectEvent(() => {
    if (!isDeletedHere(id.projectId))
      addNotification({ type: 'error', message: safeErrorMessage(staleBy, t('api.scopes.fetchError')) })
  })
  // It is tried again by itself: one message for all of it.
  const isStale = Boolean(staleBy)
  useEffect(() => {
    if (isStale) complain()
  }, [isStale])

  const isGone = records.project.error instanceof ProjectUnavailableError
  const takeDescription = useDescriptionLeft(id.projectId)
  const rescue = useRescue()
  const leave = useEffectEvent(() => {
    void rescue(takeDescription())
    removeRecentNavProject(id.projectId)
    // They are on the way to another place, whose screen is still loading.
    if (!history.location.pathname.includes(id.projectId)) return
    if (!isDeletedHere(id.projectId)) addNotification({ type: 'error', message: t('project.unavailable') })
    void navigate(home, { replace: true })
  })
  useEffect(() => {
    if (isGone) leave()
  }, [isGone])
  const module = asModule((query.size ? query : left)?.get('view')) ?? 'tasks'
  if (isGone) return <ModuleLoadingSkeleton isPage module={module} />

  const { project, members, labels, customFields, progress } = records
  const openedId = query.get('card')
  // The opened card may be among those that are still to come.
  const isEnough = !openedId || firstCards?.some((card) => card.id === openedId)
  const cards = records.cards.data ?? (isEnough ? firstCards : undefined)
  if (
    project.data &&
    scopes.data &&
    views.data &&
    cards &&
    members.data &&
    labels.data &&
    customFields.data &&
    progress.data
  )
    return (
      <OpenProject
        id={id}
        refresh={refresh}
        records={{
          project: project.data,
          scopes: scopes.data,
          views: views.data,
          cards,
          isPartial: !records.cards.data,
          members: members.data,
          labels: labels.data,
          customFields: customFields.data,
          progress: progress.data,
        }}
      />
    )
  const failed = Object.values(records).filter(({ data, error, isFetching }) => !data && error && !isFetching)
  if (!failed.length) return <ModuleLoadingSkeleton isPage module={module} />
  return (
    <ProjectLoadError
      message={safeErrorMessage(failed[0]!.error, t('api.projects.fetchError'))}
      onBack={() => void navigate(home)}
      onRetry={() =>
        void queries.refetchQueries({ predicate: ({ state }) => state.status === 'error', type: 'active' })
      }
    />
  )
}

/** One project with its boards, and everything that belongs to them. */
export default function ProjectPage() {
  const { id: projectId = '' } = useParams()
  const { orgSlug, wsSlug } = useWorkspaceSlugs()
  const id = { orgSlug, wsSlug, projectId }
  return <LoadedProject key={Object.values(id).join(' ')} id={id} />
}
