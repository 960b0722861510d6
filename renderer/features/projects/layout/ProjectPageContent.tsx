import { lazy, Suspense, type ComponentType } from 'react'
import { useLocation } from 'react-router'
import { useUpdateSearchParams } from '../../../contexts/url-state.ts'
import { useText } from '../../../core/i18n.ts'
import { isFilled, Slot } from '../../../shell/Slot.tsx'
import { useProjectOperations, useProjectPlace, type ProjectModule } from '../page-context.ts'
import { ModuleLoadingSkeleton } from './BoardLoadingSkeleton.tsx'
import { NotBuilt, useProjectSurroundings } from './NotBuilt.tsx'
import { ScopeContent } from './ScopeContent.tsx'

const ProjectOverview = lazy(() => import('../overview/ProjectOverview.tsx'))
const ProjectDeadlinesView = lazy(() => import('../views/ProjectDeadlinesView.tsx'))
const ProjectActivityView = lazy(() => import('../views/ProjectActivityView.tsx'))

const OWN: Partial<Record<ProjectModule, ComponentType>> = {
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
  const t = useText()
  const surroundings = useProjectSurroundings()
  const Own = OWN[module]
  if (Own) return <Own />
  const slot = BORROWED[module as keyof typeof BORROWED]
  if (slot && isFilled(slot))
    return (
      <Slot
        key={surroundings.projectId}
        name={slot}
        fallback={<ModuleLoadingSkeleton module={module} />}
        {...surroundings}
      />
    )
  return <NotBuilt name={t(`workUnit.module.${module}`)} />
}

/** What fills the page below its bars. */
export function ProjectPageContent() {
  const { module } = useProjectPlace()
  const { refresh } = useProjectOperations()
  const surroundings = useProjectSurroundings()
  const isPlanning = new URLSearchParams(useLocation().search).get('setup') === 'ai'
  const updateSearchParams = useUpdateSearchParams()
  return (
    <Suspense fallback={<ModuleLoadingSkeleton module={module} />}>
      {isPlanning && isFilled('projectPlanner') ? (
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
