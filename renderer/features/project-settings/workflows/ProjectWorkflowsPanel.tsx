import { SlidersHorizontal, Workflow } from 'lucide-react'
import { updateProject } from '../../../api/projects.ts'
import { usePermissions } from '../../../contexts/permissions.ts'
import { useProjectAbilities } from '../../../contexts/project-abilities.ts'
import { useText } from '../../../core/i18n.ts'
import { ButtonLink } from '../../../ui/ButtonLink.tsx'
import { PipelineContextControls } from '../../pipelines/public.ts'
import { useBoardWork, useProjectData, useProjectOperations, useProjectPlace } from '../../projects/public.ts'

/** Which workflow agents go through on the project's cards, and on those of the open board. */
export function ProjectWorkflowsPanel() {
  const t = useText()
  const { orgSlug, wsSlug, projectId, project, scopes } = useProjectData()
  const { scope } = useProjectPlace()
  const { projectUpdated } = useProjectOperations()
  const { changeBoard } = useBoardWork()
  const { editProject } = useProjectAbilities()
  const { can } = usePermissions()
  const board = scopes.length > 1 ? scope : null
  const pipelines = `/o/${orgSlug}/w/${wsSlug}/pipelines`
  return (
    <div className="grid gap-4">
      <div>
        <h3 className="font-semibold">{t('pipelines.context.projectPopoverTitle')}</h3>
        <p className="leading-4.5 text-muted">
          {t(board ? 'pipelines.context.projectPopoverBody' : 'pipelines.context.projectPopoverBodySingle')}
        </p>
      </div>
      <PipelineContextControls
        orgSlug={orgSlug}
        wsSlug={wsSlug}
        title={t('pipelines.context.projectTitle')}
        pipelineLabel={t('pipelines.context.projectPipeline')}
        inheritLabel={t('pipelines.context.inheritWorkspace')}
        value={project.defaultPipelineId ?? null}
        runContext={{ projectId }}
        readOnly={!editProject}
        onBindingChange={async (defaultPipelineId) =>
          projectUpdated(await updateProject(orgSlug, wsSlug, projectId, { defaultPipelineId }))
        }
      />
      {board && (
        <PipelineContextControls
          key={board.id}
          orgSlug={orgSlug}
          wsSlug={wsSlug}
          title={t('pipelines.context.scopeTitle', { name: board.name })}
          pipelineLabel={t('pipelines.context.scopePipeline')}
          inheritLabel={t('pipelines.context.inheritProject')}
          value={board.defaultPipelineId ?? null}
          runContext={{ projectId, scopeId: board.id }}
          readOnly={!changeBoard}
          onBindingChange={(defaultPipelineId) => changeBoard?.(board.id, { defaultPipelineId })}
        />
      )}
      <div className="flex flex-wrap gap-2">
        <ButtonLink variant="secondary" size="sm" to={pipelines}>
          <Workflow size={14} aria-hidden />
          {t('pipelines.openWorkflows')}
        </ButtonLink>
        {can('pipeline.update') && (
          <ButtonLink variant="ghost" size="sm" to={`${pipelines}?edit=workspace-default`}>
            <SlidersHorizontal size={14} aria-hidden />
            {t('pipelines.defaultWorkflow.customizeFull')}
          </ButtonLink>
        )}
      </div>
    </div>
  )
}
