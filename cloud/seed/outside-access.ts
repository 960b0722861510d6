/*
 * Sows what lets outside programs reach an account: consent requests, API tokens of Ada, and
 * connections of clients to each workspace. The variants cover open, expired, revoked and unused
 * entries. Dates are relative to the present day, so an entry keeps its state whenever the seed
 * runs.
 */
import { API_TOKEN_SCOPES, type ApiTokenScope } from '../../renderer/api/api-tokens.ts'
import { apiTokens, consentRequests, mcpConnections } from '../people/outside-access.ts'
import type { Seed } from '../server/seeds.ts'
import { agentUserId } from './agents.ts'
import { daysFromNow, PEOPLE } from './ids.ts'
import { PLACES } from './plan.ts'

const READING = API_TOKEN_SCOPES.filter((scope) => scope.endsWith(':read'))
const PROJECTS: ApiTokenScope[] = ['projects:read', 'projects:write']

/** Requests of an outside program: `/oauth/authorize?request=consent-open`. */
const sow: Seed = (cloud) => {
  // Shared by both requests, which differ in id and expiry alone.
  const asked = {
    clientName: 'Northstar Editor',
    scopes: ['projects:read', 'projects:write', 'offline_access'],
    state: 'n1',
  }
  consentRequests(cloud).add({ ...asked, id: 'consent-open', expiresAt: daysFromNow(1) })
  consentRequests(cloud).add({ ...asked, id: 'consent-expired', expiresAt: daysFromNow(-1) })

  // In order: in use with an expiry, unlimited and unused, expired, revoked. Old laptop was last
  // used 14 days ago, two days before it ran out.
  const tokens = [
    { name: 'Nightly export', scopes: READING, expiresAt: daysFromNow(60), lastUsedAt: daysFromNow(-1, 3) },
    { name: 'My scripts', scopes: [...API_TOKEN_SCOPES], expiresAt: null, lastUsedAt: null },
    { name: 'Old laptop', scopes: PROJECTS, expiresAt: daysFromNow(-12), lastUsedAt: daysFromNow(-14) },
    { name: 'Trial', scopes: PROJECTS, expiresAt: null, lastUsedAt: null, revokedAt: daysFromNow(-30) },
  ]
  // The position spaces the creation dates nine days apart, from 40 to 67 days ago, which puts
  // them before the uses and the revocation above.
  for (const [at, token] of tokens.entries())
    apiTokens(cloud).add({
      ...token,
      userId: PEOPLE.ada,
      tokenPrefix: `qtk_${(7_654_321 * (at + 3)).toString(16).slice(0, 8)}`,
      createdAt: daysFromNow(-40 - at * 9),
    })

  for (const place of PLACES) {
    // The extra fields are spread last, so they can override the defaults; the revoked connection
    // below replaces the active status that way.
    const add = (clientName: string, authorId: string, identities: string[], more: object = {}) =>
      mcpConnections(cloud).add({
        workspaceId: place.workspaceId,
        clientName,
        authorId,
        identities,
        status: 'active',
        scopes: ['projects:read', 'pilotage:read'],
        createdAt: daysFromNow(-21),
        ...more,
      })
    add('Northstar Editor', PEOPLE.ada, [PEOPLE.ada, agentUserId(place, 'quill')], { lastUsedAt: daysFromNow(0, 7) })
    add('Terminal helper', PEOPLE.marc, [PEOPLE.marc, agentUserId(place, 'compass')])
    add('Old notebook', PEOPLE.ada, [PEOPLE.ada], { status: 'revoked', revokedAt: daysFromNow(-3) })
  }
}
export default sow
