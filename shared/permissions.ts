/** The workspace permissions in their display order: the tables that screens show, edit and check. */
export const PERMISSION_GROUPS = {
  workspace: [
    'workspace.read',
    'workspace.update',
    'workspace.manage_members',
    'workspace.manage_roles',
    'workspace.manage_settings',
  ],
  cockpit: ['cockpit.view.read', 'cockpit.view.edit_own', 'cockpit.view.edit_shared', 'cockpit.view.publish'],
  project: ['project.create', 'project.read', 'project.update', 'project.delete', 'project.archive'],
  scope: ['scope.create', 'scope.read', 'scope.update', 'scope.delete'],
  task: ['task.create', 'task.read', 'task.update', 'task.delete', 'task.move', 'task.assign', 'task.archive'],
  document: [
    'document.create',
    'document.read',
    'document.update',
    'document.share',
    'document.delete',
    'document.archive',
  ],
  comment: [
    'comment.create',
    'comment.update_own',
    'comment.delete_own',
    'comment.moderate',
    'attachment.create',
    'attachment.delete',
  ],
  chat: ['chat.read', 'chat.write', 'chat.manage_channels', 'chat.moderate'],
  ai: [
    'ai.use',
    'ai.configure',
    'ai.manage_providers',
    'automation.read',
    'automation.create',
    'automation.update',
    'automation.delete',
  ],
  plugin: ['plugin.read', 'plugin.use', 'plugin.install', 'plugin.configure'],
  skill: ['skill.read', 'skill.create', 'skill.update', 'skill.delete'],
  pipeline: [
    'pipeline.read',
    'pipeline.create',
    'pipeline.update',
    'pipeline.delete',
    'pipeline.run',
    'pipeline.approve',
  ],
  pilotage: ['pilotage.manage'],
} as const

/**
 * Follows the table's keys, so a new group widens this type by itself.
 */
export type PermissionGroup = keyof typeof PERMISSION_GROUPS
/**
 * Indexing with the whole union of groups and then with `number` collects the entries of all the
 * lists into one union; `as const` is what keeps them literals instead of plain `string`. The
 * group can't be read off a permission's prefix: `attachment.create` stands under `comment` and
 * `automation.read` under `ai`. Both types vanish at run time, so a string from outside has to be
 * looked up in the table before it is treated as a permission.
 */
export type WorkspacePermission = (typeof PERMISSION_GROUPS)[PermissionGroup][number]
