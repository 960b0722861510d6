import { useRef, useState, type ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'
import type { KeptKey } from '../../../core/kept-keys.ts'
import { readLocalDraft, writeLocalDraft } from '../../../core/local-drafts.ts'
import { ResizeHandle } from '../../../ui/ResizeHandle.tsx'

export type PanelPosition = 'bottom' | 'right'

/** A run is read, a test is watched beside the workflow that is being written. */
const SIZES = {
  test: { least: 150, most: 800, usual: { bottom: 300, right: 480 }, first: 'bottom' },
  run: { least: 200, most: 900, usual: { bottom: 350, right: 520 }, first: 'right' },
} as const
const STEP = 20
const isNumber = (value: unknown): value is number => typeof value === 'number' && Number.isFinite(value)

/** A plain word, without quotes: so it was always kept. */
function readPosition(key: KeptKey<'localStorage'>, first: PanelPosition): PanelPosition {
  try {
    const kept = localStorage.getItem(key)
    return kept === 'right' || kept === 'bottom' ? kept : first
  } catch {
    return first
  }
}
function keepPosition(key: KeptKey<'localStorage'>, position: PanelPosition) {
  try {
    localStorage.setItem(key, position)
  } catch {
    // it stands there until the window closes
  }
}

/** Where the panel beside a graph stands, and how large it is. Each screen that has one remembers its own. */
export function usePanelDock(screen: 'test' | 'run') {
  const [positionKey, sizeKey] = [`pipeline-${screen}-panel-position`, `pipeline-${screen}-panel-size`] as const
  const { least, most, usual, first } = SIZES[screen]
  const clamp = (wanted: number) => Math.min(most, Math.max(least, wanted))
  const [position, setPosition] = useState(() => readPosition(positionKey, first))
  const [size, setSize] = useState(() => clamp(readLocalDraft('local', sizeKey, isNumber) ?? usual[first]))
  const resize = (next: number) => {
    setSize(clamp(next))
    writeLocalDraft('local', sizeKey, clamp(next))
  }
  return {
    position,
    size,
    least,
    most,
    resize,
    reset: () => resize(usual[position]),
    move(next: PanelPosition) {
      setPosition(next)
      keepPosition(positionKey, next)
      resize(usual[next])
    },
  }
}

interface Props {
  dock: Omit<ReturnType<typeof usePanelDock>, 'move'>
  /** There is room for one above the other, and for no other size. */
  isNarrow?: boolean
  /** The graph. */
  children: ReactNode
  /** Without it the graph has all the room. */
  panel: ReactNode
}

/** A graph with a panel below or beside it. However large the panel was left, the graph keeps some room. */
export function PanelDock({ dock, isNarrow = false, children, panel }: Props) {
  const t = useText()
  const { position, size, least, most, resize, reset } = dock
  const held = useRef<HTMLDivElement>(null)
  const start = useRef(0)
  const isRight = position === 'right' && !isNarrow
  const now = () => (isRight ? held.current!.offsetWidth : held.current!.offsetHeight)
  const larger = isRight ? 'ArrowLeft' : 'ArrowUp'
  const smaller = isRight ? 'ArrowRight' : 'ArrowDown'
  return (
    <div className={`flex min-h-0 min-w-0 flex-1 ${isRight ? '' : 'flex-col'}`}>
      <div className="relative flex min-h-0 min-w-0 flex-1">{children}</div>
      {panel && (
        <>
          {isNarrow ? (
            <div className="h-px shrink-0 bg-line" />
          ) : (
            <ResizeHandle
              label={t('pipelines.testRun.resizePanel')}
              axis={isRight ? 'x' : 'y'}
              value={{ now: size, min: least, max: most }}
              onStart={(at) => {
                start.current = at + now()
              }}
              onDrag={(at) => resize(start.current - at)}
              onKey={(key) => {
                if (key === larger) resize(now() + STEP)
                else if (key === smaller) resize(now() - STEP)
                else return false
                return true
              }}
              onReset={reset}
            />
          )}
          <div
            ref={held}
            style={isRight ? { width: size } : { height: isNarrow ? '55%' : size }}
            className={`min-h-0 min-w-0 shrink-0 ${isRight ? 'max-w-[calc(100%-200px)]' : 'max-h-[calc(100%-140px)]'}`}
          >
            {panel}
          </div>
        </>
      )}
    </div>
  )
}
