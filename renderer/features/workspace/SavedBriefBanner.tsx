/*
 * Shows a strip that leads back to a project description which was begun and saved. The exported
 * component keeps `Banner` off the screens where such a description is written. `Banner` asks for
 * the brief only where the person may use AI and the path counts as home, and draws nothing until
 * there is one.
 */
import { useQuery } from '@tanstack/react-query'
import { FileClock } from 'lucide-react'
import { useLocation } from 'react-router'
import { fetchActivation } from '../../api/activation.ts'
import type { Workspace } from '../../api/workspaces.ts'
import { workspacePath } from '../../contexts/session/last-workspace.ts'
import { useText } from '../../core/i18n.ts'
import { warnOnFailureReturnNull } from '../../core/warnings.ts'
import { ButtonLink } from '../../ui/ButtonLink.tsx'

/**
 * A slash at the end makes no difference to the home path, and single projects count as well as
 * their list.
 */
const isHome = (path: string, home: string) =>
  path.replace(/\/$/, '') === home || path.endsWith('/cockpit') || path.startsWith(`${home}/projects`)

interface Props {
  orgSlug: string
  workspace: Workspace
}

function Banner({ orgSlug, workspace }: Props) {
  const t = useText()
  const { pathname, search } = useLocation()
  const home = workspacePath({ orgSlug, wsSlug: workspace.slug })
  const canShow =
    workspace.myPermissions.includes('ai.use') && isHome(pathname, home) && !new URLSearchParams(search).has('setup')
  // The path is part of the key, so another screen asks anew whether the brief is still pending.
  const { data: brief } = useQuery({
    queryKey: ['saved-brief', workspace.id, orgSlug, workspace.slug, pathname],
    // A failed request ends as null, like a workspace without a brief: the strip stays away.
    queryFn: async () => {
      const activation = await fetchActivation(orgSlug, workspace.slug).catch(
        warnOnFailureReturnNull('Saved project brief'),
      )
      return activation?.pendingBrief ?? null
    },
    enabled: canShow,
    gcTime: 0,
    // Without it the screen below would jump at every step from one project to the next.
    placeholderData: (known, from) => (from?.queryKey[1] === workspace.id ? known : undefined),
  })
  // A query that is switched off can still hand over the earlier brief as its placeholder, so
  // `canShow` is tested here too.
  if (!canShow || !brief) return null
  return (
    <aside className="flex items-center gap-3 border-b border-line bg-elevated px-4 py-2">
      <FileClock size={16} className="shrink-0 text-muted" aria-hidden />
      <p className="min-w-0 truncate">
        {t('activation.savedBrief', { name: brief.projectName || t('activation.untitledProject') })}
      </p>
      <ButtonLink variant="secondary" size="sm" to={`${home}/new-project/${brief.draftId}`}>
        {t('activation.resume')}
      </ButtonLink>
    </aside>
  )
}

/** Offers to go on with a project that somebody began to describe. Where they do, it forgets what it knew of it. */
export function SavedBriefBanner(props: Props) {
  // `Banner` has to be unmounted, not just empty: only then does `gcTime: 0` drop its answer.
  return useLocation().pathname.includes('/new-project') ? null : <Banner {...props} />
}
