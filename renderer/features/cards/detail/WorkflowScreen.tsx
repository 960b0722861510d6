/*
 * Lets a person choose the workflow of a card and shows the matching content below. A choice goes
 * through `save` of the detail context, and after it the lower slot is mounted afresh.
 */
import { Suspense, useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Slot } from '../../../shell/Slot.tsx'
import { PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { PipelineContextControls } from '../../pipelines/public.ts'
import { useCardDetail } from '../data/card-context.ts'

/** By which steps agents work on a card, and what they start with. */
export function WorkflowScreen() {
  const t = useText()
  const { card, project, save } = useCardDetail()
  // The scope is optional and is left out of the run context when it is null.
  const { orgSlug, wsSlug, projectId, scopeId } = project
  /** Grows with each saved choice: what is shown below belongs to the one before. */
  const [generation, setGeneration] = useState(0)
  return (
    <div className="relative h-full overflow-y-auto overscroll-contain">
      <div className="grid gap-5 p-5">
        <Suspense fallback={<PaneLoading rows={1} />}>
          <PipelineContextControls
            chromeless
            showResolvedPipelineInSelect
            showResolutionPreview={false}
            orgSlug={orgSlug}
            wsSlug={wsSlug}
            title={t('card.properties.tabWorkflow')}
            value={card.pipelineId}
            inheritLabel={t('pipelines.context.inheritProjectChain')}
            pipelineLabel={t('card.properties.tabWorkflow')}
            runContext={{ cardId: card.id, projectId, ...(scopeId && { scopeId }) }}
            onBindingChange={async (pipelineId) => {
              // The counter grows after the save has gone through; a rejected save skips it. It is
              // part of the slot's key along with the pipeline, so going from "a 0" to "a 1"
              // discards the slot's state even though the pipeline is the same.
              await save({ pipelineId }, null)
              setGeneration((now) => now + 1)
            }}
          />
        </Suspense>
        <Slot key={`${card.pipelineId} ${generation}`} name="cardWorkflow" />
      </div>
    </div>
  )
}
