/*
 * Cuts each pair of texts into the passages that differ and shows them in rows, mine before
 * theirs. Once a row is in the DOM, its rendered words are compared, painted as highlights and
 * also written into a hidden line for screen readers. The data attributes on the elements are what
 * ties the markup to that second step, so both have to change together.
 */
import { useLayoutEffect, useRef } from 'react'
import { useText } from '../../core/i18n.ts'
import { MarkdownRenderer } from '../markdown/MarkdownRenderer.tsx'
import './compare.css'
import { passagesOf, type Passage } from './differences.ts'
import type { ComparedText } from './types.ts'
import { differingWords, highlight } from './words.ts'

interface Side {
  name: string
  text: string
  /**
   * True shows the trimmed text with its line breaks; false renders it as markdown.
   */
  isPlain: boolean
}

/** One of two texts that differ. */
function Words({ name, text, isPlain }: Side) {
  const t = useText()
  return (
    <div role="group" aria-label={name} className="min-w-0">
      <p aria-hidden className="quillon-compare-name mb-0.5 text-2xs text-muted">
        {name}
      </p>
      <div data-words>
        {!text.trim() ? (
          <p className="text-faint">{t('compare.nothing')}</p>
        ) : isPlain ? (
          <p className="wrap-anywhere whitespace-pre-wrap">{text.trim()}</p>
        ) : (
          <MarkdownRenderer content={text} headingOffset={3} />
        )}
      </div>
      {/* What is painted can't be heard. */}
      <p data-own className="sr-only" />
    </div>
  )
}

/** Two texts for the same place, with the words marked that only one of them has. */
function Difference({ mine, theirs, isPlain }: Passage & { isPlain: boolean }) {
  const t = useText()
  const row = useRef<HTMLDivElement>(null)
  // Needs the finished DOM, because the words are read from what is rendered and not from the
  // markdown source. As a layout effect it marks them before the browser paints the row.
  useLayoutEffect(() => {
    const [ours, others] = row.current!.querySelectorAll('[data-words]')
    // A blank side shows the wording for nothing, which would otherwise be compared as if it were
    // part of the text.
    if (!mine.trim() || !theirs.trim()) return
    const found = differingWords(ours!, others!)
    // Matches come in document order, so index 0 is mine as long as that side is rendered first.
    for (const [at, place] of row.current!.querySelectorAll('[data-own]').entries()) {
      // Neighbouring words share a range: "at ten sharp" against "at noon" gives the single entry
      // "ten sharp".
      const words = (at === 0 ? found.mine : found.theirs).map(String).join(', ')
      // With no own words the empty string is written, which clears what an earlier run left
      // there.
      place.textContent = words && t('compare.onlyHere', { words })
    }
    // The cleanup takes back just the ranges of this row, since the rows add to one shared
    // highlight.
    return highlight([...found.mine, ...found.theirs])
  }, [mine, theirs, isPlain, t])
  return (
    <div ref={row} className="quillon-compare-row">
      <Words name={t('compare.mine')} text={mine} isPlain={isPlain} />
      <Words name={t('compare.theirs')} text={theirs} isPlain={isPlain} />
    </div>
  )
}

/** Where two versions differ, side by side where there is room. */
export function Comparison({ texts }: { texts: readonly ComparedText[] }) {
  const t = useText()
  return (
    <div className="quillon-compare">
      {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- arrows scroll it */}
      <div role="region" aria-label={t('compare.differences')} tabIndex={0} className="quillon-compare-texts">
        {texts.map(({ label, mine, theirs, isPlain = false }, at) => {
          // Texts that are alike yield no passages, and then the label is left out too.
          const passages = passagesOf(mine, theirs, isPlain)
          return (
            // oxlint-disable-next-line react/no-array-index-key -- fields keep their order
            <div key={at}>
              {label && passages.length > 0 && <p className="pt-2 text-xs font-medium">{label}</p>}
              {passages.map((passage, place) => (
                // oxlint-disable-next-line react/no-array-index-key -- as above
                <Difference key={place} mine={passage.mine} theirs={passage.theirs} isPlain={isPlain} />
              ))}
            </div>
          )
        })}
      </div>
    </div>
  )
}
