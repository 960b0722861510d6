/*
 * Shows the review summary of a card, shortened to two lines until it is opened. The hook holds
 * the state, the toggle changes it, and the text measures itself and reports back through `setCut`
 * whether something is cut off. The toggle depends on that report, so both parts need the same
 * hook result.
 */
import { useEffect, useId, useRef, useState } from 'react'
import type { OrchestrationRunCard } from '../../../api/orchestration.ts'
import { useText } from '../../../core/i18n.ts'
import { MarkdownRenderer } from '../../../ui/markdown/MarkdownRenderer.tsx'

/**
 * What came of a card: two lines of it, and all of it when somebody asks. While a run goes on, nobody needs it for cards
 * that are accepted already.
 */
export function useReviewSummary({ reviewSummary = '', stage }: OrchestrationRunCard, isOver: boolean) {
  const id = useId()
  const [isOpen, setOpen] = useState(false)
  const [isCut, setCut] = useState(false)
  const isHidden = stage === 'accepted' && !isOver
  // The toggle appears when there is more to see or something to close. An open text stays
  // closable whatever was last measured, because nothing is measured while it is open.
  return {
    id,
    text: reviewSummary,
    isOpen,
    isShown: reviewSummary !== '' && (isOpen || !isHidden),
    canToggle: reviewSummary !== '' && (isHidden || isCut || isOpen),
    toggle: () => setOpen(!isOpen),
    setCut,
  }
}

type Summary = ReturnType<typeof useReviewSummary>

export function ReviewToggle({ id, isOpen, isShown, canToggle, toggle }: Summary) {
  const t = useText()
  if (!canToggle) return null
  return (
    <button
      type="button"
      aria-expanded={isOpen}
      aria-controls={isShown ? id : undefined}
      className="rounded-xs text-accent-text hover:underline"
      onClick={toggle}
    >
      {t('orchestration.reviewDetails')}
    </button>
  )
}

export function ReviewSummary({ id, text, isOpen, isShown, setCut }: Summary) {
  const preview = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const { current } = preview
    // Unclamped text would measure as uncut, so measuring waits until it is closed.
    if (!current || isOpen) return
    // The extra pixel allows for rounding: 41 against 40 counts as fitting, 60 against 40 as cut.
    const measured = new ResizeObserver(() => setCut(current.scrollHeight > current.clientHeight + 1))
    measured.observe(current)
    return () => measured.disconnect()
  }, [text, isOpen, isShown, setCut])
  if (!isShown) return null
  return (
    <div ref={preview} id={id} className={`mt-1.5 ${isOpen ? '' : 'line-clamp-2'}`}>
      <MarkdownRenderer content={text} headingOffset={3} className="text-muted" />
    </div>
  )
}
