/*
 * Draws the notice that stands in place of a workspace, from what the organization context says.
 * An unreachable cloud comes before all else and offers another try or signing out. Otherwise the
 * notice tells a missing workspace from a missing organization, and offers another try or the
 * settings.
 */
import { Building2, CloudOff, LayoutGrid } from 'lucide-react'
import { useAuth } from '../../contexts/auth.tsx'
import { useOrgWorkspace } from '../../contexts/org-workspace.tsx'
import { useText } from '../../core/i18n.ts'
import { Notice } from '../../shell/Notice.tsx'
import { Button } from '../../ui/Button.tsx'
import { ButtonLink } from '../../ui/ButtonLink.tsx'
import { Spinner } from '../../ui/Spinner.tsx'

/** Why there is no workspace to show: the cloud is out of reach, or the person has none. */
export function NoWorkspace() {
  const t = useText()
  const { logout } = useAuth()
  const { currentOrg, unreachable, loading, retry } = useOrgWorkspace()
  // Asked first, since without the cloud a missing organization says nothing of what the person
  // has.
  if (unreachable)
    return (
      <Notice
        icon={<CloudOff size={20} aria-hidden />}
        title={t('workspace.unreachableTitle')}
        text={t('workspace.unreachableDescription')}
      >
        <Button aria-busy={loading} onClick={retry}>
          {loading && <Spinner />}
          {t('workspace.retry')}
        </Button>
        <Button variant="secondary" onClick={() => void logout()}>
          {t('workspace.signOut')}
        </Button>
      </Notice>
    )
  // An organization without a workspace leads to its own settings, as `/o/acme/settings` for the
  // slug `acme`; without one the link goes to `/settings`.
  const Icon = currentOrg ? LayoutGrid : Building2
  return (
    <Notice
      icon={<Icon size={20} aria-hidden />}
      title={t(currentOrg ? 'workspace.noWorkspaceTitle' : 'workspace.noOrgTitle')}
      text={t(currentOrg ? 'workspace.noWorkspaceDescription' : 'workspace.noOrgDescription')}
    >
      <Button variant="secondary" onClick={retry}>
        {t('workspace.retry')}
      </Button>
      <ButtonLink to={currentOrg ? `/o/${currentOrg.slug}/settings` : '/settings'}>
        {t('workspace.settings')}
      </ButtonLink>
    </Notice>
  )
}
