/*
 * Shows the inputs of the open card's workflow, with a link to the editor for those who may change
 * its configuration. `useWorkflowLaunch` supplies the state, which is passed on whole to
 * `WorkflowInputs`, so the heading, the notices and the rows draw on the same values. A run takes
 * precedence over the read-only notice, and an error appears below with a way to try again.
 */
import { SquarePen } from 'lucide-react'
import { workspacePath } from '../../../contexts/session/last-workspace.ts'
import { useText } from '../../../core/i18n.ts'
import { ButtonLink } from '../../../ui/ButtonLink.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { useCardDetail } from '../../cards/public.ts'
import { useWorkflowLaunch } from './use-workflow-launch.ts'
import { WorkflowInputs } from './WorkflowInputs.tsx'
import { WorkflowRunLink } from './WorkflowRun.tsx'

/** What the workflow of the open card will start with. */
export default function CardWorkflowConfiguration() {
  const t = useText()
  const { project } = useCardDetail()
  const launch = useWorkflowLaunch()
  const { preview, runId, error } = launch
  if (launch.isLoading) return <PaneLoading rows={2} label={t('pipelines.launch.loading')} />
  // Stays undefined without a preview, but the link below is drawn only when the preview allows
  // changes, so that never ends up in the address. The id is encoded here; the panel's value is
  // already written in encoded form, `%3A` being a colon.
  const editor =
    preview && `edit=${encodeURIComponent(preview.resolvedPipelineId)}&editorPanels=pipeline_start%3A__start__`
  // The count uses `||`, so zero inputs pass undefined instead of the number 0.
  return (
    <section className="grid gap-4">
      <SectionHeading
        level={3}
        title={t('pipelines.start.workflowInputs')}
        count={preview?.startConfig.inputs.length || undefined}
      >
        {preview?.canModifyConfiguration && (
          <ButtonLink variant="ghost" size="sm" to={`${workspacePath(project)}/pipelines?${editor}`}>
            <SquarePen size={14} aria-hidden />
            {t('pipelines.launch.configureInStart')}
          </ButtonLink>
        )}
      </SectionHeading>
      {launch.hasNone && <p className="text-muted">{t('pipelines.launch.chooseWorkflowFirst')}</p>}
      {runId ? (
        <Callout>
          <p>
            {t(
              preview?.startConfig.inputs.length
                ? 'pipelines.launch.activeInputsReadOnly'
                : 'pipelines.launch.activeTitle',
            )}
          </p>
          <WorkflowRunLink runId={runId} />
        </Callout>
      ) : (
        preview && !preview.canModifyConfiguration && <Callout>{t('pipelines.launch.configurationReadOnly')}</Callout>
      )}
      <WorkflowInputs launch={launch} />
      {error && <RetryCallout onRetry={launch.retry}>{error}</RetryCallout>}
    </section>
  )
}
