/*
 * Shows the run's whole event list as indented JSON in a read-only text field, with a copy button
 * laid over its corner. Both take their text from one string, built anew on each render, so what
 * is copied matches what is shown.
 */
import { useText } from '../../../core/i18n.ts'
import { CopyButton } from '../trace/CopyButton.tsx'
import type { PipelineTestEvent } from '../test-run/events.ts'

/** All that a run has said, as it came. */
export function RawTab({ events }: { events: readonly PipelineTestEvent[] }) {
  const t = useText()
  const json = JSON.stringify(events, null, 2)
  return (
    <div className="relative size-full">
      <div className="absolute top-2 right-4 z-1 rounded-md bg-surface">
        <CopyButton textOf={() => json} label={t('common.copy')} name="pipeline raw events" />
      </div>
      <textarea
        readOnly
        value={json}
        aria-label={t('pipelines.testRun.tabRawData')}
        spellCheck={false}
        className="block size-full resize-none bg-transparent px-4 py-3 font-mono text-xs leading-4.5 text-muted"
      />
    </div>
  )
}
