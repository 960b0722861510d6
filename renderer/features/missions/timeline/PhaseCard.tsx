/*
 * Draws one phase of the timeline as a card, with any earlier notes folded into it. The wording
 * comes from `describeTimelinePhase`, which is asked once for the card's own item and again for
 * each earlier note once the card is open. A single `isOpen` flag governs both the earlier notes
 * and the details, so one button opens the two together. An item without a view gives no card.
 */
import { useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { TONE_TEXTS } from '../logic/tones.ts'
import type { TimelineItem } from './items.ts'
import { describeTimelinePhase } from './phases.ts'

interface Props {
  item: TimelineItem
  /** Notes that came right before this one. */
  earlierItems?: readonly TimelineItem[]
}

export function TimelinePhaseCard({ item, earlierItems = [] }: Props) {
  const t = useText()
  const [isOpen, setOpen] = useState(false)
  const view = describeTimelinePhase(item)
  // This return has to stay below the hooks: React needs the same hooks to run on every render,
  // also when there is nothing to draw.
  if (!view) return null
  const { title, detail, meta, details = [], tone, isCompact, isCollapsible } = view
  const count = earlierItems.length
  // Details alone get a button only if the view is collapsible; otherwise they are simply shown.
  // As soon as there are earlier notes, the button exists and the details wait behind it too.
  const hasToggle = count > 0 || (isCollapsible && details.length > 0)
  // Earlier notes take precedence in the wording. The button counts only the hidden ones while the
  // badge adds the visible note: two earlier notes give 2 on the button and 3 on the badge.
  const toggleLabel = isOpen
    ? t(count ? 'agents.timeline.hideEarlierNotes' : 'agents.timeline.hideDetails')
    : count
      ? t('agents.timeline.showEarlierNotes', { count })
      : t('agents.timeline.showDetails')
  return (
    <div className={`rounded-lg border border-line bg-elevated px-3 ${isCompact ? 'py-1.5' : 'py-2'}`}>
      <div className="flex min-w-0 items-center gap-2">
        <p className={`min-w-0 truncate font-medium ${TONE_TEXTS[tone]}`}>{title}</p>
        {count > 0 && <Badge>{t('agents.timeline.noteClusterCount', { count: count + 1 })}</Badge>}
        {meta && <span className="ml-auto min-w-0 truncate font-mono text-2xs text-faint">{meta}</span>}
      </div>
      {detail && <p className="text-xs leading-4.5 wrap-anywhere text-muted select-text">{detail}</p>}
      {hasToggle && (
        <button
          type="button"
          aria-expanded={isOpen}
          onClick={() => setOpen(!isOpen)}
          className="rounded-xs text-xs leading-5 text-accent-text hover:underline"
        >
          {toggleLabel}
        </button>
      )}
      {isOpen &&
        earlierItems.map((earlier, at) => {
          // A note without a view or with an empty detail is left out here, though it still counts
          // in the badge.
          const note = describeTimelinePhase(earlier)
          return (
            note?.detail && (
              // oxlint-disable-next-line react/no-array-index-key -- notes only ever join at the end
              <div key={at} className="mt-1.5 border-l border-line pl-2.5 text-xs leading-4.5 select-text">
                <p className="text-faint">{note.title}</p>
                <p className="wrap-anywhere text-muted">{note.detail}</p>
              </div>
            )
          )
        })}
      {details.length > 0 && (!hasToggle || isOpen) && (
        <ul className={`mt-1.5 flex flex-wrap gap-1 font-mono text-2xs text-muted ${hasToggle ? 'flex-col' : ''}`}>
          {details.map((line) => (
            <li key={line} className="max-w-full rounded-sm bg-hover px-2 py-0.5 wrap-anywhere select-text">
              {line}
            </li>
          ))}
        </ul>
      )}
    </div>
  )
}
