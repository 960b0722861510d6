/*
 * Pins down how a role's slug is made from its name and how permissions are added and removed
 * together with those that depend on them.
 */
import { expect, it } from 'vitest'
import { PERMISSION_GROUPS, type WorkspacePermission } from '../../../api/permissions.ts'
import { normalizeRoleSlug, toggleGroup, withImpliedPermissions, withoutPermission } from './permission-set.ts'

const set = (...permissions: WorkspacePermission[]) => new Set(permissions)
/**
 * A set keeps the order of insertion and toEqual compares arrays in order, so both sides are put
 * in alphabetical order.
 */
const sorted = (permissions: ReadonlySet<string>) => [...permissions].toSorted((a, b) => a.localeCompare(b))

// In the last row 59 letters, a dash and "b" make 61 characters. The cut at 60 comes after the
// trimming of dashes, so the dash stays at the end.
it.each([
  ['Équipe Nord & Sud!', 'equipe-nord-sud'],
  ['!!!', ''],
  ['a'.repeat(80), 'a'.repeat(60)],
  [`${'a'.repeat(59)} b`, `${'a'.repeat(59)}-`],
])('calls the role %s %s', (name, slug) => {
  expect(normalizeRoleSlug(name)).toBe(slug)
})

it('adds with a permission everything that it needs', () => {
  expect(sorted(withImpliedPermissions('cockpit.view.publish', set()))).toEqual([
    'cockpit.view.edit_own',
    'cockpit.view.edit_shared',
    'cockpit.view.publish',
    'cockpit.view.read',
  ])
})

it('takes with a permission only those that name it', () => {
  const held = set('cockpit.view.read', 'cockpit.view.edit_own', 'cockpit.view.edit_shared', 'cockpit.view.publish')
  // edit_shared goes because it names edit_own directly; publish stays because only its direct
  // needs are looked at.
  expect(sorted(withoutPermission('cockpit.view.edit_own', held))).toEqual([
    'cockpit.view.publish',
    'cockpit.view.read',
  ])
  expect(sorted(withoutPermission('ai.use', set('ai.use', 'ai.configure', 'ai.manage_providers')))).toEqual([])
})

it('gives a whole group but what only an owner gives, and takes nothing besides it', () => {
  const { workspace } = PERMISSION_GROUPS
  const given = toggleGroup(workspace, set('pilotage.manage'), false)
  expect(sorted(given)).toEqual(['pilotage.manage', 'workspace.manage_members', 'workspace.read', 'workspace.update'])
  const all = toggleGroup(workspace, given, true)
  expect(workspace.every((permission) => all.has(permission))).toBe(true)
  // The group is full now, so the same call empties it. What belongs to another group stays.
  expect(sorted(toggleGroup(workspace, all, false))).toEqual(['pilotage.manage'])
})
