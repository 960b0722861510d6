/*
 * Opens a dialog that shows the workflow bound to a card and lets it be changed. The controls come
 * from the pipelines feature and report a new binding, which is stored here with updateCard before
 * the card from the reply goes to onSaved. The binding is not kept here, so the value given to the
 * controls changes only when the owner passes the saved card back in.
 */
import { Workflow } from 'lucide-react'
import { Suspense, useState } from 'react'
import { Link } from 'react-router'
import { updateCard, type Card } from '../../../api/cards.ts'
import { usePermissions } from '../../../contexts/permissions.ts'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { Modal } from '../../../ui/Modal.tsx'
import { sendAgainIfLost } from '../../../ui/forms/change-once.ts'
import { PipelineContextControls } from '../../pipelines/public.ts'
import type { CardProject } from '../data/card-context.ts'

interface Props {
  card: Card
  project: CardProject
  /**
   * Governs the binding of this card alone. The link to the workspace's default workflow depends
   * on the pipeline.update permission instead, so either can be there without the other.
   */
  canEdit: boolean
  /**
   * Gets the card as updateCard returned it, and is called only after the update has succeeded. A
   * failed update rejects the promise that the controls got from onBindingChange.
   */
  onSaved(card: Card): void
}

/** Shows the workflow with which agents work on a card, and changes it where the person may. */
export function WorkflowButton({ card, project, canEdit, onSaved }: Props) {
  const t = useText()
  const { can } = usePermissions()
  const [isOpen, setOpen] = useState(false)
  // A project may have no scopeId; the key is then left out of runContext instead of being passed
  // on empty.
  const { orgSlug, wsSlug, projectId, scopeId } = project
  return (
    <>
      <IconButton icon={<Workflow />} label={t('pipelines.context.cardButtonTooltip')} onClick={() => setOpen(true)} />
      <Modal isOpen={isOpen} size="sm" title={t('pipelines.context.cardTitle')} onClose={() => setOpen(false)}>
        <div className="grid gap-4">
          <p className="text-muted">
            {t('pipelines.context.cardPopoverBody')} {t('pipelines.context.cardWillUse')}
          </p>
          <Suspense fallback={<PaneLoading rows={1} />}>
            <PipelineContextControls
              chromeless
              showWorkflowLink
              readOnly={!canEdit}
              orgSlug={orgSlug}
              wsSlug={wsSlug}
              title={t('pipelines.context.cardTitle')}
              value={card.pipelineId}
              inheritLabel={t('pipelines.context.inheritProjectChain')}
              pipelineLabel={t('pipelines.context.cardPipeline')}
              runContext={{ cardId: card.id, projectId, ...(scopeId && { scopeId }) }}
              onBindingChange={async (pipelineId) =>
                onSaved(await sendAgainIfLost(() => updateCard(orgSlug, wsSlug, projectId, card.id, { pipelineId })))
              }
            />
          </Suspense>
          {can('pipeline.update') && (
            <Link
              to={`/o/${encodeURIComponent(orgSlug)}/w/${encodeURIComponent(wsSlug)}/pipelines?edit=workspace-default`}
              className="w-fit rounded-xs text-xs font-medium text-accent-text hover:underline"
            >
              {t('pipelines.defaultWorkflow.customizeFull')}
            </Link>
          )}
        </div>
      </Modal>
    </>
  )
}
