import type { PipelineIssue } from '../../../api/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { analyzePipelineGraph, graphValidationMessages } from '../model/analysis.ts'
import { collectPublishIssues } from '../model/publish-rules.ts'
import type { PipelineEditorState } from '../state/content.ts'
import { isStartConfigInvalid } from '../variables/start-config.ts'

/** What keeps a workflow from being published, in words. `refusals` are what the cloud said of these very steps. */
export function useEditorChecks({ steps, startConfig }: PipelineEditorState, refusals: readonly PipelineIssue[]) {
  const t = useText()
  const analysis = analyzePipelineGraph(steps)
  const graphMessages = graphValidationMessages(analysis)
  const graphErrors = graphMessages.map((message) => t(message.key, 'options' in message ? message.options : undefined))
  const own = collectPublishIssues(steps).map(({ key, ...issue }) => ({ ...issue, message: t(key) }))
  const isKnown = ({ stepIndex, field }: PipelineIssue) =>
    own.some((issue) => issue.stepIndex === stepIndex && issue.field === field)
  const issues = [...own, ...refusals.filter((issue) => !isKnown(issue))]
  const byStep = new Map<number, string>()
  for (const { stepIndex, message } of issues)
    if (stepIndex >= 0) byStep.set(stepIndex, [byStep.get(stepIndex), message].filter(Boolean).join(' · '))
  const isStartInvalid = isStartConfigInvalid(startConfig, steps)
  return {
    analysis,
    graphErrors,
    /** The graph says something that can't be meant. A step that nothing leads to yet is how each new one begins. */
    isMistaken: graphMessages.some(({ key }) => key !== 'pipelines.validation.unreachableSteps'),
    isStartInvalid,
    issues,
    byStep,
    hasOwnIssues: own.length > 0,
    isBlocked: !steps.length || graphErrors.length > 0 || isStartInvalid || own.length > 0,
  }
}
export type EditorChecks = ReturnType<typeof useEditorChecks>
