import { useEffect, useEffectEvent, useState } from 'react'
import { onLayoutReset } from '../../core/layout-preferences.ts'
import { useMediaQuery } from '../../ui/behaviour/useMediaQuery.ts'

const KEY = 'quillon_sidebar_collapsed'

const readCollapsed = () => {
  try {
    return localStorage.getItem(KEY) === 'true'
  } catch {
    return false
  }
}

function remember(collapsed: boolean) {
  try {
    localStorage.setItem(KEY, String(collapsed))
  } catch {
    // it is open again next time
  }
}

/** Hears of a wish that a screen sends through the window. */
function useWindowFlag(event: 'quillon-sidebar-collapse' | 'quillon-sidebar-hidden', take: (flag: boolean) => void) {
  const hear = useEffectEvent((sent: CustomEvent<boolean>) => take(sent.detail))
  useEffect(() => {
    const listener = (sent: CustomEvent<boolean>) => hear(sent)
    window.addEventListener(event, listener)
    return () => window.removeEventListener(event, listener)
  }, [event])
}

/** How wide the sidebar is. In a narrow window it is a drawer over the screen, closed by every change of `screen`. */
export function useSidebarState(screen: string) {
  const isNarrow = useMediaQuery('(max-width: 1023.98px)')
  const [isCollapsed, setCollapsed] = useState(readCollapsed)
  const [isHidden, setHidden] = useState(false)
  const [isOpen, setOpen] = useState(false)
  const [shown, setShown] = useState(screen)
  if (shown !== screen) {
    setShown(screen)
    setOpen(false)
  }
  useWindowFlag('quillon-sidebar-collapse', setCollapsed)
  useWindowFlag('quillon-sidebar-hidden', setHidden)
  useEffect(() => onLayoutReset(() => setCollapsed(readCollapsed())), [])
  return {
    isNarrow,
    isCollapsed,
    isHidden,
    /** The drawer covers the screen. */
    isDrawerOpen: isNarrow && isOpen,
    setDrawer: setOpen,
    toggleCollapsed() {
      setCollapsed(!isCollapsed)
      remember(!isCollapsed)
    },
  }
}

export type SidebarState = ReturnType<typeof useSidebarState>
