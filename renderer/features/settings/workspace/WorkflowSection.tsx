/*
 * Lets a person choose the default workflow of a workspace and leads to the place where workflows
 * are edited. The chosen id is stored on the workspace itself, so a change is sent as a workspace
 * update and then read back through the shared list. Whoever may not change the workspace sees the
 * controls read-only, with a hint below them.
 */
import { updateWorkspace, type Workspace } from '../../../api/workspaces.ts'
import { useOrgWorkspace } from '../../../contexts/org-workspace.tsx'
import { usePermissions } from '../../../contexts/permissions.ts'
import { useText } from '../../../core/i18n.ts'
import { ButtonLink } from '../../../ui/ButtonLink.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PipelineContextControls } from '../../pipelines/public.ts'

interface Props {
  orgSlug: string
  wsSlug: string
  workspace: Workspace
  mayChange: boolean
}

/** The workflow that runs wherever no other was chosen. */
export function WorkflowSection({ orgSlug, wsSlug, workspace, mayChange }: Props) {
  const t = useText()
  // Two rights are at work: mayChange governs which workflow is chosen, and this one governs the
  // link for editing it. A person can have either without the other.
  const { can } = usePermissions()
  const { refreshWorkspaces } = useOrgWorkspace()
  // Both links start from here; the one for editing adds a query that names the workspace default.
  const pipelines = `/o/${orgSlug}/w/${wsSlug}/pipelines`
  return (
    <div className="grid gap-3">
      <Callout tone="ai">
        <p className="font-semibold">{t('wsSettings.workflows.title')}</p>
        <p className="text-muted">{t('wsSettings.workflows.description')}</p>
      </Callout>
      <PipelineContextControls
        orgSlug={orgSlug}
        wsSlug={wsSlug}
        title={t('pipelines.context.workspaceTitle')}
        pipelineLabel={t('pipelines.context.workspacePipeline')}
        value={workspace.defaultPipelineId ?? null}
        allowInherit={false}
        required
        runContext={{}}
        readOnly={!mayChange}
        onBindingChange={async (defaultPipelineId) => {
          await updateWorkspace(orgSlug, wsSlug, { defaultPipelineId })
          // The controls take their value from the workspace prop, which still holds the old id
          // until the list is read again.
          await refreshWorkspaces()
        }}
      />
      {!mayChange && <p className="text-xs text-muted">{t('wsSettings.readOnlyHint')}</p>}
      <div className="flex flex-wrap gap-2">
        <ButtonLink variant="secondary" to={pipelines}>
          {t('pipelines.openWorkflows')}
        </ButtonLink>
        {can('pipeline.update') && (
          <ButtonLink variant="ghost" to={`${pipelines}?edit=workspace-default`}>
            {t('wsSettings.workflows.customize')}
          </ButtonLink>
        )}
      </div>
    </div>
  )
}
