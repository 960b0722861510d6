import { lazy, Suspense, useEffect, useEffectEvent, useState } from 'react'
import { useLater } from '../../../ui/behaviour/useLater.ts'
import { Callout } from '../../../ui/layout/Callout.tsx'
import RepositoryFiles from '../files/RepositoryFiles.tsx'
import { useProjectData, useProjectOperations, useProjectPlace } from '../page-context.ts'
import ModuleBar from '../toolbar/ModuleBar.tsx'
import ProjectToolbar from '../toolbar/ProjectToolbar.tsx'
import StarterNote from '../toolbar/StarterNote.tsx'
import ViewTabs from '../toolbar/ViewTabs.tsx'
import { OpenedCard } from './OpenedCard.tsx'
import { ProjectContent } from './ProjectContent.tsx'
import { SettingsPanel } from './SettingsPanel.tsx'

const ProjectDialogs = lazy(() => import('../dialogs/ProjectDialogs.tsx'))
const GithubPanel = lazy(() => import('../github/GithubPanel.tsx'))

/** What the last action ran into, until somebody closes it or goes to another view. */
function ErrorLine({ message }: { message: string }) {
  const { showError } = useProjectOperations()
  const { module, scope, view } = useProjectPlace()
  const place = [module, scope?.id, view?.id].join(' ')
  const [since] = useState(place)
  const leave = useEffectEvent(() => showError(null))
  useEffect(() => {
    if (place !== since) leave()
  }, [place, since])
  return (
    <Callout tone="error" role="alert" className="mx-4 my-3 shrink-0" onClose={() => showError(null)}>
      {message}
    </Callout>
  )
}

/** The top bar shows the name already; the overview introduces the project itself. */
function Heading() {
  const { project } = useProjectData()
  const { module } = useProjectPlace()
  return module === 'overview' ? null : <h1 className="sr-only">{project.name}</h1>
}

const OVERLAYS_AFTER_MS = 500

/** What opens over the page. It stays there, so that it can leave it, but comes after the page unless it is open. */
function Overlays() {
  const { cardId, panel } = useProjectPlace()
  const isLater = useLater(OVERLAYS_AFTER_MS)
  return (
    <>
      {(isLater || cardId) && <OpenedCard />}
      <SettingsPanel />
      {(isLater || panel) && (
        <Suspense fallback={null}>
          <GithubPanel />
          <ProjectDialogs />
        </Suspense>
      )}
    </>
  )
}

/** The page from top to bottom, and what opens over it. */
export const ProjectLayout = ({ error }: { error: string | null }) => (
  <>
    <Heading />
    <ProjectToolbar />
    <ModuleBar />
    <ViewTabs />
    <StarterNote />
    {error && <ErrorLine message={error} />}
    <RepositoryFiles>
      <ProjectContent />
    </RepositoryFiles>
    <Overlays />
  </>
)
