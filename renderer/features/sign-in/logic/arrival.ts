import { isPersonaSceneEnabled } from '../../../shell/PersonaOverlay.tsx'

const NUMBER = String.raw`(0|1(?:\.0+)?|0?\.\d{1,3})`
const POINT = new RegExp(`^${NUMBER},${NUMBER}$`)

/** Where in the window the persona left off on the public website, as shares of its size. */
export function readArrivalPoint(value: string | null) {
  const [, x, y] = POINT.exec(value?.trim() ?? '') ?? []
  return x && y ? { x: Number(x), y: Number(y) } : null
}

/** The point from which a mark flies in where the persona itself can't. */
export const arrivalPoint = (query: URLSearchParams) =>
  isPersonaSceneEnabled() || window.matchMedia('(prefers-reduced-motion: reduce)').matches
    ? null
    : readArrivalPoint(query.get('pell'))

/** It has served: the address stays clean to copy. */
export function dropArrivalPoint() {
  const url = new URL(window.location.href)
  if (!url.searchParams.has('pell')) return
  url.searchParams.delete('pell')
  window.history.replaceState(window.history.state, '', url)
}
