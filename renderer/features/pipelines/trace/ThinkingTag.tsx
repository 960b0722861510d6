/*
 * Draws a short inline tag: the kind in words, the phase if there is one, and the sequence number,
 * which has a spoken label of its own because a bare figure says little.
 */
import { useText } from '../../../core/i18n.ts'
import { phaseName, type ThinkingTagMeta } from '../test-run/payload.ts'

/**
 * Looked up by `kind` without a fallback, so each kind needs an entry.
 */
const LABELS = {
  prompt: 'pipelines.testRun.thinkingTagPrompt',
  response: 'pipelines.testRun.thinkingTagResponse',
  llm_call: 'pipelines.testRun.thinkingTagLlmCall',
} as const

/** Names a prompt or an answer in the same way wherever it is shown. */
export function ThinkingTag({ meta: { kind, phaseLabel, sequence } }: { meta: ThinkingTagMeta }) {
  const t = useText()
  return (
    <span className="inline-flex min-w-0 items-center gap-1">
      {t(LABELS[kind])}
      {phaseLabel && <span className="max-w-24 truncate text-2xs text-faint">{phaseName(phaseLabel)}</span>}
      <span
        role="img"
        aria-label={t('pipelines.testRun.thinkingTagSequenceAria', { sequence })}
        className="text-faint tabular-nums"
      >
        {sequence}
      </span>
    </span>
  )
}
