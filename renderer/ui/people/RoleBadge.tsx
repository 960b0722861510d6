import type { ReactNode } from 'react'
import { Badge, type BadgeVariant } from '../Badge.tsx'

/** By the name of a built-in role; every other looks like a member's. */
const ROLE_BADGE_TINTS: Record<string, BadgeVariant> = { owner: 'warning', admin: 'accent' }

interface Props {
  slug: string | null | undefined
  /** The look of a role that is none of the built-in ones. */
  other?: BadgeVariant
  children: ReactNode
}

/** The role of somebody, tinted by how much it lets them do. */
export const RoleBadge = ({ slug, other = 'default', children }: Props) => (
  <Badge variant={ROLE_BADGE_TINTS[slug ?? ''] ?? other}>{children}</Badge>
)
