import type { SiteAttribution } from '../../../api/auth.ts'

const FIELDS = {
  ss_src_path: 'sourcePath',
  ss_cta: 'ctaId',
  ss_ref: 'referrerHost',
  utm_source: 'utmSource',
  utm_medium: 'utmMedium',
  utm_campaign: 'utmCampaign',
  utm_content: 'utmContent',
  utm_term: 'utmTerm',
} as const satisfies Record<string, keyof SiteAttribution>

const CARRIED = [
  'redirect',
  'ss_sid',
  'ss_src_path',
  'ss_cta',
  'ss_ref',
  'ss_consent',
  'utm_source',
  'utm_medium',
  'utm_campaign',
  'utm_content',
  'utm_term',
]

const UUID_V4 = /^[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/i

/** The visit of the public website that led here; nothing without a valid visit id. */
export function readSiteAttribution(parameters: URLSearchParams): SiteAttribution | undefined {
  const siteSessionId = parameters.get('ss_sid')?.trim() ?? ''
  if (!UUID_V4.test(siteSessionId)) return undefined
  const attribution: SiteAttribution = { siteSessionId }
  for (const [name, field] of Object.entries(FIELDS)) {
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
