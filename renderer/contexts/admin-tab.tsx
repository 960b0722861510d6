/*
 * Keeps the open tab of the administration console in the `tab` parameter, with no copy in React
 * state. The provider reads the address on each render, and `setAdminTab` writes it, which brings
 * the new tab back through the router. The dashboard is the default and has no parameter.
 */
import { createContext, use, useEffect, useEffectEvent, type ReactNode } from 'react'
import { useLocation } from 'react-router'
import { useUpdateSearchParams } from './url-state.ts'

export const ADMIN_TABS = [
  'dashboard',
  'alerts',
  'errors',
  'users',
  'organizations',
  'workspaces',
  'onboarding',
  'rankings',
  'ai-models',
  'agents',
  'context-intelligence',
  'security',
  'audit-log',
  'website',
  'communications',
  'pell',
  'feedback',
] as const
export type AdminTab = (typeof ADMIN_TABS)[number]

export const isAdminTab = (value: unknown): value is AdminTab => ADMIN_TABS.some((tab) => tab === value)

interface AdminTabState {
  adminTab: AdminTab
  setAdminTab(tab: AdminTab): void
}

/**
 * Null means that there is no provider above. `useAdmin` throws on it, `useOptionalAdmin` passes
 * it on.
 */
const AdminContext = createContext<AdminTabState | null>(null)

/** The details of one tab mean nothing on the next. */
const PANELS_OF_A_TAB = ['adminPanel', 'adminPanels', 'aiModel', 'campaign', 'feedback', 'pellPanels']

/** Keeps the tab of the administration console in the address. */
export function AdminProvider({ children }: { children: ReactNode }) {
  const updateSearchParams = useUpdateSearchParams()
  const asked = new URLSearchParams(useLocation().search).get('tab')
  const adminTab = isAdminTab(asked) ? asked : 'dashboard'
  const isUnknown = asked !== null && !isAdminTab(asked)

  // Replaces the history entry, so going back doesn't return to the unknown tab.
  const dropUnknown = useEffectEvent(() => updateSearchParams((query) => query.delete('tab'), { replace: true }))
  useEffect(() => {
    if (isUnknown) dropUnknown()
  }, [isUnknown])

  const value: AdminTabState = {
    adminTab,
    setAdminTab(tab) {
      // Choosing the open tab does nothing, except for the dashboard while the address still names
      // a tab: `?tab=dashboard` needs cleaning up.
      if (tab === adminTab && !(tab === 'dashboard' && asked !== null)) return
      updateSearchParams((query) => {
        if (tab === 'dashboard') query.delete('tab')
        else query.set('tab', tab)
        for (const panel of PANELS_OF_A_TAB) query.delete(panel)
      })
    },
  }
  return <AdminContext value={value}>{children}</AdminContext>
}

export const useOptionalAdmin = () => use(AdminContext)

export function useAdmin(): AdminTabState {
  const admin = useOptionalAdmin()
  if (!admin) throw new Error('useAdmin must be used within AdminProvider')
  return admin
}
