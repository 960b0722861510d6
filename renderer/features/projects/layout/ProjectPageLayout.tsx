import { lazy, Suspense, useEffect, useEffectEvent, useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { passBars } from '../../../shell/frame/screen-focus.ts'
import { useLater } from '../../../ui/behaviour/useLater.ts'
import { Callout } from '../../../ui/layout/Callout.tsx'
import RepositoryFiles from '../files/RepositoryFiles.tsx'
import { useProjectData, useProjectOperations, useProjectPlace } from '../page-context.ts'
import WorkUnitModuleBar from '../toolbar/WorkUnitModuleBar.tsx'
import ProjectToolbar from '../toolbar/ProjectToolbar.tsx'
import { TopBarPlace } from '../toolbar/TopBarPlace.tsx'
import { useProjectShortcuts } from '../toolbar/shortcuts.ts'
import StarterProjectNote from '../toolbar/StarterProjectNote.tsx'
import ViewTabBar from '../toolbar/ViewTabBar.tsx'
import { OpenedCard } from './OpenedCard.tsx'
import { ProjectPageContent } from './ProjectPageContent.tsx'
import { SettingsPanel } from './SettingsPanel.tsx'

const ProjectModals = lazy(() => import('../dialogs/ProjectModals.tsx'))
const ProjectGithubPanel = lazy(() => import('../github/ProjectGithubPanel.tsx'))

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

/**
 * The top bar shows the name already; the overview introduces the project itself. Whoever opens a part of the project
 * by keyboard goes on here, behind all bars.
 */
function Heading() {
  const t = useText()
  const { project } = useProjectData()
  const { module } = useProjectPlace()
  useEffect(passBars, [module])
  if (module === 'overview') return null
  return (
    <h1 data-landing tabIndex={-1} className="sr-only">
      {project.name || t('common.untitled')}
    </h1>
  )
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
          <ProjectGithubPanel />
          <ProjectModals />
        </Suspense>
      )}
    </>
  )
}

/** Says where a key has led. */
function Shortcuts() {
  const { name, count } = useProjectShortcuts()
  return (
    <p role="status" className="sr-only">
      <span key={count}>{name}</span>
    </p>
  )
}

/** The page from top to bottom, and what opens over it. While AI plans the project, the page is the plan's. */
export function ProjectPageLayout({ error }: { error: string | null }) {
  const { isPlanning } = useProjectPlace()
  return (
    <>
      <TopBarPlace />
      {!isPlanning && (
        <>
          <Shortcuts />
          <WorkUnitModuleBar />
          <ProjectToolbar />
          <ViewTabBar />
          <StarterProjectNote />
        </>
      )}
      {error && <ErrorLine message={error} />}
      <Heading />
      <RepositoryFiles>
        <ProjectPageContent />
      </RepositoryFiles>
      <Overlays />
    </>
  )
}
