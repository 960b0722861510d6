import { invitations, UNREACHABLE_DOMAIN } from '../people/invitations.ts'
import type { Seed } from '../server/seeds.ts'
import { daysFromNow, PEOPLE } from './ids.ts'
import { PLACES } from './plan.ts'

/** An open invitation, one that came too late and one whose mail never arrives; `/invite/<token>` leads to them. */
const seed: Seed = (cloud) => {
  for (const { workspaceId, language } of PLACES) {
    const common = { workspaceId, invitedById: PEOPLE.ada, usedAt: null }
    const invite = (name: string, roleSlug: string, days: number, domain = 'example.test') =>
      invitations(cloud).add({
        ...common,
        roleSlug,
        token: `${name}-${language}`,
        email: `${name}@${domain}`,
        expiresAt: daysFromNow(days),
      })
    invite('camille', 'member', 5)
    invite('jonas', 'viewer', -3)
    invite('sofia', 'member', 6, UNREACHABLE_DOMAIN)
  }
}
export default seed
