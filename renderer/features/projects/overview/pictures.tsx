/**
 * Holds two fixed drawings that take no data, both on a canvas of 240 by 80. They share this
 * outline style and get their colours from classes.
 */
const LINE = { fill: 'none', strokeWidth: 1.5 } as const

/** Three steps, the first of them at work and the last still to be drawn. */
export const PipelinePicture = () => (
  <svg viewBox="0 0 240 80" className="mx-auto h-full">
    <rect x="2" y="26" width="60" height="28" rx="8" {...LINE} className="fill-violet/15 stroke-violet" />
    <rect x="90" y="26" width="60" height="28" rx="8" {...LINE} className="fill-press stroke-line-strong" />
    <rect x="178" y="26" width="60" height="28" rx="8" {...LINE} strokeDasharray="4 4" className="stroke-line-strong" />
    <path d="M66 40h18m-5-4 5 4-5 4M154 40h18m-5-4 5 4-5 4" {...LINE} className="stroke-faint" />
    <path d="M14 40h36M102 40h36" strokeWidth="3" strokeLinecap="round" className="stroke-line-strong" />
  </svg>
)

/**
 * The heights of the branches. Each box starts 5 above its line and is 10 high, so 12 gives a box
 * from 7 to 17. One side is drawn and then mirrored about x = 120: the boxes run from 172 to 200
 * on the right and from 40 to 68 on the left.
 */
const BRANCHES = [12, 40, 68]

/** A thought with what grows out of it. */
export const TreePicture = () => (
  <svg viewBox="0 0 240 80" className="mx-auto h-full">
    {[1, -1].map((side) => (
      <g key={side} transform={`translate(120 0) scale(${side} 1)`}>
        {BRANCHES.map((y) => (
          <g key={y}>
            <path d={`M22 40C40 40 36 ${y} 52 ${y}M80 ${y}h14`} {...LINE} className="stroke-line-strong" />
            <rect x="52" y={y - 5} width="28" height="10" rx="5" className="fill-line-strong" />
            <circle cx="98" cy={y} r="3" className="fill-press" />
          </g>
        ))}
      </g>
    ))}
    <rect x="96" y="28" width="48" height="24" rx="12" {...LINE} className="fill-cyan/15 stroke-cyan" />
  </svg>
)
