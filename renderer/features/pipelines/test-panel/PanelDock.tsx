import { useRef, useState, type ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'
import type { KeptKey } from '../../../core/kept-keys.ts'
import { readLocalDraft, writeLocalDraft } from '../../../core/local-drafts.ts'
import { ResizeHandle } from '../../../ui/ResizeHandle.tsx'

export type PanelPosition = 'bottom' | 'right'

const LEAST = 150
const MOST = 800
const USUAL = { bottom: 300, right: 480 }
const STEP = 20
const clamp = (size: number) => Math.min(MOST, Math.max(LEAST, size))
const isNumber = (value: unknown): value is number => typeof value === 'number' && Number.isFinite(value)

/** A plain word, without quotes: so it was always kept. */
function readPosition(key: KeptKey<'localStorage'>): PanelPosition {
  try {
    return localStorage.getItem(key) === 'right' ? 'right' : 'bottom'
  } catch {
    return 'bottom'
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
  const [position, setPosition] = useState(() => readPosition(positionKey))
  const [size, setSize] = useState(() => clamp(readLocalDraft('local', sizeKey, isNumber) ?? USUAL.bottom))
  const resize = (next: number) => {
    setSize(clamp(next))
    writeLocalDraft('local', sizeKey, clamp(next))
  }
  return {
    position,
    size,
    resize,
    reset: () => resize(USUAL[position]),
    move(next: PanelPosition) {
      setPosition(next)
      keepPosition(positionKey, next)
      resize(USUAL[next])
    },
  }
}

interface Props {
  dock: Pick<ReturnType<typeof usePanelDock>, 'position' | 'size' | 'resize' | 'reset'>
  /** The graph. */
  children: ReactNode
  /** Without it the graph has all the room. */
  panel: ReactNode
}

/** A graph with a panel below or beside it. However large the panel was left, the graph keeps some room. */
export function PanelDock({ dock, children, panel }: Props) {
  const t = useText()
  const { position, size, resize, reset } = dock
  const held = useRef<HTMLDivElement>(null)
  const start = useRef(0)
  const isRight = position === 'right'
  const now = () => (isRight ? held.current!.offsetWidth : held.current!.offsetHeight)
  const larger = isRight ? 'ArrowLeft' : 'ArrowUp'
  const smaller = isRight ? 'ArrowRight' : 'ArrowDown'
  return (
    <div className={`flex min-h-0 min-w-0 flex-1 ${isRight ? '' : 'flex-col'}`}>
      <div className="relative flex min-h-0 min-w-0 flex-1">{children}</div>
      {panel && (
        <>
          <ResizeHandle
            label={t('pipelines.testRun.resizePanel')}
            axis={isRight ? 'x' : 'y'}
            value={{ now: size, min: LEAST, max: MOST }}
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
          <div
            ref={held}
            style={isRight ? { width: size } : { height: size }}
            className={`min-h-0 min-w-0 shrink-0 ${isRight ? 'max-w-[calc(100%-200px)]' : 'max-h-[calc(100%-140px)]'}`}
          >
            {panel}
          </div>
        </>
      )}
    </div>
  )
}
