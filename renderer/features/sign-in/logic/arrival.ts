import { readArrivalPoint } from '../../../core/persona.ts'
import { isPersonaSceneEnabled } from '../../../shell/PersonaOverlay.tsx'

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
