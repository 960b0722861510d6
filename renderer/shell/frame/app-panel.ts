import { useEffect, useEffectEvent } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { useRouterHistory } from '../../contexts/url-state.ts'
import { appPanelNavigation } from '../../core/app-panel.ts'

export const APP_PANELS = ['createProject', 'notifications', 'search', 'aiTasks'] as const
export type AppPanel = (typeof APP_PANELS)[number]

/** The panel that the address names. Opening one is a step of the history, closing it leaves no trace. */
export function useAppPanel() {
  const history = useRouterHistory()
  const navigate = useNavigate()
  const asked = new URLSearchParams(useLocation().search).get('appPanel')
  const panel = APP_PANELS.find((name) => name === asked) ?? null
  const go = (next: AppPanel | null) => {
    const newest = history.location
    // A panel that is still on the screen goes with it when the next one comes.
    if (!next && !new URLSearchParams(newest.search).has('appPanel')) return
    const { to, ...options } = appPanelNavigation(newest, next)
    void navigate(to, options)
  }
  return {
    panel,
    isUnknown: asked !== null && panel === null,
    openPanel: (name: AppPanel) => go(name),
    closePanel: () => go(null),
  }
}

/** Takes a panel that does not exist out of the address. */
export function useKnownPanelsOnly() {
  const { isUnknown, closePanel } = useAppPanel()
  const drop = useEffectEvent(closePanel)
  useEffect(() => {
    if (isUnknown) drop()
  }, [isUnknown])
}
