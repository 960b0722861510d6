/*
 * Draws the glass panel as three separate SVG layers over one outline: a blurred aura, the frame
 * with its lattice, and a thread of light along the edge. All three take the same props and read
 * their sizes, colours and opacities mostly from the look in q, so a caller spreads one set of
 * props over them. They share no state; each takes its own id prefix, which keeps the clips, masks
 * and filters of several panels on a page apart. Several elements repeat their base values in data
 * attributes.
 */
import { useId } from 'react'
import type { FairyPanelLook, FairyPanelState } from './looks.ts'
import './persona.css'
import { BOX, petalPath, QUARTER_ANGLES } from './paths.ts'

interface Layer {
  /** Which quarter: it turns the lattice, and chooses the petal. */
  i: number
  /**
   * The look that belongs to etatId; the two must be passed as a pair.
   */
  q: FairyPanelLook
  etatId: FairyPanelState
  /** What the panel is cut to; the petal of its quarter unless said. */
  chemin?: string
  /**
   * The size in pixels, which is also the viewBox. A chemin of one's own must be drawn in these
   * coordinates, so the two are given together.
   */
  boite?: readonly [width: number, height: number]
  /** One facet instead of four. */
  isPlain?: boolean
}

const SQUARE: readonly [number, number] = [BOX, BOX]
/** Four facets of a broken glass, in a box of 360. */
const FACETS = [
  { points: '0,0 214,0 156,148 0,196', turn: 18, tint: '76,81,191' },
  { points: '214,0 360,0 360,168 156,148', turn: -27, tint: '124,92,246' },
  { points: '0,196 156,148 208,360 0,360', turn: 64, tint: '49,46,129' },
  { points: '156,148 360,168 360,360 208,360', turn: -49, tint: '91,98,255' },
]
/**
 * One facet over the whole box. Its lattice is turned by q.grilleAngle instead of the turn given
 * here.
 */
const PLAIN = [{ points: '0,0 360,0 360,360 0,360', turn: 0, tint: '76,81,191' }]
/**
 * The ten pieces that make up one run of the thread, so that each can have its own opacity.
 */
const SEGMENTS = Array.from({ length: 10 }, (_, at) => at)

/**
 * Stretches the points from the box of 360 to the given one, each axis by itself. For 180 by 36,
 * '214,0' becomes '107.0,0.0' and '156,148' becomes '78.0,14.8'. Neighbouring facets name the same
 * corners and are rounded alike, so no gap opens between them.
 */
const scaleTo = (points: string, [width, height]: readonly [number, number]) =>
  points
    .split(' ')
    .map((pair) => {
      const [x = 0, y = 0] = pair.split(',').map(Number)
      return `${((x * width) / 360).toFixed(1)},${((y * height) / 360).toFixed(1)}`
    })
    .join(' ')

/**
 * A repeating tile of white lines. It is used as the fill of a mask, where white lets the gradient
 * through and the empty parts hide it, so the colour of the lattice comes from the frame and not
 * from here.
 */
function Lattice({ id, q, turn }: { id: string; q: FairyPanelLook; turn: number }) {
  // Four cells to a tile: with a cell of 10 the tile is 40, the fine lines lie at 10, 20 and 30,
  // and the broad and the main line share 0.
  const tile = q.cellule * 4
  // One path for both directions: a vertical and a horizontal line at the same distance from the
  // tile's corner.
  const line = (at: number, width: number, opacity: number) => (
    <path key={`${at} ${width}`} d={`M${at} 0V${tile}M0 ${at}H${tile}`} strokeWidth={width} strokeOpacity={opacity} />
  )
  return (
    <pattern
      id={id}
      data-treillis={turn}
      width={tile}
      height={tile}
      patternUnits="userSpaceOnUse"
      patternTransform={`rotate(${turn})`}
    >
      <g stroke="#fff">
        {[1, 2, 3].map((at) => line(at * q.cellule, q.finesLargeur, q.finesOpacite))}
        {line(0, q.haloLargeur, q.haloOpacite)}
        {line(0, q.maitresseLargeur, q.maitresseOpacite)}
      </g>
    </pattern>
  )
}

/** The glass with its lattice, and its outline. */
export function FairyPanelFrame({ i, q, etatId, chemin = petalPath(i), boite = SQUARE, isPlain = false }: Layer) {
  // Every definition below adds its own word to this id, and the facets their number as well. A
  // url that names one must be changed together with it.
  const id = useId()
  const [width, height] = boite
  const facets = isPlain ? PLAIN : FACETS
  const angle = (q.degradeAngle * Math.PI) / 180
  // Half the gradient's way, laid off from the middle to both sides. At an angle of 0 and a width
  // of 200, dx is 100 and dy is 0, so it runs from x 0 to x 200 at mid height.
  const [dx, dy] = [(Math.cos(angle) * width) / 2, (Math.sin(angle) * height) / 2]
  const all = { width, height }
  // Painted from back to front. Inside the clip come the dark ground, the heart, and then for each
  // facet its tint, its rippled lattice and its edges. The outline follows outside the clip, so
  // that its outer half and its glow are not cut off. Each facet has a ripple of its own, as the
  // seed adds 7 per quarter and 3 per facet: a graine of 5 gives 18 for quarter 1, facet 2. The
  // facet's clip lies around the ripple, so shifted lines cannot spill into the neighbour.
  return (
    <svg {...all} viewBox={`0 0 ${width} ${height}`} data-etat={etatId} aria-hidden className="pell-panel">
      <defs>
        <clipPath id={`${id}clip`}>
          <path d={chemin} />
        </clipPath>
        <linearGradient
          id={`${id}fil`}
          gradientUnits="userSpaceOnUse"
          x1={width / 2 - dx}
          y1={height / 2 - dy}
          x2={width / 2 + dx}
          y2={height / 2 + dy}
        >
          <stop stopColor={q.couleurFine} />
          <stop offset={q.degradePos} stopColor={q.couleurMedian} />
          <stop offset="1" stopColor={q.couleurClaire} />
        </linearGradient>
        <radialGradient id={`${id}coeur`}>
          <stop offset={`${q.coeurRayon * 0.42}%`} stopColor={q.coeurCouleur} stopOpacity={q.coeurOpacite} />
          <stop offset={`${q.coeurRayon * 0.72}%`} stopColor={q.coeurCouleur} stopOpacity={q.coeurOpacite * 0.38} />
          <stop offset={`${q.coeurRayon}%`} stopColor={q.coeurCouleur} stopOpacity={0} />
        </radialGradient>
        {q.glintActif && (
          <linearGradient
            id={`${id}glint`}
            data-glint={q.glintAngle}
            gradientUnits="userSpaceOnUse"
            x1={width / 2 - q.glintLargeur}
            y1={height / 2}
            x2={width / 2 + q.glintLargeur}
            y2={height / 2}
          >
            <stop stopColor={q.glintCouleur} stopOpacity={0} />
            <stop offset="0.5" stopColor={q.glintCouleur} stopOpacity={q.glintOpacite} />
            <stop offset="1" stopColor={q.glintCouleur} stopOpacity={0} />
          </linearGradient>
        )}
        <filter id={`${id}glow`} filterUnits="userSpaceOnUse" x={-40} y={-40} width={width + 80} height={height + 80}>
          <feGaussianBlur stdDeviation={q.lueurRayon} />
        </filter>
        {facets.map(({ points, turn }, facet) => (
          <g key={points}>
            <clipPath id={`${id}facet${facet}`}>
              <polygon points={scaleTo(points, boite)} />
            </clipPath>
            <Lattice id={`${id}lattice${facet}`} q={q} turn={isPlain ? q.grilleAngle : turn + QUARTER_ANGLES[i % 4]!} />
            <mask id={`${id}mask${facet}`}>
              <rect {...all} fill={`url(#${id}lattice${facet})`} />
            </mask>
            <filter id={`${id}ripple${facet}`} filterUnits="userSpaceOnUse" x={0} y={0} {...all}>
              <feTurbulence
                type="fractalNoise"
                baseFrequency={q.ondeFreq}
                numOctaves={1}
                seed={q.graine + 7 * i + 3 * facet}
              />
              <feDisplacementMap
                data-onde={q.ondeAmpl}
                in="SourceGraphic"
                scale={q.ondeAmpl}
                xChannelSelector="R"
                yChannelSelector="G"
              />
            </filter>
          </g>
        ))}
      </defs>
      <g clipPath={`url(#${id}clip)`}>
        <rect {...all} fill={`rgba(8,7,22,${q.fondAlpha})`} />
        <rect {...all} fill={`url(#${id}coeur)`} />
        {facets.map(({ points, tint }, facet) => (
          <g key={points}>
            <g clipPath={`url(#${id}facet${facet})`}>
              <polygon points={scaleTo(points, boite)} fill={`rgba(${tint},${q.teinteAlpha})`} />
              <g filter={`url(#${id}ripple${facet})`}>
                <rect {...all} fill={`url(#${id}fil)`} mask={`url(#${id}mask${facet})`} />
                {q.glintActif && <rect {...all} fill={`url(#${id}glint)`} mask={`url(#${id}mask${facet})`} />}
              </g>
            </g>
            {!isPlain && (
              <g fill="none">
                <polygon
                  points={scaleTo(points, boite)}
                  stroke={q.areteCouleur}
                  strokeWidth={q.areteHaloLargeur}
                  strokeOpacity={q.areteHaloOpacite}
                />
                <polygon
                  points={scaleTo(points, boite)}
                  stroke={q.couleurClaire}
                  strokeWidth={q.areteFilLargeur}
                  strokeOpacity={q.areteFilOpacite}
                />
              </g>
            )}
          </g>
        ))}
      </g>
      <g fill="none">
        {q.lueurRayon > 0 && (
          <path
            d={chemin}
            stroke={q.lueurCouleur}
            strokeWidth={q.lueurLargeur}
            strokeOpacity={q.lueurOpacite * q.contourOpacite}
            filter={`url(#${id}glow)`}
          />
        )}
        <path d={chemin} stroke={`url(#${id}fil)`} strokeWidth={q.contourLargeur} strokeOpacity={q.contourOpacite} />
        {q.contourCoeurLargeur > 0 && (
          <path
            d={chemin}
            stroke={q.contourCoeurCouleur}
            strokeWidth={q.contourCoeurLargeur}
            strokeOpacity={q.contourCoeurOpacite * q.contourOpacite}
          />
        )}
      </g>
    </svg>
  )
}

/** The light around it. */
export function FairyPanelAura({ i, q, etatId, chemin = petalPath(i), boite = SQUARE }: Layer) {
  const id = useId()
  const [width, height] = boite
  // Only after useId, since hooks must run in the same order in every render.
  if (q.auraRayon <= 0) return null
  // Room for the blur, 100 on every side: a width of 160 is covered from -100 to 260. Light that
  // reaches further is cut off straight.
  const around = { filterUnits: 'userSpaceOnUse', x: -100, y: -100, width: width + 200, height: height + 200 } as const
  // The outline is stroked twice, and no clip holds it, so the light falls inwards as well as
  // outwards. The far stroke has 3.2 times the blur and 2.4 times the width: a radius of 10
  // becomes 32, a width of 5 becomes 12. It is left out when auraLointaine is 0.
  return (
    <svg
      width={width}
      height={height}
      viewBox={`0 0 ${width} ${height}`}
      data-etat={etatId}
      aria-hidden
      className="pell-panel"
    >
      <filter id={`${id}near`} {...around}>
        <feGaussianBlur stdDeviation={q.auraRayon} />
      </filter>
      <filter id={`${id}far`} {...around}>
        <feGaussianBlur stdDeviation={q.auraRayon * 3.2} />
      </filter>
      <g fill="none" stroke={q.auraCouleur}>
        <path d={chemin} strokeWidth={q.auraLargeur} strokeOpacity={q.auraOpacite} filter={`url(#${id}near)`} />
        {q.auraLointaine > 0 && (
          <path
            d={chemin}
            strokeWidth={q.auraLargeur * 2.4}
            strokeOpacity={q.auraOpacite * q.auraLointaine}
            filter={`url(#${id}far)`}
          />
        )}
      </g>
    </svg>
  )
}

/** Each quarter twinkles at its own moment. */
const jitter = (quarter: number) => {
  // The fraction of a large sine, from 0 up to but not including 1. It looks random but is the
  // same in every render, so nothing jumps. The added 1 keeps quarter 0 from giving the sine of 0.
  const value = Math.sin((quarter + 1) * 12.9898) * 43_758.5453
  // Rounding down also brings a negative value into the range: -0.25 becomes 0.75.
  return value - Math.floor(value)
}

/** Light that runs along its outline. */
export function FairyPanelThread({ i, q, etatId, chemin = petalPath(i), boite = SQUARE }: Layer) {
  const id = useId()
  const [width, height] = boite
  if (!q.filActif) return null
  // Lengths are in thousandths of the outline, because pathLength is set to 1000 whatever its real
  // size. A filLongueur of 200 gives ten pieces of 20.
  const dash = q.filLongueur / 10
  // Each piece repeats filNombre times around the outline and starts one dash after the piece
  // before. With a dash of 20 and two runs the gap is 480, and piece 3 starts at 60. The sine
  // makes a run bright in the middle and faint at its ends: with a filDegrade of 1, about 0.99
  // against 0.16. Keep filLongueur below 1000 / filNombre, or the runs overlap.
  const segments = (stroke: string, strokeWidth: number) =>
    SEGMENTS.map((at) => (
      <path
        key={at}
        d={chemin}
        pathLength={1000}
        data-segment={at * dash}
        strokeDasharray={`${dash} ${1000 / q.filNombre - dash}`}
        strokeDashoffset={-at * dash}
        strokeOpacity={1 - q.filDegrade * (1 - Math.sin(((at + 0.5) / 10) * Math.PI))}
        stroke={stroke}
        strokeWidth={strokeWidth}
      />
    ))
  // A blurred halo, free to spill over the edge, and above it the thread itself, clipped to the
  // outline. The clip removes the outer half of a stroke, hence the doubled width: a filLargeur of
  // 2 is stroked as 4 and shows 2.
  return (
    <svg
      width={width}
      height={height}
      viewBox={`0 0 ${width} ${height}`}
      data-etat={etatId}
      aria-hidden
      className="pell-panel"
    >
      <clipPath id={`${id}clip`}>
        <path d={chemin} />
      </clipPath>
      <filter id={`${id}halo`} filterUnits="userSpaceOnUse" x={-20} y={-20} width={width + 40} height={height + 40}>
        <feGaussianBlur stdDeviation={q.filFlou} />
      </filter>
      <g fill="none" data-decal={jitter(i)}>
        <g opacity={q.filOpacite * 0.75} filter={`url(#${id}halo)`}>
          {segments(q.filHaloCouleur, q.filHaloLargeur)}
        </g>
        <g opacity={q.filOpacite} clipPath={`url(#${id}clip)`}>
          {segments(q.filCouleur, q.filLargeur * 2)}
        </g>
      </g>
    </svg>
  )
}
