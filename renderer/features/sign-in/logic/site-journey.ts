import { useEffect } from 'react'
import { CLOUD_API_BASE_URL } from '../../../core/cloud-address.ts'
import { readSiteAttribution } from './site-attribution.ts'

export type JourneyStage = 'app_arrival' | 'registration_view'

/** What this page has told already: visit and stage. A failed telling is forgotten, so that it can be repeated. */
const told = new Set<string>()

/** Tells the public website how far its visitor came, if the visitor agreed to that. */
export function sendJourneyBeacon(stage: JourneyStage, path: string, query: string): boolean {
  const parameters = new URLSearchParams(query)
  const visit = parameters.get('ss_consent') === 'analytics' ? readSiteAttribution(parameters) : undefined
  if (!visit) return false
  const { siteSessionId } = visit
  const key = `${siteSessionId}|${stage}`
  if (told.has(key)) return false
  told.add(key)
  fetch(`${CLOUD_API_BASE_URL}/public/site/journey`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ siteSessionId, stage, path, analyticsConsent: true }),
    credentials: 'omit',
    keepalive: true,
  }).then(
    ({ ok }) => ok || told.delete(key),
    () => told.delete(key),
  )
  return true
}

interface Visitor {
  loading: boolean
  isAuthenticated: boolean
  isDesktop: boolean
  hasTwoFactorChallenge: boolean
}

const isNewcomer = (visitor: Visitor | undefined) =>
  visitor !== undefined &&
  !(visitor.loading || visitor.isAuthenticated || visitor.isDesktop || visitor.hasTwoFactorChallenge)

export function useSiteJourney(path: string, query: string, visitor?: Visitor) {
  const seesRegistration = path === '/register' && isNewcomer(visitor)
  useEffect(() => {
    sendJourneyBeacon('app_arrival', path, query)
    if (seesRegistration) sendJourneyBeacon('registration_view', path, query)
  }, [path, query, seesRegistration])
}
