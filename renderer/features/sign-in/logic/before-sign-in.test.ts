/*
 * Checks what is kept and told before sign-in: the pending redirect, the visit read from the
 * query, and the beacon to the website. The tests share the browser's storage, clock and fetch,
 * which are put back after each. The set of stages already told lives in the beacon's module and
 * isn't reset, so the last test counts on no earlier one having sent a beacon.
 */
import { afterEach, expect, it, vi } from 'vitest'
import { savePendingAuthRedirect, takePendingAuthRedirect } from './pending-redirect.ts'
import { readSiteAttribution, withAuthLinkParams } from './site-attribution.ts'
import { sendJourneyBeacon } from './site-journey.ts'

const VISIT = '8f14e45f-ceea-4e0b-8d3c-2b1a5e6f7a8b'
/**
 * Differs from VISIT only in the version digit, 1 in place of 4, which the pattern for visit ids
 * refuses.
 */
const FIRST_VERSION = '8f14e45f-ceea-1e0b-8d3c-2b1a5e6f7a8b'

afterEach(() => {
  vi.useRealTimers()
  vi.restoreAllMocks()
  localStorage.clear()
})

it('remembers once, for an hour, where the person was going', () => {
  vi.useFakeTimers()
  const saved = (value: string, minutes = 0) => {
    savePendingAuthRedirect(value)
    vi.advanceTimersByTime(minutes * 60_000)
    return takePendingAuthRedirect()
  }
  expect([saved('/settings?tab=a'), takePendingAuthRedirect()]).toEqual(['/settings?tab=a', null])
  // The fake clock moves Date.now too, so 61 minutes exceed the life of 60.
  expect(saved('/settings', 61)).toBeNull()
  savePendingAuthRedirect('/settings')
  expect(saved('/')).toBeNull()
  // Written straight to storage, because saving would already have filtered this address; so the
  // check on taking is tested.
  localStorage.setItem('quillon_pending_auth_redirect', `{"redirect":"//elsewhere.test","at":${Date.now()}}`)
  expect(takePendingAuthRedirect()).toBeNull()
})

it('reads the visit that led here, and carries it along the links', () => {
  const parameters = new URLSearchParams({ ss_sid: VISIT, utm_source: ' news ', utm_term: ' ', other: 'x' })
  expect(readSiteAttribution(parameters)).toEqual({ siteSessionId: VISIT, utmSource: 'news' })
  expect(readSiteAttribution(new URLSearchParams({ ss_sid: FIRST_VERSION, utm_source: 'news' }))).toBeUndefined()
  // Links carry the raw values, spaces as plus signs, while reading trims them and drops the blank
  // one.
  expect(withAuthLinkParams('/register', parameters)).toBe(`/register?ss_sid=${VISIT}&utm_source=+news+&utm_term=+`)
  expect(withAuthLinkParams('/register', new URLSearchParams({ other: 'x' }))).toBe('/register')
})

it('tells the website only with consent, once a stage, and again after a failure', async () => {
  let ok = true
  const fetch = vi.spyOn(window, 'fetch').mockImplementation(async () => new Response(null, { status: ok ? 204 : 500 }))
  const query = (consent: string) => `?ss_sid=${VISIT}&ss_consent=${consent}`
  expect(sendJourneyBeacon('app_arrival', '/login', query('none'))).toBe(false)
  expect(sendJourneyBeacon('app_arrival', '/login', query('analytics'))).toBe(true)
  expect(sendJourneyBeacon('app_arrival', '/login', query('analytics'))).toBe(false)
  ok = false
  expect(sendJourneyBeacon('registration_view', '/register', query('analytics'))).toBe(true)
  // Lets the failed reply be handled, which forgets the stage and allows the next call to send.
  await new Promise((done) => setTimeout(done))
  expect(sendJourneyBeacon('registration_view', '/register', query('analytics'))).toBe(true)
  expect(fetch).toHaveBeenCalledTimes(3)
})
