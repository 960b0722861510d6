import { invitations } from '../people/invitations.ts'
import type { Seed } from '../server/seeds.ts'
import { daysFromNow, PEOPLE } from './ids.ts'
import { PLACES } from './plan.ts'

/** An open invitation and one that came too late; `/invite/<token>` leads to them. */
const seed: Seed = (cloud) => {
  for (const { workspaceId, language } of PLACES) {
    const common = { workspaceId, invitedById: PEOPLE.ada, usedAt: null }
    const invite = (name: string, roleSlug: string, days: number) =>
      invitations(cloud).add({
        ...common,
        roleSlug,
        token: `${name}-${language}`,
        email: `${name}@example.test`,
        expiresAt: daysFromNow(days),
      })
    invite('camille', 'member', 5)
    invite('jonas', 'viewer', -3)
  }
}
export default seed
