import { useAdmin } from '../../../contexts/admin-tab.tsx'
import { usePanelStack } from '../../../contexts/panel-stack.tsx'
import type { PanelStackEntry } from '../../../core/panel-stack.ts'
import { useText } from '../../../core/i18n.ts'

/** Opens the console's panels, registered in the feature's `index.ts`, from its tabs and from other panels. */
export function useOpenPanels() {
  const t = useText()
  const { adminTab } = useAdmin()
  const { stack, pushPanel, replacePanel, bringPanelToFront, closeAll } = usePanelStack()

  /** Over the others; one that is open already comes to the front, and the others keep their order. */
  const open = (entry: PanelStackEntry) => {
    bringPanelToFront(entry.type, entry.id)
    pushPanel(entry)
  }
  const user = (id: string) => ({ type: 'admin-user', id, title: t('admin.users.detailTitle') })
  const organization = (id: string) => ({ type: 'admin-org', id, title: t('admin.organizations.detailTitle') })
  const workspace = (id: string, name = t('admin.workspaces.detailTitle')) => ({
    type: 'admin-workspace',
    id,
    title: name,
    data: { name },
  })
  return {
    stack,
    closeAll,
    open,
    /** In place of everything that is open: what a row of a list does. */
    replace: replacePanel,
    openUser: (id: string) => open(user(id)),
    openOrganization: (id: string) => open(organization(id)),
    /** Where people and organizations are listed, going back to an organization closes what was opened from it. */
    openOrganizationOfUser: (id: string) =>
      adminTab === 'users' || adminTab === 'organizations' ? pushPanel(organization(id)) : open(organization(id)),
    openWorkspace: (id: string, name?: string) => open(workspace(id, name)),
    replaceByUser: (id: string) => replacePanel(user(id)),
    replaceByOrganization: (id: string) => replacePanel(organization(id)),
    replaceByWorkspace: (id: string, name?: string) => replacePanel(workspace(id, name)),
    /** Opens it at what its agents did. */
    replaceByWorkspaceAi: (id: string, name: string) =>
      replacePanel({ ...workspace(id, name), type: 'admin-workspace-ai' }),
  }
}
