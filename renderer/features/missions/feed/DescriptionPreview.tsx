/*
 * Shows a card's description and cuts it to a fixed height when it is long. The rendered text is
 * measured by a ResizeObserver, the height goes into state, and that state decides whether the box
 * is cut and a button is offered. Without text there is an invitation to write one, or a plain
 * note when editing is not possible.
 */
import { Pencil } from 'lucide-react'
import { useEffect, useId, useRef, useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { normalizeIfStructured, splitInlineHeadings } from '../../cards/public.ts'
import { FeedMarkdown } from '../report/MissionReportView.tsx'

/**
 * Both heights are in pixels. The limit lies above the cut height, so a text of 190 stays whole,
 * while one of 205 is cut to 176; a button never appears for just a line's worth of pixels below
 * the limit.
 */
const LONGEST_WHOLE = 204
const DESCRIPTION_COLLAPSED_HEIGHT = 176

interface Props {
  description: string
  /**
   * Undefined when the description may not be edited; the pencil and the button for adding text
   * then disappear.
   */
  onEdit: (() => void) | undefined
}

/** What the card is about, at the head of its conversation. A long one is cut until somebody wants it whole. */
export function CardDescriptionPreview({ description, onEdit }: Props) {
  const t = useText()
  const bodyId = useId()
  const content = useRef<HTMLDivElement>(null)
  // Zero until the first measurement, so a text counts as short at first and is rendered without a
  // fixed height.
  const [height, setHeight] = useState(0)
  const [isOpen, setOpen] = useState(false)
  const text = splitInlineHeadings(normalizeIfStructured(description).trim())
  const hasText = text !== ''
  // The inner element is observed, not the box around it. The box gets its height from this
  // measurement, so measuring the box would report 176 after the cut and the text would wrongly
  // count as short.
  useEffect(() => {
    if (!content.current) return
    const observer = new ResizeObserver(([entry]) => setHeight(entry!.contentRect.height))
    observer.observe(content.current)
    // The measured element exists only while there is text. Depending on hasText attaches the
    // observer when a first text arrives and drops it when the text is removed; other changes of
    // the text reach the running observer as a resize.
    return () => observer.disconnect()
  }, [hasText])
  const isLong = height > LONGEST_WHOLE
  const isCut = isLong && !isOpen
  // An open long text gets its measured height in pixels instead of none, because a CSS height
  // transition needs two definite values to run between.
  return (
    <section className="rounded-lg border border-line bg-surface px-3.5 py-2.5">
      <div className="flex min-h-7 items-center gap-2">
        <h3 className="min-w-0 flex-1 font-semibold">{t('card.activity.descriptionTitle')}</h3>
        {onEdit && hasText && (
          <IconButton icon={<Pencil />} size="sm" label={t('card.activity.descriptionEdit')} onClick={onEdit} />
        )}
      </div>
      {hasText ? (
        <>
          <div
            id={bodyId}
            style={isLong ? { height: isOpen ? height : DESCRIPTION_COLLAPSED_HEIGHT } : undefined}
            className={`overflow-hidden text-muted transition-[height] duration-200 motion-reduce:transition-none ${isCut ? '[mask-image:linear-gradient(#000_calc(100%-3.25rem),transparent)]' : ''}`}
          >
            <div ref={content} className="flow-root pb-1">
              <FeedMarkdown content={text} />
            </div>
          </div>
          {isLong && (
            <Button
              variant="ghost"
              size="sm"
              className="-ml-3"
              aria-expanded={isOpen}
              aria-controls={bodyId}
              onClick={() => setOpen(!isOpen)}
            >
              {t(isOpen ? 'card.activity.descriptionCollapse' : 'card.activity.descriptionExpand')}
            </Button>
          )}
        </>
      ) : onEdit ? (
        <button
          type="button"
          onClick={onEdit}
          className="w-full rounded-md border border-dashed border-line-strong px-3 py-2 text-left text-muted transition hover:bg-hover hover:text-ink"
        >
          {t('cardModal.addDescription')}
        </button>
      ) : (
        <p className="text-muted">{t('card.activity.noDescription')}</p>
      )}
    </section>
  )
}
