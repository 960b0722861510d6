import { isSame } from '../../../core/is-same.ts'
import type { CockpitLayout, CockpitView } from '../../../api/cockpit-views.ts'

/** A view's layout in layers: what the cloud has, and over it what it has not confirmed yet. */
export interface Layers {
  /** Comes from the same answer as its token, always: a later token would let a save cover a colleague's work. */
  layout: CockpitLayout
  updatedAt: string
  /** Layouts sent over that one without an answer: the cloud may have taken one of them. */
  sent: CockpitLayout[]
  /** What the person sees and the cloud has not confirmed. */
  mine?: CockpitLayout | undefined
}

type Answer = Pick<CockpitView, 'layout' | 'updatedAt'>

const EMPTY: CockpitLayout = { items: [] }

export const layersOf = ({ layout = EMPTY, updatedAt }: Answer): Layers => ({ layout, updatedAt, sent: [] })

/**
 * Nobody else has changed the layout: the token is still the same, or only a name or the like gave it a new one. Where
 * something was sent without an answer, the old layout is no proof: a colleague may have taken it back.
 */
const isUntouched = (layers: Layers, { layout = EMPTY, updatedAt }: Answer) =>
  updatedAt === layers.updatedAt ||
  (layers.sent.length ? layers.sent : [layers.layout]).some((one) => isSame(one, layout))

function accept(layers: Layers, { layout = EMPTY, updatedAt }: Answer): Layers {
  // Equal content stays the same object, so that nothing is drawn again.
  const twin = [layers.mine, layers.layout, ...layers.sent].find((one) => isSame(one, layout))
  // With a new token, whatever was sent with the old one can't arrive any more.
  return { ...layers, layout: twin ?? layout, updatedAt, sent: updatedAt === layers.updatedAt ? layers.sent : [] }
}

/** The cloud has taken this layout; the person may have gone on meanwhile. */
export const confirm = (layers: Layers, saved: CockpitLayout, answer: Answer): Layers => ({
  ...accept(layers, answer),
  mine: layers.mine === saved ? undefined : layers.mine,
})

/** An answer to something else brings the layout along. Unsaved work keeps the token that it was made over. */
export const hear = (layers: Layers, answer: Answer): Layers =>
  layers.mine && !isUntouched(layers, answer) ? layers : accept(layers, answer)

/** The cloud was asked how things stand. A colleague's layout takes the place of unsaved work, which is handed out. */
export function settle(layers: Layers, answer: Answer): { layers: Layers; lost?: CockpitLayout | undefined } {
  const { mine } = layers
  const next = accept(layers, answer)
  if (mine && !isSame(mine, next.layout) && isUntouched(layers, answer)) return { layers: next }
  const lost = isSame(mine, next.layout) ? undefined : mine
  return { layers: { ...next, mine: undefined }, lost }
}
