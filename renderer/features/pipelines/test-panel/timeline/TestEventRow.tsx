/*
 * Lays out one event as a single line: time, icon, label, short result and, where there is more to
 * see, an arrow that unfolds it. The row holds no state: whether it is open and whether its step
 * is running come from the list above it, and the arrow only calls back. The details themselves
 * are drawn by the list below this row, so the row's own height doesn't depend on them.
 */
import { ChevronRight } from 'lucide-react'
import { useText } from '../../../../core/i18n.ts'
import { hueStyle } from '../../../../ui/format/hues.ts'
import { Tag } from '../../../../ui/layout/Tag.tsx'
import { formatEventTime } from '../../runs/formats.ts'
import { testEventIcon, testEventLabel } from '../../test-run/event-look.ts'
import { testEventPayload, type PipelineTestEvent } from '../../test-run/events.ts'
import { hasEventDetails } from './details.ts'
import { TestEventInlineSummary } from './InlineSummary.tsx'

interface Props {
  event: PipelineTestEvent
  /**
   * Tells of the event's step, not of the event: older events of a running step get true as well.
   */
  isStepRunning: boolean
  isOpen: boolean
  onToggle(): void
}

/** One thing that a run said, in a line. */
export function TestEventRow({ event, isStepRunning, isOpen, onToggle }: Props) {
  const t = useText()
  const { icon: Icon, hue } = testEventIcon(event, isStepRunning)
  // The flag is read for tool calls alone, so a field of the same name in another kind of event
  // shows no tag.
  const isSimulated = event.type === 'agent_tool_call' && Boolean(testEventPayload(event)['isDryRun'])
  // Only the event that announces the step's execution spins, and only until the step stops
  // running; without the type check each row of a running step would turn.
  const turns = isStepRunning && event.type === 'pipeline_step_executing'
  return (
    <div className="flex min-h-7 min-w-0 items-center gap-2 pl-3 text-xs">
      <time dateTime={event.timestamp} className="shrink-0 text-faint tabular-nums">
        {formatEventTime(event.timestamp)}
      </time>
      <Icon
        size={12}
        aria-hidden
        style={hueStyle(hue)}
        className={`shrink-0 text-(--hue) ${turns ? 'animate-spin motion-reduce:animate-none' : ''}`}
      />
      <span className="min-w-0 truncate">{testEventLabel(event, t)}</span>
      {isSimulated && <Tag>{t('pipelines.testRun.simulated')}</Tag>}
      {/* What went wrong can be long: the name of the event stays readable beside it. */}
      <span className="flex min-w-12 shrink-9999 items-center gap-2 overflow-hidden whitespace-nowrap empty:hidden">
        <TestEventInlineSummary event={event} />
      </span>
      {hasEventDetails(event) && (
        <button
          type="button"
          aria-expanded={isOpen}
          aria-label={t('pipelines.testRun.eventDetails')}
          className="ml-auto grid size-6 shrink-0 place-items-center rounded-sm text-faint hover:bg-hover hover:text-ink"
          onClick={onToggle}
        >
          <ChevronRight size={14} aria-hidden className={`transition-transform ${isOpen ? 'rotate-90' : ''}`} />
        </button>
      )}
    </div>
  )
}
