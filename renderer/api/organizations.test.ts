/*
 * Checks the requests of the organization and workspace calls, the error for adding somebody who
 * needs an invitation, and how stored interface preferences are read. Most requests are proved by
 * tables that pair a route with the call that should produce it. Tests outside the tables first
 * set a reply with `answer`, then make the call and look at `sent` or at the error. The preference
 * tests need no request at all.
 */
import { describe, expect, it, vi } from 'vitest'
import { text } from '../core/i18n.ts'
import { MemberNeedsInvitationError } from './errors.ts'
import * as organizations from './organizations.ts'
import { answer, AT, fakeCloud, proveRoutes, sent } from '../../tests/support/api-calls.ts'
import { DEFAULT_WORKSPACE_UI_PREFERENCES, isWorkspaceModuleVisible } from './workspace-preferences.ts'
import { normalizeWorkspaceUiPreferences } from './workspace-preferences.ts'
import * as workspaces from './workspaces.ts'

/**
 * Spread into the two role changes, which give their caller nothing back.
 */
const nothing = { gives: undefined }
/**
 * The reply holds a single preference, and the expected result is the full set of defaults with
 * that one laid over it. Reading and updating share this, so both have to complete a partial
 * answer.
 */
const preferences = { reply: { showTeam: false }, gives: { ...DEFAULT_WORKSPACE_UI_PREFERENCES, showTeam: false } }

describe('organizations', () => {
  // A row holds the method and address, the call, the message key for a failure, and what the
  // body, the reply or the result should be. Adding a member passes no role here, so the expected
  // body also proves the default 'member'.
  proveRoutes([
    [
      'POST /organizations',
      () => organizations.createOrganization('A', 'a'),
      'api.organizations.createError',
      { body: { name: 'A', slug: 'a' } },
    ],
    [
      'PATCH /organizations/acme',
      () => organizations.renameOrganization('acme', 'A'),
      'api.organizations.renameError',
      { body: { name: 'A' } },
    ],
    [
      'PATCH /organizations/acme/slug',
      () => organizations.changeOrganizationSlug('acme', 'a'),
      'api.organizations.changeSlugError',
      { body: { slug: 'a' } },
    ],
    [
      'POST /organizations/acme/members',
      () => organizations.addOrganizationMember('acme', 'a@b'),
      'api.organizations.addMemberError',
      { body: { email: 'a@b', role: 'member' } },
    ],
    [
      'PATCH /organizations/acme/members/u',
      () => organizations.updateOrganizationMemberRole('acme', 'u', 'admin'),
      'api.organizations.updateMemberRoleError',
      { body: { role: 'admin' }, ...nothing },
    ],
  ])
})

// `{ws}` is the address of the workspace that AT names.
describe('workspaces', () => {
  // Several rows fix a default or an omission: an empty `role` is missing from the body beside
  // `roleId`, an invitation without a role asks for 'member', resending posts an empty object, and
  // activity starts at page 0 with 15 entries.
  proveRoutes([
    [
      'POST /orgs/acme/workspaces',
      () => workspaces.createWorkspace('acme', { name: 'A', slug: 'a', setupMode: 'assisted' }),
      'api.workspaces.createError',
      { body: { name: 'A', slug: 'a', setupMode: 'assisted' } },
    ],
    [
      'PATCH {ws}',
      () => workspaces.updateWorkspace(...AT, { locale: 'fr' }),
      'api.workspaces.updateError',
      { body: { locale: 'fr' } },
    ],
    [
      'GET {ws}/me/ui-preferences',
      () => workspaces.getWorkspaceUiPreferences(...AT),
      'api.workspaces.fetchUiPreferencesError',
      preferences,
    ],
    [
      'PATCH {ws}/me/ui-preferences',
      () => workspaces.updateWorkspaceUiPreferences(...AT, { showTeam: false }),
      'api.workspaces.updateUiPreferencesError',
      { body: { showTeam: false }, ...preferences },
    ],
    [
      'POST {ws}/members',
      () => workspaces.addWorkspaceMember(...AT, 'a@b', { roleId: 'r', role: '' }),
      'api.workspaces.addMemberError',
      { body: { email: 'a@b', roleId: 'r' } },
    ],
    [
      'POST {ws}/members/invite',
      () => workspaces.inviteWorkspaceMember(...AT, 'a@b'),
      'api.workspaces.createInvitationError',
      { body: { email: 'a@b', role: 'member' }, reply: { token: 't' } },
    ],
    [
      'POST {ws}/invitations/i/resend',
      () => workspaces.resendWorkspaceInvitation(...AT, 'i'),
      'api.workspaces.resendInvitationError',
      { body: {}, reply: { token: 't' } },
    ],
    [
      'PATCH {ws}/members/u',
      () => workspaces.updateWorkspaceMemberRole(...AT, 'u', { roleId: 'r' }),
      'api.workspaces.updateRoleError',
      { body: { roleId: 'r' }, ...nothing },
    ],
    [
      'GET {ws}/members/u/profile/activity?page=0&limit=15',
      () => workspaces.listWorkspaceMemberActivity(...AT, 'u'),
      'api.workspaces.fetchMemberActivityError',
      { reply: { items: [] } },
    ],
  ])

  it('reads the members past every cache on request', async () => {
    // The mocked time serves one call of `Date.now` and makes the parameter predictable: it has to
    // come out as 42.
    vi.spyOn(Date, 'now').mockReturnValueOnce(42)
    answer({ body: [] })
    await workspaces.listWorkspaceMembers(...AT, true)
    // The pattern ends right after the number, so it also proves that `_t` is the last and sole
    // parameter.
    expect(sent[0]!.path).toMatch(/\/members\?_t=42$/)
  })
})

// Both ways of adding are refused with the same 404, so it is the code in the body that has to
// select the message.
describe('adding somebody without a confirmed account', () => {
  fakeCloud()
  it.each([
    [() => organizations.addOrganizationMember('acme', 'a@b'), 'USER_NOT_FOUND', 'api.error.userNotFound'],
    [
      () => workspaces.addWorkspaceMember(...AT, 'a@b'),
      'MEMBER_EMAIL_NOT_VERIFIED',
      'api.error.memberEmailNotVerified',
    ],
  ] as const)('says that an invitation is the way: %o', async (add, code, key) => {
    answer({ status: 404, body: { code } })
    // Turns the rejection into a value to inspect. If the call succeeded instead, its result would
    // land here and fail the class check below.
    const error = await add().catch((thrown: unknown) => thrown)
    expect(error).toBeInstanceOf(MemberNeedsInvitationError)
    // The expected message comes from the same `text` lookup, so the test doesn't depend on its
    // wording.
    expect(error).toMatchObject({ code, message: text(key) })
  })
})

describe('interface preferences', () => {
  // Has the layout of a UUID, in capitals. The rows contrast it with 'general', which is not kept
  // as a chat space id.
  const id = 'AAAAAAAA-0000-4000-8000-000000000000'
  it.each([
    [[], {}],
    [3, {}],
    [{ showTeam: null, showKnowledge: 'false', lastChatSpaceId: 'general', lastChatSpaceGroup: 'all' }, {}],
    [
      { showTeam: false, lastChatSpaceId: id, lastChatSpaceGroup: 'dms' },
      { showTeam: false, lastChatSpaceId: id, lastChatSpaceGroup: 'dms' },
    ],
  ])('%j', (stored, differing) => {
    // A row gives just its differences from the defaults, so {} means that nothing stored was
    // kept. The text 'false' isn't the boolean, for example, and leaves `showKnowledge` at its
    // default.
    expect(normalizeWorkspaceUiPreferences(stored)).toEqual({ ...DEFAULT_WORKSPACE_UI_PREFERENCES, ...differing })
  })

  // The first check meets both conditions. The other two each take one away, first the permission
  // and then the preference, so neither can be enough alone.
  it('hide a module, which also needs its permission', () => {
    const shown = DEFAULT_WORKSPACE_UI_PREFERENCES
    expect(isWorkspaceModuleVisible(['document.read'], shown, 'knowledge')).toBe(true)
    expect(isWorkspaceModuleVisible([], shown, 'knowledge')).toBe(false)
    expect(isWorkspaceModuleVisible(['document.read'], { ...shown, showKnowledge: false }, 'knowledge')).toBe(false)
  })
})
