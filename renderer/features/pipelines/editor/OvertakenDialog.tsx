import type { NotificationChannel, PipelineStep } from '../../../api/pipeline-steps.ts'
import { useText, type Translate } from '../../../core/i18n.ts'
import { useStore } from '../../../core/store.ts'
import { TextDifferences } from '../../../ui/compare/TextDifferences.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { computeStepDisplayNumbers, stepsInOrder } from '../model/analysis.ts'
import { linksOf } from '../model/links.ts'
import { CHANNELS } from '../panels/channels/channels.ts'
import type { PipelineEditorState } from '../state/content.ts'
import type { Editing } from '../state/editing.ts'
import { stepTemplateTexts } from '../variables/references.ts'
import { linkName, stepName } from './graph/names.ts'

interface Props {
  editing: Editing
  isOpen: boolean
  onStay(): void
  onPublish(): void
}

/** By which ways a step tells people something, and to which addresses. */
function waysOf(step: PipelineStep, t: Translate) {
  if (step.type !== 'notification') return []
  const { channels = [], emailTo = [], emailCc = [], emailBcc = [] } = step
  const known = (Object.keys(CHANNELS) as NotificationChannel[]).filter((channel) => channels.includes(channel))
  return [
    known.map((channel) => t(CHANNELS[channel].title)).join(', '),
    [...emailTo, ...emailCc, ...emailBcc].join(', '),
  ]
}

/** What a workflow does, as people read it: its steps, what they say, and where they lead. */
function wordsOf({ steps, startConfig }: PipelineEditorState, t: Translate) {
  const numbers = computeStepDisplayNumbers(steps)
  const lines = [
    startConfig.sharedAgentInstructions,
    ...stepsInOrder(steps, numbers).flatMap((index) => [
      stepName(steps[index]!, numbers.get(index) ?? index + 1, t),
      ...waysOf(steps[index]!, t),
      ...stepTemplateTexts(steps[index]!),
    ]),
    ...linksOf(steps).map((link) => linkName(steps, link, t)),
  ]
  return lines.filter(Boolean).join('\n')
}

/** Where a workflow that somebody has edited differs from another version of it. */
export function PipelineDifferences({ mine, theirs }: Record<'mine' | 'theirs', PipelineEditorState>) {
  const t = useText()
  const texts = [
    { label: t('pipelines.name'), mine: mine.name, theirs: theirs.name },
    { label: t('pipelines.description'), mine: mine.description, theirs: theirs.description },
    { mine: wordsOf(mine, t), theirs: wordsOf(theirs, t) },
  ].filter((text) => text.mine !== text.theirs)
  return texts.length > 0 && <TextDifferences texts={texts.map((text) => ({ ...text, isPlain: true }))} />
}

/** Somebody else has published the same workflow meanwhile: theirs goes only if the person says so, having read it. */
export function OvertakenDialog({ editing, isOpen, onStay, onPublish }: Props) {
  const t = useText()
  const { content, theirs } = useStore(editing)
  return (
    <ConfirmDialog
      isOpen={isOpen}
      title={t('pipelines.editor.overtakenTitle')}
      message={t('pipelines.editor.overtakenMessage')}
      confirmLabel={t('pipelines.editor.overtakenConfirm')}
      cancelLabel={t('pipelines.editor.overtakenStay')}
      danger
      onCancel={onStay}
      onConfirm={onPublish}
    >
      {theirs && <PipelineDifferences mine={content} theirs={theirs} />}
    </ConfirmDialog>
  )
}
