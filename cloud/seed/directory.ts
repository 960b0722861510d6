/*
 * Creates the accounts, the organization, its two workspaces and the memberships that tie them
 * together. Accounts come first, then the organization and the workspaces that refer to it by id,
 * and last one organization membership and two workspace memberships for each name in `ROLES`.
 */
import { accounts, hashPassword, type Account } from '../server/accounts.ts'
import { memberships, organizationMembers, organizations, workspaces } from '../server/directory.ts'
import type { Seed } from '../server/seeds.ts'
import { daysFromNow, FRENCH_WORKSPACE, ORG, PEOPLE, SEED_PASSWORD, SEED_TOTP_SECRET, WORKSPACE } from './ids.ts'

const person = (id: string, name: string, more: Partial<Account> = {}): Account => ({
  id,
  name,
  email: `${id.replace('user-', '')}@acme.test`,
  language: 'en',
  pilotageRole: 'contributor',
  emailVerified: true,
  twoFactorEnabled: false,
  hasPassword: true,
  isSuperAdmin: false,
  onboardingCompletedAt: daysFromNow(-90),
  preferences: {},
  createdAt: daysFromNow(-200),
  passwordHash: hashPassword(SEED_PASSWORD),
  ...more,
})

/**
 * The keys must also be keys of PEOPLE, because the cast in the loop below hides a wrong name from
 * the compiler. Tom is absent: he has an account, but belongs to no organization or workspace
 * here.
 */
const ROLES = { ada: 'owner', lea: 'admin', marc: 'member', nora: 'member', victor: 'viewer', iris: 'member' } as const

const seed: Seed = (cloud) => {
  accounts(cloud).add(person(PEOPLE.ada, 'Ada Lindqvist', { jobTitle: 'Product lead', isSuperAdmin: true }))
  accounts(cloud).add(person(PEOPLE.lea, 'Léa Fontaine', { jobTitle: 'Designer', language: 'fr' }))
  accounts(cloud).add(person(PEOPLE.marc, 'Marc Besson', { jobTitle: 'Développeur', language: 'fr' }))
  accounts(cloud).add(person(PEOPLE.nora, 'Nora Okafor', { jobTitle: 'Engineer' }))
  accounts(cloud).add(person(PEOPLE.victor, 'Victor Hale', { jobTitle: 'Auditor' }))
  accounts(cloud).add(
    person(PEOPLE.iris, 'Iris Tanaka', {
      jobTitle: 'Security lead',
      twoFactorEnabled: true,
      twoFactor: { secret: SEED_TOTP_SECRET, backupCodes: ['QUILL-ON234'] },
    }),
  )
  accounts(cloud).add(
    person(PEOPLE.tom, 'Tom Wouters', {
      emailVerified: false,
      onboardingCompletedAt: null,
      createdAt: daysFromNow(-1),
    }),
  )

  organizations(cloud).add({
    id: ORG,
    name: 'Acme',
    slug: 'acme',
    previousSlugs: ['acme-labs'],
    ownerId: PEOPLE.ada,
    isPersonal: false,
  })
  const places = [
    { id: WORKSPACE, name: 'Studio', slug: 'default', locale: 'en' },
    { id: FRENCH_WORKSPACE, name: 'Atelier', slug: 'atelier', locale: 'fr' },
  ] as const
  for (const place of places)
    workspaces(cloud).add({
      ...place,
      organizationId: ORG,
      ownerId: PEOPLE.ada,
      isPersonal: false,
      defaultPipelineId: null,
      setupCompleted: true,
      setupDismissed: false,
    })

  for (const [name, roleSlug] of Object.entries(ROLES)) {
    const userId = PEOPLE[name as keyof typeof PEOPLE]
    // The organization knows fewer roles than a workspace. Victor is a 'member' of the
    // organization and a 'viewer' in both workspaces, while owner and admin stay the same in both.
    const role = roleSlug === 'owner' || roleSlug === 'admin' ? roleSlug : 'member'
    organizationMembers(cloud).add({ organizationId: ORG, userId, role })
    for (const { id } of places) memberships(cloud).add({ workspaceId: id, userId, roleSlug })
  }
}
export default seed
