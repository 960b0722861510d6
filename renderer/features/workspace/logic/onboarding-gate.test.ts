import { describe, expect, it } from 'vitest'
import type { SessionUser } from '../../../api/session-user.ts'
import type { Workspace } from '../../../api/workspaces.ts'
import { isOnboardingDue, showsOnboarding, type Situation } from './onboarding-gate.ts'

const owner = { id: 'ada', onboardingCompletedAt: null } as SessionUser
const fresh = {
  ownerId: 'ada',
  myPermissions: [] as string[],
  setupCompleted: false,
  setupDismissed: false,
} as unknown as Workspace

describe('the onboarding', () => {
  it.each<[string, Partial<SessionUser>, Partial<Workspace>, boolean]>([
    ['the owner of a new workspace', {}, {}, true],
    ['whoever may manage it', { id: 'lea' }, { myPermissions: ['workspace.manage_settings'] }, true],
    ['another member', { id: 'lea' }, {}, false],
    ['who has been through it', { onboardingCompletedAt: '2026-01-01' }, {}, false],
    ['a workspace that is set up', {}, { setupCompleted: true }, false],
    ['a workspace that needs none', {}, { setupDismissed: true }, false],
  ])('for %s', (_, user, workspace, due) => {
    expect(isOnboardingDue({ ...owner, ...user }, { ...fresh, ...workspace })).toBe(due)
  })

  const situation: Situation = {
    pathname: '/o/acme/w/main/team',
    setup: null,
    deferred: false,
    guided: null,
    here: 'acme/main',
    due: true,
    opened: false,
  }
  it.each<[Partial<Situation>, boolean]>([
    [{}, true],
    [{ deferred: true }, false],
    [{ pathname: '/o/acme/w/main/new-project/d1/' }, false],
    [{ pathname: '/o/acme/w/main/new-project' }, true],
    [{ setup: 'local' }, false],
    [{ due: false }, false],
    [{ due: false, opened: true }, true],
    [{ due: false, setup: 'guided' }, true],
    [{ due: false, setup: 'guided', guided: 'acme/other' }, false],
    [{ due: false, setup: '', guided: 'acme/main' }, true],
  ])('with %j shows: %s', (more, shows) => {
    expect(showsOnboarding({ ...situation, ...more })).toBe(shows)
  })
})
