/*
 * Shows a text folded to three lines, with a button to unfold it if something is hidden. A
 * ResizeObserver compares the full height with the visible one, so the button follows changes in
 * width too. With onPress the text itself becomes a button, otherwise it is a selectable
 * paragraph.
 */
import { useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { readablePart } from '../../../ui/markdown/long-text.ts'

interface Props {
  text: string
  onPress: (() => void) | undefined
}

const LOOK = 'block max-w-full text-left text-md leading-5.5 wrap-anywhere whitespace-pre-line text-muted'

/** The first three lines of a text, and the rest of it for who asks. */
export function ClampedText({ text, onPress }: Props) {
  const t = useText()
  const [isWhole, setWhole] = useState(false)
  const [isCut, setCut] = useState(false)
  const measure = (element: HTMLElement | null) => {
    if (!element) return
    // Both heights are rounded to whole pixels, so a difference of one does not count as cut.
    const sizes = new ResizeObserver(() => setCut(element.scrollHeight > element.clientHeight + 1))
    sizes.observe(element)
    // React calls this when the ref is detached, which ends the observation of the old element.
    return () => sizes.disconnect()
  }
  const words = (
    <span ref={measure} className={isWhole ? 'block' : 'line-clamp-3'}>
      {readablePart(text)}
    </span>
  )
  // Unfolded text no longer overflows and isCut turns false, so isWhole has to keep the button
  // there for folding it again.
  return (
    <div className="min-w-0">
      {onPress ? (
        <button type="button" className={`${LOOK} cursor-text rounded-sm hover:text-ink`} onClick={onPress}>
          {words}
        </button>
      ) : (
        <p className={`${LOOK} select-text`}>{words}</p>
      )}
      {(isCut || isWhole) && (
        <button
          type="button"
          className="mt-1 text-xs font-medium text-accent-text hover:underline"
          onClick={() => setWhole(!isWhole)}
        >
          {t(isWhole ? 'common.seeLess' : 'common.readMore')}
        </button>
      )}
    </div>
  )
}
