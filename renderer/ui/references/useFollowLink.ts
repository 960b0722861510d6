import { useNavigate } from 'react-router'
import type { MentionSource } from '../../contexts/mention-data.ts'
import { useOptionalNotifications } from '../../contexts/notifications.tsx'
import { useText } from '../../core/i18n.ts'
import { openExternal } from '../../core/outside-links.ts'
import { toInternalAppPath } from '../markdown/app-links.ts'
import { readReference, type Reference } from './reference-href.ts'
import { resolveReferenceRoute } from './reference-route.ts'
import type { Workspace } from './useMentions.ts'

/** Its id says all about where it is. */
const isPlain = ({ kind }: Reference) => kind === 'project' || kind === 'pipeline-run'

/** Reads until it is known where a thing is; for some that takes every project. */
function loadFor({ kind, id }: Reference, { load }: MentionSource) {
  if (kind === 'mention') return load('@')
  const has = (list: { id: string }[] | undefined) => list?.some((entry) => entry.id === id) ?? false
  return load('#', ({ documents, scopes, tasks }) =>
    // Documents come all at once: one that is not among them stands in the library.
    kind === 'doc' || kind === 'folder' ? documents !== undefined : has(kind === 'scope' ? scopes : tasks),
  )
}

/**
 * Opens what a link in a text leads to: what it names in the workspace, a page of the program, or an address outside.
 * False for a link that is none of these.
 */
export function useFollowLink(mentions: MentionSource, workspace: Workspace | null) {
  const t = useText()
  const navigate = useNavigate()
  const notifications = useOptionalNotifications()

  const openReference = async (href: string, reference: Reference) => {
    const data = await (isPlain(reference) ? mentions.data : loadFor(reference, mentions))
    const route = workspace && resolveReferenceRoute(href, { ...workspace, mentionData: data })
    if (route) void navigate(route)
    else notifications?.addNotification({ type: 'info', message: t('markdown.referenceLost') })
  }
  return (href: string): boolean => {
    const inApp = toInternalAppPath(href)
    // The addresses of other sites may end like a reference.
    const isOwn = inApp !== null || href.trim().startsWith('#')
    const reference = isOwn && readReference(href)
    if (reference) void openReference(href, reference)
    else if (inApp) void navigate(inApp)
    else if (/^\s*(?:https?|mailto):/i.test(href)) openExternal(href.trim())
    else return false
    return true
  }
}
