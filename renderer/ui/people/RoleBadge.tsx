import type { ReactNode } from 'react'
import { Badge, type BadgeVariant } from '../Badge.tsx'

/** By the name of a built-in role; every other looks like a member's. */
const ROLE_BADGE_TINTS: Record<string, BadgeVariant> = { owner: 'warning', admin: 'accent' }

interface Props {
  slug: string | null | undefined
  children: ReactNode
}

/** The role of somebody, tinted by how much it lets them do. */
export const RoleBadge = ({ slug, children }: Props) => (
  <Badge variant={ROLE_BADGE_TINTS[slug ?? ''] ?? 'default'}>{children}</Badge>
)
