import { ClipboardCopy, Link } from 'lucide-react'
import { buildAppRoute } from '../../core/app-route.ts'
import type { Translate } from '../../core/i18n.ts'
import type { ToastType } from '../../core/toasts.ts'
import { copyToClipboard } from '../../ui/behaviour/clipboard.ts'
import type { ContextReference, ReferenceEntity, ReferenceMenu } from '../../ui/menu/reference-menu.ts'
import { buildReferenceContextText, screenKindFromPath } from '../../ui/references/context-text.ts'
import { mergeContextReference, readReferenceFromElement } from '../../ui/references/references.ts'

/** What the menu reads at the moment in which it is used. */
export interface Surroundings {
  pathname: string
  /** With query and hash. */
  route: string
  organization: ReferenceEntity | undefined
  workspace: ReferenceEntity | undefined
  t: Translate
  tell(type: ToastType, message: string): void
  toPublicUrl(route: string): string
}

/** The page's own route behind a link, whose address has it in the hash on the desktop. Other sites have such hashes too. */
function routeOfLink({ protocol, host, pathname, search, hash }: HTMLAnchorElement): string | undefined {
  if (protocol !== location.protocol || host !== location.host || !pathname.startsWith('/')) return undefined
  return hash.startsWith('#/') ? hash.slice(1) : pathname + search + hash
}

function referenceOfLink(link: HTMLAnchorElement, t: Translate): ContextReference | undefined {
  const path = routeOfLink(link)
  if (!path) return undefined
  const name = link.ariaLabel || link.textContent.trim() || screenKindFromPath(path.split('?')[0]!, t)
  return { kind: 'screen', name, path }
}

/** Knows what the screen shows and what was pointed at last, and copies links to it. */
export function createReferenceMenu(first: Surroundings) {
  let surroundings = first
  let screen: { reference: ContextReference; route: string } | undefined
  let pointedAt: ContextReference | undefined

  const getReference = (base?: ContextReference): ContextReference => {
    const { pathname, route, organization, workspace, t } = surroundings
    const here: ContextReference = {
      kind: 'screen',
      name: screenKindFromPath(pathname, t),
      path: buildAppRoute(route),
      organization,
      workspace,
      ...(screen?.route === route && screen.reference),
    }
    return mergeContextReference(here, base)
  }

  const copy = async (base: ContextReference | undefined, what: 'link' | 'context') => {
    const { route, t, tell, toPublicUrl } = surroundings
    try {
      const reference = getReference(base)
      const path = buildAppRoute(reference.path ?? route)
      const link = toPublicUrl(path)
      await copyToClipboard(what === 'link' ? link : buildReferenceContextText({ ...reference, path }, link, t))
      tell('success', t(what === 'link' ? 'reference.linkCopied' : 'reference.contextCopied'))
    } catch {
      tell('error', t('common.copyFailed'))
    }
  }

  const menu: ReferenceMenu = {
    registerScreen(reference, route) {
      const registered = { reference, route }
      screen = registered
      return () => {
        if (screen === registered) screen = undefined
      }
    },
    getReference,
    getMenuItems(reference, presentIds) {
      const base = reference ?? pointedAt
      const { t } = surroundings
      const hasLink = ['copy-link', 'copy-card-link', 'copy-notification-link'].some((id) => presentIds.includes(id))
      const link = {
        id: 'reference-copy-link',
        label: t('contextMenu.copyLink'),
        icon: <Link />,
        onSelect: () => void copy(base, 'link'),
      }
      const context = {
        id: 'reference-copy-context',
        label: t('reference.copyContext'),
        icon: <ClipboardCopy />,
        onSelect: () => void copy(base, 'context'),
      }
      return hasLink ? [context] : [link, context]
    },
  }

  return {
    menu,
    /** The route, the places and the language as they are now. */
    keepUp(now: Surroundings) {
      surroundings = now
    },
    /** Remembers what a press or a menu key concerns, before any component sees the event. */
    point(target: Element) {
      if (target.closest('[role="menu"]')) return
      const link = target.closest<HTMLAnchorElement>('a[href]')
      pointedAt = readReferenceFromElement(target) ?? (link ? referenceOfLink(link, surroundings.t) : undefined)
    },
    pointedAt: () => pointedAt,
    forget() {
      pointedAt = undefined
    },
  }
}
