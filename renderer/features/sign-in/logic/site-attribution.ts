import { ATTRIBUTION_PARAMETERS, type SiteAttribution } from '../../../api/auth.ts'

const CARRIED = ['redirect', 'ss_sid', 'ss_consent', ...Object.keys(ATTRIBUTION_PARAMETERS)]

const UUID_V4 = /^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/i

/** The visit of the public website that led here; nothing without a valid visit id. */
export function readSiteAttribution(parameters: URLSearchParams): SiteAttribution | undefined {
  const siteSessionId = parameters.get('ss_sid')?.trim() ?? ''
  if (!UUID_V4.test(siteSessionId)) return undefined
  const attribution: SiteAttribution = { siteSessionId }
  for (const [name, field] of Object.entries(ATTRIBUTION_PARAMETERS)) {
    const value = parameters.get(name)?.trim()
    if (value) attribution[field] = value
  }
  return attribution
}

/** A link between the pages before sign-in: the way on and the visit go along. */
export function withAuthLinkParams(path: string, parameters: URLSearchParams): string {
  const carried = new URLSearchParams()
  for (const name of CARRIED) {
    const value = parameters.get(name)
    if (value) carried.set(name, value)
  }
  return carried.size ? `${path}?${carried}` : path
}
