const RAIL = 56
const RAIL_AND_COLUMN = 304

interface Situation {
  isCollapsed: boolean
  /** There is a workspace whose projects the column can show. */
  hasWorkspace: boolean
  isAdmin: boolean
}

/** Whether the column stands beside the rail. A drawer always has it. */
export const isSidebarExpanded = ({ isCollapsed, hasWorkspace, isAdmin }: Situation, isDrawer = false) =>
  isAdmin || isDrawer || (hasWorkspace && !isCollapsed)

export const sidebarWidth = (situation: Situation, isHidden: boolean) => {
  if (isHidden) return 0
  return isSidebarExpanded(situation) ? RAIL_AND_COLUMN : RAIL
}
