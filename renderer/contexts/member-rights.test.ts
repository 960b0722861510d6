/*
 * Checks which roles an admin, a member and an owner may give, with the giver's permissions taken
 * from the real presets.
 */
import { expect, it } from 'vitest'
import { ROLE_PRESET_PERMISSIONS, type WorkspacePermission } from '../api/permissions.ts'
import { isAssignableRole } from './member-rights.ts'

const custom = (...permissions: WorkspacePermission[]) => ({ slug: 'guild', isSystem: false, permissions })
/**
 * The empty list shows that a built-in role is judged by the preset of its slug: judged by its own
 * list, it would need nothing and anybody could give it.
 */
const builtIn = (slug: string) => ({ slug, isSystem: true, permissions: [] })

it.each([
  ['admin', builtIn('owner'), false],
  ['admin', builtIn('admin'), false],
  ['admin', builtIn('member'), true],
  ['admin', builtIn('viewer'), true],
  ['admin', custom('task.read', 'document.share'), true],
  ['admin', custom('task.read', 'workspace.manage_roles'), false],
  ['member', custom('workspace.manage_members'), false],
  ['owner', builtIn('owner'), true],
  ['owner', custom('ai.manage_providers'), true],
] as const)('lets an %s give %j: %s', (giver, role, isGiven) => {
  expect(isAssignableRole(role, { permissions: ROLE_PRESET_PERMISSIONS[giver], isOwner: giver === 'owner' })).toBe(
    isGiven,
  )
})
