import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { useAuth } from '../contexts/auth.tsx'
import { useOptionalOrgWorkspace } from '../contexts/org-workspace.tsx'
import { useText } from '../core/i18n.ts'
import { Button } from '../ui/Button.tsx'

export function DesktopAppShell({ children }: { children: ReactNode }) {
  const t = useText()
  const { user, logout } = useAuth()
  const place = useOptionalOrgWorkspace()
  return (
    <div className="grid h-full grid-rows-[auto_1fr]">
      <header className="flex items-center gap-3 border-b border-line bg-surface px-4 py-2">
        <Link to="/" className="font-semibold">
          {place?.currentWorkspace?.name ?? 'Quillon'}
        </Link>
        <span className="text-muted">{place?.currentOrg?.name}</span>
        <span className="ml-auto text-muted">{user?.name}</span>
        <Button variant="ghost" size="sm" onClick={() => void logout()}>
          {t('auth.logout')}
        </Button>
      </header>
      <div className="min-h-0 overflow-auto">{children}</div>
    </div>
  )
}
