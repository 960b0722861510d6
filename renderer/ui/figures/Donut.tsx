import { hueStyle } from '../format/hues.ts'
import { formatNumber } from '../format/number-format.ts'
import { groupHue } from './group-hues.ts'

interface Slice {
  key: string
  name: string
  value: number
}

const RADIUS = 37.5
const ROUND = 2 * Math.PI * RADIUS
const GAP = (2 / 360) * ROUND

/** Where each part begins and how long it is, with a gap between them. */
function arcsOf(slices: readonly Slice[], total: number) {
  const arcs = []
  let from = 0
  const isWhole = slices.filter(({ value }) => value > 0).length < 2
  for (const [at, { key, name, value }] of slices.entries()) {
    const length = (value / Math.max(1, total)) * ROUND
    if (value > 0)
      arcs.push({ key, name, value, from, hue: groupHue(at), drawn: isWhole ? length : Math.max(0.5, length - GAP) })
    from += length
  }
  return arcs
}

/** Parts of a whole, with the whole in the middle. The legend beside it has the same in words. */
export function Donut({ slices, total, caption }: { slices: readonly Slice[]; total: number; caption: string }) {
  return (
    <span className="relative grid min-h-0 max-w-40 flex-1 place-items-center self-stretch">
      <svg viewBox="0 0 100 100" aria-hidden className="absolute inset-0 size-full -rotate-90">
        {arcsOf(slices, total).map(({ key, name, value, from, hue, drawn }) => (
          <circle
            key={key}
            cx={50}
            cy={50}
            r={RADIUS}
            fill="none"
            strokeWidth={13}
            style={hueStyle(hue)}
            stroke="var(--hue)"
            strokeDasharray={`${drawn} ${ROUND - drawn}`}
            strokeDashoffset={-from}
          >
            <title>{`${name}: ${formatNumber(value)}`}</title>
          </circle>
        ))}
      </svg>
      <span className="grid justify-items-center">
        <span className="font-figure text-lg leading-6 font-bold tabular-nums">{formatNumber(total)}</span>
        <span className="text-2xs text-muted uppercase">{caption}</span>
      </span>
    </span>
  )
}
