/*
 * Tells the person starting a run which inputs the chosen card still has to answer. It asks for
 * the workflow resolved for that card and compares it with the chosen one, then picks between a
 * plain list, a hint that nothing is open and a warning with a link to the card.
 */
import { useQuery } from '@tanstack/react-query'
import type { WorkflowInput } from '../../../api/pipeline-steps.ts'
import { previewResolvedPipeline } from '../../../api/pipelines.ts'
import { useText } from '../../../core/i18n.ts'
import { ButtonLink } from '../../../ui/ButtonLink.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'

const namesOf = (inputs: readonly WorkflowInput[]) => inputs.map(({ name }) => name).join(', ')

interface Props {
  orgSlug: string
  wsSlug: string
  pipelineId: string
  inputs: readonly WorkflowInput[]
  /** What the run is to be about. */
  where: { cardId: string; projectId: string; scopeId?: string }
}

/** What the chosen card still has to say, with the way there: only a card that follows this workflow is asked. */
export function MissingInputs({ orgSlug, wsSlug, pipelineId, inputs, where }: Props) {
  const t = useText()
  const { data } = useQuery({
    queryKey: ['run-inputs', orgSlug, wsSlug, where],
    queryFn: () => previewResolvedPipeline(orgSlug, wsSlug, where),
    refetchOnMount: 'always',
  })
  // While the preview loads, and when it fails or isn't 'ok', all inputs are listed without
  // claiming which are open.
  if (data?.status !== 'ok')
    return <Callout>{t('pipelines.runConfirm.needsInputs', { inputs: namesOf(inputs) })}</Callout>
  const { resolvedPipelineId, blockers, startConfig } = data.preview
  const isFollowed = resolvedPipelineId === pipelineId
  // If the card follows this workflow, an input is open only when a blocker names its id: with
  // inputs a and b and a blocker for b, just b is left. Otherwise all inputs stay open.
  const open = isFollowed
    ? startConfig.inputs.filter(({ id }) => blockers.some(({ inputId }) => inputId === id))
    : inputs
  if (!open.length)
    return (
      <Callout tone="accent">
        {t('pipelines.runConfirm.needsInputs', { inputs: namesOf(inputs) })}{' '}
        {t('pipelines.runConfirm.needsInputsCardHint')}
      </Callout>
    )
  // Leads to the card in its project with the workflow panel open, where the answers are given.
  const card = `/o/${orgSlug}/w/${wsSlug}/projects/${where.projectId}?card=${where.cardId}&panel=workflow`
  return (
    <Callout
      tone="warning"
      action={
        <ButtonLink to={card} variant="secondary" size="sm">
          {t('pipelines.runConfirm.answerOnCard')}
        </ButtonLink>
      }
    >
      {t(isFollowed ? 'pipelines.runConfirm.unanswered' : 'pipelines.runConfirm.notFollowed', {
        inputs: namesOf(open),
      })}
    </Callout>
  )
}
