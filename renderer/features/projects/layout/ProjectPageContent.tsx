import { lazy, Suspense, useEffect } from 'react'
import { useUpdateSearchParams } from '../../../contexts/url-state.ts'
import { preloadSlot, Slot } from '../../../shell/Slot.tsx'
import { useProjectOperations, useProjectPlace, useProjectSurroundings, type ProjectModule } from '../page-context.ts'
import { ModuleLoadingSkeleton } from './BoardLoadingSkeleton.tsx'
import { ScopeContent } from './ScopeContent.tsx'

const ProjectOverview = lazy(() => import('../overview/ProjectOverview.tsx'))
const ProjectDeadlinesView = lazy(() => import('../views/ProjectDeadlinesView.tsx'))
const ProjectActivityView = lazy(() => import('../views/ProjectActivityView.tsx'))

const OWN = {
  overview: ProjectOverview,
  tasks: ScopeContent,
  deadlines: ProjectDeadlinesView,
  activity: ProjectActivityView,
}
const BORROWED = {
  documents: 'projectDocuments',
  roadmap: 'projectRoadmap',
  messages: 'projectMessages',
  orchestration: 'projectOrchestration',
} as const

function Module({ module }: { module: ProjectModule }) {
  const surroundings = useProjectSurroundings()
  if (!(module in BORROWED)) {
    const Own = OWN[module as keyof typeof OWN]
    return <Own />
  }
  return (
    <Slot
      key={surroundings.projectId}
      name={BORROWED[module as keyof typeof BORROWED]}
      fallback={<ModuleLoadingSkeleton module={module} />}
      {...surroundings}
    />
  )
}

/** While nobody needs the page: a part that loads only after the press is held back by React for a while. */
function preloadModules() {
  for (const slot of Object.values(BORROWED)) void preloadSlot(slot)
}

/** What fills the page below its bars. */
export function ProjectPageContent() {
  const { module, isPlanning } = useProjectPlace()
  const { refresh } = useProjectOperations()
  const surroundings = useProjectSurroundings()
  const updateSearchParams = useUpdateSearchParams()
  useEffect(() => {
    const pending = requestIdleCallback(preloadModules)
    return () => cancelIdleCallback(pending)
  }, [])
  return (
    <Suspense fallback={<ModuleLoadingSkeleton module={module} />}>
      {isPlanning ? (
        <Slot
          name="projectPlanner"
          {...surroundings}
          onEnd={(hasPlan) => {
            updateSearchParams((query) => query.delete('setup'), { replace: true })
            if (hasPlan) refresh()
          }}
        />
      ) : (
        <Module module={module} />
      )}
    </Suspense>
  )
}
