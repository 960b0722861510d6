/*
 * Asks before a workflow is deleted and carries the deletion out. A preview fetched on opening
 * supplies the run counts, which choose the message and block the confirm button while runs are
 * active. Confirming deletes the workflow, discards its local drafts and reports success, then
 * calls onClose and onDeleted in that order.
 */
import { useQuery } from '@tanstack/react-query'
import { PipelineGoneError } from '../../../api/errors.ts'
import { deletePipeline, getPipeline, getPipelineDeletePreview, type Pipeline } from '../../../api/pipelines.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { lookBriefly } from '../../../core/pause.ts'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { discardPipelineDrafts } from '../state/opening.ts'

interface Props {
  orgSlug: string
  wsSlug: string
  pipeline: Pipeline
  isDefault: boolean
  onClose(): void
  onDeleted(): void
}

/** Says what goes with a workflow before it is deleted. While it runs, it stays. */
export function DeletePipelineDialog({ orgSlug, wsSlug, pipeline, isDefault, onClose, onDeleted }: Props) {
  const t = useText()
  const { addNotification } = useNotifications()
  const { id, name } = pipeline
  const preview = useQuery({
    queryKey: ['pipeline-delete-preview', orgSlug, wsSlug, id],
    queryFn: () => getPipelineDeletePreview(orgSlug, wsSlug, id),
    gcTime: 0,
  })
  // Both counts are 0 while the preview loads and after it fails. A failed preview therefore
  // doesn't block deletion; the message says instead that the history is unknown.
  const { activeRunCount = 0, runCount = 0 } = preview.data ?? {}
  const message = preview.isPending
    ? t('pipelines.deleteDialog.checking', { name })
    : activeRunCount
      ? t('pipelines.deleteDialog.activeRuns', { name, count: activeRunCount })
      : runCount
        ? t('pipelines.deleteDialog.withHistory', { name, count: runCount })
        : t(preview.isError ? 'pipelines.deleteDialog.unknownHistory' : 'pipelines.deleteDialog.noHistory', { name })

  const remove = async () => {
    const fail = (text: string) => addNotification({ type: 'error', message: text })
    // The default workflow is refused before any request to delete it is sent.
    if (isDefault) {
      fail(t('pipelines.defaultWorkflow.cannotDelete'))
      return onClose()
    }
    try {
      await deletePipeline(orgSlug, wsSlug, id)
    } catch (error) {
      // Only the answer may have got lost, or somebody was quicker.
      const look = getPipeline(orgSlug, wsSlug, id).then(
        () => false,
        (reason) => reason instanceof PipelineGoneError,
      )
      // Only a PipelineGoneError proves that the workflow is gone, and the deletion then goes on
      // as a success. If it is still there or the look fails otherwise, the first error is shown
      // and neither callback runs.
      if (!(await lookBriefly(look))) return fail(safeErrorMessage(error, t('pipelines.api.deleteError')))
    }
    // Not awaited, so clearing the drafts doesn't hold up the success message.
    void discardPipelineDrafts({ orgSlug, wsSlug, pipelineId: id, scopeId: undefined })
    addNotification({ type: 'success', message: t('pipelines.deleted') })
    onClose()
    onDeleted()
  }
  return (
    <ConfirmDialog
      isOpen
      danger
      title={t('pipelines.deleteDialog.title')}
      message={message}
      confirmLabel={t('pipelines.deleteDialog.confirm')}
      confirmDisabled={preview.isPending || activeRunCount > 0}
      onConfirm={remove}
      onCancel={onClose}
    />
  )
}
