/** What the history remembers of the application panel beside the address. */
interface PanelHistoryState {
  /** This entry came to be when a panel was opened. */
  quillonPanelOpened?: true
  /** A panel was closed here: the entry shows what the one before it shows. */
  quillonDuplicateOfPrevious?: true
}

export interface PageLocation {
  pathname: string
  search: string
  hash: string
  state?: unknown
}

const stateOf = ({ state }: PageLocation) => (state ?? {}) as PanelHistoryState

/** The way that opens an application panel over the screen, or closes the open one. */
export function appPanelNavigation(location: PageLocation, panel: string | null, options: { replace?: boolean } = {}) {
  const query = new URLSearchParams(location.search)
  if (panel) query.set('appPanel', panel)
  else query.delete('appPanel')
  const replace = options.replace ?? !panel
  const wasOpened = stateOf(location).quillonPanelOpened === true
  const state: PanelHistoryState | undefined = panel
    ? !replace || wasOpened
      ? { quillonPanelOpened: true }
      : undefined
    : replace && wasOpened
      ? { quillonDuplicateOfPrevious: true }
      : undefined
  const { pathname, hash } = location
  return { to: { pathname, search: query.size ? `?${query}` : '', hash }, replace, state }
}

/** Whether a step back left a closed panel behind and changed nothing that people see. */
export const isInvisibleStep = (left: PageLocation, reached: PageLocation) =>
  stateOf(left).quillonDuplicateOfPrevious === true &&
  left.pathname === reached.pathname &&
  left.search === reached.search &&
  left.hash === reached.hash
