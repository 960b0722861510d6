/*
 * Shows a logo that starts from the place handed over in the query and takes it away once its
 * flight time has passed; without such a place it renders nothing.
 */
import { useEffect, useState, type CSSProperties } from 'react'
import { Logo } from '../../../shell/Logo.tsx'
import { arrivalPoint, dropArrivalPoint } from '../logic/arrival.ts'

const FLIGHT_MS = 1860

/** Takes up the movement with which somebody came from the public website. */
export function PellArrivalMark({ query }: { query: URLSearchParams }) {
  const [from, setFrom] = useState(() => arrivalPoint(query))
  // The place is already held in state by now, as effects run after the first render.
  useEffect(dropArrivalPoint, [])
  useEffect(() => {
    if (!from) return
    const timer = setTimeout(() => setFrom(null), FLIGHT_MS)
    return () => clearTimeout(timer)
  }, [from])

  if (!from) return null
  const start = {
    '--pell-from-x': `${(from.x * 100).toFixed(1)}vw`,
    '--pell-from-y': `${(from.y * 100).toFixed(1)}vh`,
  } as CSSProperties
  return (
    <div aria-hidden className="pointer-events-none fixed inset-0 z-60 overflow-hidden">
      <div className="auth-arrival" style={start}>
        <Logo size={56} />
      </div>
    </div>
  )
}
