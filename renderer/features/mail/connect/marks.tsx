/*
 * Draws the small logos that tell mailboxes apart. Two marks are built by mapping over constant
 * tables of colours and shapes, and the badge picks one of them by the account's provider, with a
 * plain envelope for any other value. Every drawing is aria-hidden, so a screen reader learns the
 * provider only from text placed beside it.
 */
import { Mail } from 'lucide-react'
import type { MailAccount } from '../../../api/mail-records.ts'

/**
 * Pairs of fill and path, drawn in the 18 by 18 viewBox. The fill is also the React key, so no two
 * entries may share a colour.
 */
const GOOGLE = [
  [
    '#4285F4',
    'M17.64 9.2c0-.64-.06-1.25-.16-1.84H9v3.48h4.84a4.14 4.14 0 0 1-1.8 2.72v2.26h2.92c1.7-1.57 2.68-3.88 2.68-6.62Z',
  ],
  [
    '#34A853',
    'M9 18c2.43 0 4.47-.8 5.96-2.18l-2.92-2.26c-.8.54-1.84.86-3.04.86-2.34 0-4.32-1.58-5.03-3.7H.96v2.33A9 9 0 0 0 9 18Z',
  ],
  ['#FBBC05', 'M3.97 10.72a5.4 5.4 0 0 1 0-3.44V4.95H.96a9 9 0 0 0 0 8.1l3.01-2.33Z'],
  ['#EA4335', 'M9 3.58c1.32 0 2.5.45 3.44 1.35l2.58-2.59A9 9 0 0 0 .96 4.95l3.01 2.33C4.68 5.16 6.66 3.58 9 3.58Z'],
] as const
export const GoogleMark = () => (
  <svg width="18" height="18" viewBox="0 0 18 18" aria-hidden>
    {GOOGLE.map(([fill, path]) => (
      <path key={fill} fill={fill} d={path} />
    ))}
  </svg>
)

/**
 * Fill, x and y of each square. With sides of 7.5, the offsets 0 and 8.5 leave a gap of 1 and end
 * at 16, the edge of the viewBox.
 */
const MICROSOFT = [
  ['#F25022', 0, 0],
  ['#7FBA00', 8.5, 0],
  ['#00A4EF', 0, 8.5],
  ['#FFB900', 8.5, 8.5],
] as const
export const MicrosoftMark = () => (
  <svg width="16" height="16" viewBox="0 0 16 16" aria-hidden>
    {MICROSOFT.map(([fill, x, y]) => (
      <rect key={fill} fill={fill} x={x} y={y} width="7.5" height="7.5" />
    ))}
  </svg>
)

/** Whose mailbox it is, at a glance. */
export const MailProviderBadge = ({ provider }: Pick<MailAccount, 'provider'>) => (
  <span className="grid size-8 shrink-0 place-items-center rounded-md border border-line bg-elevated text-muted">
    {provider === 'gmail' ? (
      <GoogleMark />
    ) : provider === 'microsoft365' ? (
      <MicrosoftMark />
    ) : (
      <Mail size={16} aria-hidden />
    )}
  </span>
)
