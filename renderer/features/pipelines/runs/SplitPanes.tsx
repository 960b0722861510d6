/*
 * Lays two parts side by side or one above the other and sizes the first in percent. Dragging,
 * keys and reset all go through `change`, which clamps the share, shows it and stores it under the
 * key of the split. The stored share is read once, when the component mounts.
 */
import { useRef, useState, type CSSProperties, type ReactNode } from 'react'
import type { KeptKey } from '../../../core/kept-keys.ts'
import { readLocalDraft, writeLocalDraft } from '../../../core/local-drafts.ts'
import { useText } from '../../../core/i18n.ts'
import { ResizeHandle } from '../../../ui/ResizeHandle.tsx'

interface Split {
  key: KeptKey<'localStorage'>
  /** Of the first part, in percent. */
  min: number
  max: number
  usual: number
}

/**
 * Checks what storage holds: text, NaN or an infinite number isn't taken as a share.
 */
const isNumber = (value: unknown): value is number => typeof value === 'number' && Number.isFinite(value)
/**
 * Percent for each press of an arrow key.
 */
const STEP = 3

interface Props {
  split: Split
  /** One above the other. */
  isStacked: boolean
  first: ReactNode
  /** Without it the first part has all the room. */
  second: ReactNode
  className?: string
}

/** Two parts with a line between them that people move. Where they left it, it is the next time. */
export function SplitPanes({ split, isStacked, first, second, className = '' }: Props) {
  const { key, min, max, usual } = split
  const t = useText()
  const box = useRef<HTMLDivElement>(null)
  const clamp = (percent: number) => Math.min(max, Math.max(min, percent))
  // Clamped again on reading, because the stored share may lie outside the present limits.
  const [percent, setPercent] = useState(() => clamp(readLocalDraft('local', key, isNumber) ?? usual))
  const change = (next: number) => {
    setPercent(clamp(next))
    writeLocalDraft('local', key, clamp(next))
  }
  const drag = (at: number) => {
    const { left, top, width, height } = box.current!.getBoundingClientRect()
    // A pointer at 300 in a box that starts at 100 and is 800 wide gives 200 / 800, so 25 percent.
    const share = isStacked ? (at - top) / height : (at - left) / width
    // A box without size divides by zero; NaN or Infinity must not be stored.
    if (Number.isFinite(share)) change(share * 100)
  }
  // Arrows may pass the limits here, since `change` clamps them.
  const keys: Partial<Record<string, number>> = {
    [isStacked ? 'ArrowUp' : 'ArrowLeft']: percent - STEP,
    [isStacked ? 'ArrowDown' : 'ArrowRight']: percent + STEP,
    Home: min,
    End: max,
  }
  const part = 'min-h-0 min-w-0 overflow-hidden'
  return (
    <div ref={box} className={`flex size-full min-h-0 min-w-0 ${isStacked ? 'flex-col' : ''} ${className}`}>
      <div
        style={{ '--share': `${percent}%` } as CSSProperties}
        className={`${part} ${second ? 'shrink-0 basis-(--share)' : 'flex-1'}`}
      >
        {first}
      </div>
      {second && (
        <>
          <ResizeHandle
            label={t('pipelines.testRun.resizeParts')}
            axis={isStacked ? 'y' : 'x'}
            value={{ now: Math.round(percent), min, max }}
            onStart={() => {}}
            onDrag={drag}
            onKey={(pressed) => {
              // Only the keys of this direction are found; the result says whether the key was
              // used.
              const next = keys[pressed]
              if (next !== undefined) change(next)
              return next !== undefined
            }}
            onReset={() => change(usual)}
          />
          <div className={`flex-1 ${part}`}>{second}</div>
        </>
      )}
    </div>
  )
}
