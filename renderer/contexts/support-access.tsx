import { useQuery } from '@tanstack/react-query'
import { createContext, use, useLayoutEffect, useState, type ReactNode } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { endSupportAccess as endAtCloud, getCurrentSupportAccess, type SupportAccess } from '../api/support-access.ts'
import { safeErrorMessage } from '../core/errors.ts'
import { text } from '../core/i18n.ts'
import { pauseTelemetry } from '../core/telemetry.ts'
import { AuthContext } from './auth.tsx'

export interface SupportAccessState {
  currentSupportAccess: SupportAccess | null
  /** It is not known yet whether there is one. */
  supportAccessLoading: boolean
  supportAccessError: string | null
  refreshSupportAccess(): Promise<void>
  endSupportAccess(): Promise<void>
}

const SupportAccessContext = createContext<SupportAccessState | null>(null)

/** Knows whether a platform administrator looks at somebody else's workspace. */
export function SupportAccessProvider({ children }: { children: ReactNode }) {
  const isAdministrator = use(AuthContext)?.user?.isSuperAdmin === true
  const { data, isPending, refetch } = useQuery({
    queryKey: ['support-access'],
    queryFn: getCurrentSupportAccess,
    enabled: isAdministrator,
  })
  const access = isAdministrator && data?.active ? data : null
  const [error, setError] = useState<string | null>(null)
  const navigate = useNavigate()
  const { pathname } = useLocation()

  useLayoutEffect(() => pauseTelemetry(access !== null), [access])

  const value: SupportAccessState = {
    currentSupportAccess: access,
    supportAccessLoading: isAdministrator && isPending,
    supportAccessError: error,
    async refreshSupportAccess() {
      await refetch()
    },
    async endSupportAccess() {
      setError(null)
      const failure = await endAtCloud().then(
        () => null,
        (reason: unknown) => ({ reason }),
      )
      // Only the answer may have got lost.
      const now = await refetch()
      if (failure && (now.isError || now.data?.active))
        return setError(safeErrorMessage(failure.reason, text('api.admin.endSupportAccessError')))
      const left = access && `/o/${access.organization.slug}/w/${access.workspace.slug}`
      if (left && `${pathname}/`.startsWith(`${left}/`)) await navigate('/super-admin?tab=workspaces')
    },
  }
  return <SupportAccessContext value={value}>{children}</SupportAccessContext>
}

export const useSupportAccess = () => use(SupportAccessContext)
