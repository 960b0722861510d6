import { useQuery } from '@tanstack/react-query'
import { Building2, CloudOff } from 'lucide-react'
import { useEffect, useEffectEvent, useReducer } from 'react'
import { useNavigate } from 'react-router'
import { useAuth } from '../../contexts/auth.tsx'
import { findFirstWorkspace } from '../../contexts/session/first-workspace.ts'
import { resolveLastOrgWorkspace, workspacePath } from '../../contexts/session/last-workspace.ts'
import { useRouterHistory } from '../../contexts/url-state.ts'
import { useText } from '../../core/i18n.ts'
import { FullScreenLoader } from '../../shell/FullScreenLoader.tsx'
import { Notice } from '../../shell/Notice.tsx'
import { Button } from '../../ui/Button.tsx'
import { ButtonLink } from '../../ui/ButtonLink.tsx'

/** This page may still be drawn when somebody has already gone elsewhere: there they stay. */
function Onwards({ to }: { to: string }) {
  const navigate = useNavigate()
  const history = useRouterHistory()
  const go = useEffectEvent(() => {
    if (history.location.pathname === '/') void navigate(to, { replace: true })
  })
  useEffect(() => go(), [to])
  return null
}

/** The root address: it leads to the last workspace, else to the first one. */
export default function RootResolver() {
  const t = useText()
  const { user } = useAuth()
  const last = user && resolveLastOrgWorkspace(user.preferences, user.id)
  // Asked anew, it waits no longer for the last answer.
  const [attempt, retry] = useReducer((count: number) => count + 1, 0)
  const {
    data: first,
    isError,
    isFetching,
  } = useQuery({
    queryKey: ['first-workspace', user?.id, attempt],
    queryFn: findFirstWorkspace,
    enabled: !last,
    gcTime: 0,
  })
  if (last) return <Onwards to={workspacePath(last)} />
  if (first) {
    const { orgSlug, wsSlug } = first
    return <Onwards to={wsSlug ? workspacePath({ orgSlug, wsSlug }) : `/o/${orgSlug}/settings`} />
  }
  if (isFetching) return <FullScreenLoader label={t('rootResolver.loading')} late="loader.workspace" onRetry={retry} />
  const Icon = isError ? CloudOff : Building2
  return (
    <Notice
      icon={<Icon size={20} aria-hidden />}
      title={t(isError ? 'rootResolver.errorTitle' : 'rootResolver.emptyTitle')}
      text={t(isError ? 'rootResolver.errorDescription' : 'rootResolver.emptyDescription')}
    >
      <Button onClick={retry}>{t('common.retry')}</Button>
      {/* Whoever waits for an invitation may found an organization, or sign out again. */}
      {!isError && (
        <ButtonLink variant="secondary" to="/settings">
          {t('workspace.settings')}
        </ButtonLink>
      )}
    </Notice>
  )
}
