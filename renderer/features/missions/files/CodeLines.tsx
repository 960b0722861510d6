/*
 * Shows code by lines, drawing only a window of them inside a box as high as the whole file, so
 * that the scrollbar fits. `useLines` supplies the pieces of each line, and `look` turns the
 * scroll position and the visible height into the window to draw. That window is then shifted down
 * to where its first line belongs.
 */
import { useEffect, useRef, useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import './code.css'
import { highlightCode, plainLines, type CodePiece } from './highlight.ts'

/**
 * In pixels. It has to agree with `h-5` and `leading-5` on the rows, or the lines drawn would
 * drift away from the scroll position.
 */
const LINE_HEIGHT = 20
/** Lines are drawn in steps of this many, and as many again above and below. */
const STEP = 50

/**
 * Takes all line breaks off the end, so `a\n\n` counts as one line and no empty numbers follow the
 * code.
 */
const withoutLastBreaks = (code: string) => code.replace(/(?:\r?\n)+$/, '')

/** The code of a file: plain at once, and coloured a moment later. */
function useLines(code: string, language: string | undefined): CodePiece[][] {
  const text = withoutLastBreaks(code).replaceAll('\r\n', '\n')
  const [coloured, setColoured] = useState<{ text: string; lines: CodePiece[][] }>()
  // The timer lets the plain lines be drawn before the work of colouring begins. New text or
  // another language cancels a timer that has not fired yet.
  useEffect(() => {
    const timer = setTimeout(() => {
      try {
        setColoured({ text, lines: highlightCode(text, language) })
      } catch {
        // It stays readable without colours.
      }
    })
    return () => clearTimeout(timer)
  }, [text, language])
  // Colours are used only for the very text they were made from. After a change of file the old
  // ones are still in the state, and would show the former code.
  return coloured?.text === text ? coloured.lines : plainLines(text)
}

interface Props {
  path: string
  code: string
  language: string | undefined
}

/** Only the lines in sight are drawn: a file may have twenty thousand. */
export function CodeLines({ path, code, language }: Props) {
  const t = useText()
  const lines = useLines(code, language)
  const area = useRef<HTMLDivElement>(null)
  const [{ first, count }, setSeen] = useState({ first: 0, count: STEP })
  const look = () => {
    const { scrollTop, clientHeight } = area.current!
    const next = {
      first: Math.max(0, Math.floor(scrollTop / LINE_HEIGHT / STEP) * STEP - STEP),
      count: Math.ceil(clientHeight / LINE_HEIGHT / STEP) * STEP + 3 * STEP,
    }
    // Giving back the same object lets React skip the drawing while scrolling stays within one
    // step.
    setSeen((now) => (now.first === next.first && now.count === next.count ? now : next))
  }
  useEffect(() => {
    const observer = new ResizeObserver(look)
    observer.observe(area.current!)
    return () => observer.disconnect()
  }, [])
  const digits = String(lines.length).length
  // The longest line of the whole file, in characters, sets the width. Taken from the drawn lines
  // alone, it would change while scrolling.
  const longest = lines.reduce(
    (most, line) =>
      Math.max(
        most,
        line.reduce((sum, { text }) => sum + text.length, 0),
      ),
    0,
  )
  return (
    <div
      ref={area}
      role="region"
      aria-label={t('codeViewer.title', { path })}
      // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- arrows scroll it
      tabIndex={0}
      onScroll={look}
      className="quillon-code relative min-h-0 flex-1 overflow-auto py-3 font-mono text-xs leading-5 -outline-offset-2 select-text"
    >
      <div style={{ height: lines.length * LINE_HEIGHT, minWidth: `${longest + digits + 8}ch` }}>
        <div style={{ transform: `translateY(${first * LINE_HEIGHT}px)` }}>
          {lines.slice(first, first + count).map((pieces, at) => (
            <div key={first + at} className="flex h-5 whitespace-pre">
              <span
                aria-hidden
                style={{ width: `${digits + 4}ch` }}
                className="sticky left-0 shrink-0 bg-surface pr-[2ch] text-right text-faint select-none"
              >
                {first + at + 1}
              </span>
              <code>
                {pieces.map(({ text, look: name }, piece) => (
                  // oxlint-disable-next-line react/no-array-index-key -- pieces have no other name
                  <span key={piece} className={name}>
                    {text}
                  </span>
                ))}
              </code>
            </div>
          ))}
        </div>
      </div>
    </div>
  )
}
