/*
 * Wraps the workflow editor with publishing, leaving, the choice of places and the AI wizard. The
 * editing store holds the content, and this component reads it and sends changes back through edit
 * and rearrange, keeping only which dialog is open for itself. Publishing may find that the
 * workflow was overtaken, in which case the person is asked and the same function runs again with
 * their consent.
 */
import { Sparkles } from 'lucide-react'
import { useState } from 'react'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { usePermissions } from '../../../contexts/permissions.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { useStore } from '../../../core/store.ts'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { useIsShown } from '../../../ui/behaviour/useIsShown.ts'
import { AvailabilityPicker } from '../availability/AvailabilityPicker.tsx'
import type { Directory } from '../availability/summary.ts'
import { OvertakenDialog } from '../editor/OvertakenDialog.tsx'
import { PipelineEditor } from '../editor/PipelineEditor.tsx'
import type { Editing } from '../state/editing.ts'
import { useToldOnce } from '../state/useToldOnce.ts'
import { AiWorkflowWizard } from '../wizard/AiWorkflowWizard.tsx'
import { applyWizardResult } from '../wizard/result.ts'
import { DEFAULT_WORKFLOW_SYSTEM_KEY } from './catalogue.ts'
import { usePeopleFailure } from './directory.ts'

interface Props {
  orgSlug: string
  wsSlug: string
  editing: Editing
  directory: Directory
  canEdit: boolean
  /** It has its place in the cloud now, and its name in the address unless the person has left it meanwhile. */
  onPublished(pipelineId: string, isLeft: boolean): void
  onLeave(): void
}

/** A workflow in the editor, with what only this page offers for it: its places, and the AI's help. */
export function EditorHost({ orgSlug, wsSlug, editing, directory, canEdit, onPublished, onLeave }: Props) {
  const t = useText()
  const { can } = usePermissions()
  const { addNotification } = useNotifications()
  const { content, pipeline, hasUnsavedChanges } = useStore(editing)
  // One state for both questions, so they can't be open together.
  const [asks, setAsks] = useState<'leave' | 'overtaken' | null>(null)
  const [isImproving, setImproving] = useState(false)
  const isShown = useIsShown()
  useToldOnce(usePeopleFailure(orgSlug, wsSlug))
  const { availabilityMode: mode, projectIds, scopeIds } = content
  // The default workflow's places are locked in the picker, and the flag also goes to
  // applyWizardResult when an AI result is applied.
  const isDefault = pipeline?.systemKey === DEFAULT_WORKFLOW_SYSTEM_KEY
  const say = (type: 'success' | 'warning' | 'error', message: string) => addNotification({ type, message })

  // The first attempt runs with isSure false. If it comes back as 'overtaken', the dialog opens,
  // and its confirmation calls this again with true.
  const publish = async (isSure = false) => {
    // Closes the question that led here, so a second attempt doesn't run behind an open dialog.
    setAsks(null)
    // Limiting a workflow to projects or scopes without choosing one stops here with a warning,
    // before anything is sent.
    if (mode === 'projects' && !projectIds.length) return say('warning', t('pipelines.availability.selectProject'))
    if (mode === 'scopes' && !scopeIds.length) return say('warning', t('pipelines.availability.selectScope'))
    try {
      const publication = await editing.publish(isSure)
      // Leaves before onPublished and the success message, because the person still has to decide.
      if (publication.status === 'overtaken') return setAsks('overtaken')
      // Asked after the wait and not before it, since the person may have left the page while the
      // request ran.
      onPublished(publication.pipeline.id, !isShown())
      say('success', t(publication.isNew ? 'pipelines.created' : 'pipelines.updated'))
    } catch (error) {
      // A workflow that already has its pipeline failed to update; one without it failed to be
      // saved for the first time.
      say('error', safeErrorMessage(error, t(pipeline ? 'pipelines.api.updateError' : 'pipelines.scope.saveFailed')))
    }
  }
  // Reached directly when there are no unsaved changes or the person can't edit, and otherwise
  // after the question is confirmed. The draft is saved before onLeave, while the editor is still
  // in place.
  const leave = () => {
    editing.saveDraft()
    onLeave()
  }
  return (
    <>
      <h1 className="sr-only">{content.name || t('pipelines.title')}</h1>
      <PipelineEditor
        orgSlug={orgSlug}
        wsSlug={wsSlug}
        editing={editing}
        canEdit={canEdit}
        onSave={() => void publish()}
        onCancel={() => (hasUnsavedChanges && canEdit ? setAsks('leave') : leave())}
        availabilityControls={
          <AvailabilityPicker
            mode={mode}
            projectIds={projectIds}
            scopeIds={scopeIds}
            {...directory}
            disabled={isDefault || !canEdit}
            onChange={(next) =>
              editing.edit((newest) => ({
                ...newest,
                availabilityMode: next.mode,
                projectIds: next.projectIds,
                scopeIds: next.scopeIds,
              }))
            }
          />
        }
        tools={
          canEdit &&
          can('ai.use') && (
            <Tooltip text={t('pipelines.aiWizard.improve')}>
              <Button
                variant="ghost"
                size="sm"
                aria-label={t('pipelines.aiWizard.improve')}
                onClick={() => setImproving(true)}
              >
                <Sparkles size={14} aria-hidden className="text-ai" />
                <span className="hidden @min-[1280px]:inline">{t('pipelines.aiWizard.improve')}</span>
              </Button>
            </Tooltip>
          )
        }
      />
      <AiWorkflowWizard
        orgSlug={orgSlug}
        wsSlug={wsSlug}
        directory={directory}
        mode="improve"
        pipelineId={pipeline?.id}
        current={content}
        places={{ mode, projectIds, scopeIds }}
        isOpen={isImproving}
        onClose={() => setImproving(false)}
        onApply={(result) => {
          // Works on the newest content handed in by the store, not on the content of this render,
          // so edits made since then aren't lost. The draft is saved afterwards so that it
          // includes the result.
          editing.rearrange((newest) => applyWizardResult(result, newest, isDefault))
          editing.saveDraft()
          say('success', t('pipelines.aiWizard.applied'))
        }}
      />
      <OvertakenDialog
        editing={editing}
        isOpen={asks === 'overtaken'}
        onStay={() => setAsks(null)}
        onPublish={() => void publish(true)}
      />
      <ConfirmDialog
        isOpen={asks === 'leave'}
        title={t('pipelines.editor.leaveTitle')}
        message={t('pipelines.editor.leaveMessage')}
        confirmLabel={t('pipelines.editor.leaveConfirm')}
        cancelLabel={t('pipelines.editor.leaveStay')}
        onConfirm={leave}
        onCancel={() => setAsks(null)}
      />
    </>
  )
}
