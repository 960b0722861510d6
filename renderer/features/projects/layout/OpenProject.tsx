import { useState, type ReactNode } from 'react'
import type { Card } from '../../../api/cards.ts'
import type { ProjectProgressStatuses } from '../../../api/progress-statuses.ts'
import type { CustomField, ProjectLabel } from '../../../api/project-settings.ts'
import type { Project, ProjectMember } from '../../../api/projects.ts'
import type { Scope, ScopeView } from '../../../api/scopes.ts'
import { useProjectAbilities } from '../../../contexts/project-abilities.ts'
import { useUpdateSearchParams } from '../../../contexts/url-state.ts'
import { Slot } from '../../../shell/Slot.tsx'
import { useErrorLine } from '../../../ui/behaviour/useErrorLine.ts'
import { useCurrentProject } from '../data/current-project.ts'
import { useAddressPlace } from '../data/place.ts'
import { useProjectDeletion } from '../data/project-deletion.ts'
import { useProjectLists } from '../data/lists.ts'
import type { ProjectId } from '../data/records.ts'
import { useOperationSlices, useScopeSlice } from '../data/slices.ts'
import { useStartedPlan } from '../data/started-plan.ts'
import { useUnsentChanges } from '../data/unsent-changes.ts'
import { useVisit } from '../data/visits.ts'
import { ProjectSlices, type ProjectData, type ProjectOperations } from '../page-context.ts'
import { ProjectPageLayout } from './ProjectPageLayout.tsx'

interface Props {
  id: ProjectId
  /** Reads the open scope and all cards again. */
  refresh(): void
  records: {
    project: Project
    scopes: readonly Scope[]
    views: readonly ScopeView[]
    cards: readonly Card[]
    isPartial: boolean
    members: readonly ProjectMember[]
    labels: readonly ProjectLabel[]
    customFields: readonly CustomField[]
    progress: ProjectProgressStatuses
  }
}

/** A project whose records are here: works out where the person is in it, and shares all that with its parts. */
export function OpenProject({ id, records, refresh }: Props) {
  const { project: read, progress, views, ...lists } = records
  const { project, projectUpdated } = useCurrentProject(id, read)
  const changed = useProjectLists(id)
  const can = useProjectAbilities()
  const errors = useErrorLine()
  const deletion = useProjectDeletion(id, errors.isHere)
  const isOwner = project.myRole === 'owner'
  const [isMeeting, setMeeting] = useState(false)
  const { place, isSure } = useAddressPlace(id, {
    project,
    scopes: lists.scopes,
    views,
    isDeletionBlocked: deletion.blockedBy !== null,
  })
  useVisit(project, place, lists.scopes.length, isSure)
  useStartedPlan(id, errors.show)
  const updateSearchParams = useUpdateSearchParams()
  const { slice: scope, criteria, isReady } = useScopeSlice(id, place, lists.cards)
  useUnsentChanges(id, changed, !lists.isPartial && !scope.isLoading, errors.show)
  const operations = useOperationSlices({
    id,
    isOwner,
    place,
    scopeId: isReady ? place.scope?.id : undefined,
    criteria,
    clearFilters: scope.clearFilters,
    showError: errors.show,
  })

  const data: ProjectData = {
    ...id,
    ...lists,
    project,
    isOwner,
    allViews: views,
    progressStatuses: progress.statuses,
    progressStatusesInherited: progress.inherited,
    workspaceProgressStatuses: progress.workspaceStatuses,
    areProgressStatusesPartial: progress.isPartial ?? false,
  }
  const whole: ProjectOperations = {
    projectUpdated,
    progressSaved: (next) => changed.progress.change(() => next),
    reloadProgress: changed.progress.reload,
    customFieldsChanged: changed.customFields.change,
    showError: errors.show,
    refresh,
    deletionBlockedBy: deletion.blockedBy,
    ...(can.runAgents && { planWithAi: () => updateSearchParams((query) => query.set('setup', 'ai')) }),
    ...(can.writeDocuments && { recordMeeting: () => setMeeting(true) }),
    ...(isOwner &&
      can.deleteProject && {
        async deleteProject(documents) {
          if (await deletion.remove(documents)) place.openPanel('deleteDocs')
        },
      }),
  }
  return (
    <Shared data={data} scope={scope} place={place} project={whole} {...operations}>
      <ProjectPageLayout error={errors.message} />
      {isMeeting && <Slot name="projectMeeting" {...id} projectName={project.name} onClose={() => setMeeting(false)} />}
    </Shared>
  )
}

type Values = { [Name in keyof typeof ProjectSlices]: NonNullable<React.ContextType<(typeof ProjectSlices)[Name]>> }

const Shared = ({ children, ...values }: Values & { children: ReactNode }) => (
  <ProjectSlices.data value={values.data}>
    <ProjectSlices.project value={values.project}>
      <ProjectSlices.labels value={values.labels}>
        <ProjectSlices.scopes value={values.scopes}>
          <ProjectSlices.columns value={values.columns}>
            <ProjectSlices.cards value={values.cards}>
              <ProjectSlices.place value={values.place}>
                <ProjectSlices.scope value={values.scope}>{children}</ProjectSlices.scope>
              </ProjectSlices.place>
            </ProjectSlices.cards>
          </ProjectSlices.columns>
        </ProjectSlices.scopes>
      </ProjectSlices.labels>
    </ProjectSlices.project>
  </ProjectSlices.data>
)
