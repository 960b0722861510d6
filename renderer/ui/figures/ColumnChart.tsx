import { useState, type PointerEvent } from 'react'
import { fadeIn } from '../behaviour/fade-in.ts'
import { hueStyle, type Hue } from '../format/hues.ts'
import { ChartTooltip } from './ChartTooltip.tsx'
import { useElementSize } from './element-size.ts'

export interface Column {
  key: string
  /** From top to bottom. */
  parts: readonly { key: string; hue: Hue; value: number }[]
  isStrong?: boolean
  /** Written on top of it. */
  figure?: string
  tip: { title: string; value: string; sub?: string | undefined }
}

interface Props {
  label: string
  columns: readonly Column[]
  /** Where a dashed line is drawn. */
  mean?: number
  /** An empty column still shows that there is one. */
  stub?: number
  /** Many thin columns, some of them empty: a line shows which one is meant. */
  hasGuide?: boolean
}

const sumOf = ({ parts }: Column) => parts.reduce((sum, { value }) => sum + value, 0)

/** Columns on one line, the highest of which fills the room. */
export function ColumnChart({ label, columns, mean = 0, stub = 0, hasGuide = false }: Props) {
  const [attach, { w }] = useElementSize()
  const [at, setAt] = useState<{ column: number; y: number } | null>(null)
  const most = Math.max(1, ...columns.map(sumOf))
  const hasFigures = columns.some(({ figure }) => figure)
  const point = (event: PointerEvent<HTMLElement>) => {
    const { left, top, width } = event.currentTarget.getBoundingClientRect()
    if (!width || !columns.length) return
    const column = Math.floor(((event.clientX - left) / width) * columns.length)
    setAt({ column: Math.min(columns.length - 1, Math.max(0, column)), y: event.clientY - top })
  }
  const pointed = at && columns[at.column]
  return (
    <div
      ref={attach}
      role="img"
      aria-label={`${label}: ${columns.map(({ tip }) => `${tip.title} ${tip.value}`).join(', ')}`}
      onPointerMove={point}
      onPointerLeave={() => setAt(null)}
      className="relative min-h-12 flex-1"
    >
      <div className={`absolute inset-x-0 bottom-0 ${hasFigures ? 'top-4' : 'top-0'}`}>
        {mean > 0 && (
          <i
            className="absolute inset-x-0 border-t border-dashed border-line-strong"
            style={{ bottom: `${Math.min(98, (mean / most) * 100)}%` }}
          />
        )}
        <div ref={fadeIn} className="flex h-full items-end">
          {columns.map((column, index) => {
            const sum = sumOf(column)
            return (
              <span
                key={column.key}
                className={`flex h-full min-w-0 flex-1 flex-col justify-end transition-opacity ${at && at.column !== index ? 'opacity-45' : ''}`}
              >
                {column.figure && (
                  <span className="relative self-center bg-surface px-1 text-2xs leading-4 text-muted tabular-nums">
                    {column.figure}
                  </span>
                )}
                <span
                  className={`flex w-3/4 max-w-8 flex-col self-center overflow-hidden rounded-t-xs ${column.isStrong === false && at?.column !== index ? 'opacity-50' : ''}`}
                  style={{ height: `${Math.max(stub, (sum / most) * 100)}%` }}
                >
                  {column.parts.map(
                    ({ key, hue, value }) =>
                      (value > 0 || sum === 0) && (
                        <i
                          key={key}
                          className="min-h-0 bg-(--hue)"
                          style={{ ...hueStyle(hue), flexGrow: value || 1 }}
                        />
                      ),
                  )}
                </span>
              </span>
            )
          })}
        </div>
      </div>
      {pointed && hasGuide && (
        <i
          className="absolute inset-y-0 border-l border-dashed border-line-strong"
          style={{ left: `${((at.column + 0.5) / columns.length) * 100}%` }}
        />
      )}
      {pointed && w > 0 && (
        <ChartTooltip
          frameW={w}
          tip={{ x: ((at.column + 0.5) / columns.length) * w, y: at.y, ...pointed.tip }}
          clampWidth={170}
        />
      )}
    </div>
  )
}
