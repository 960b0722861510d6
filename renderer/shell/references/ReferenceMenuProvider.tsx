/*
 * Opens a fallback context menu for whatever was right-clicked or reached by the menu key, and
 * provides the shared reference menu to the components below. Listeners on the document work in
 * two steps: in the capture phase the target is remembered, and in the bubble phase the menu opens
 * if nobody else has handled the event. The surroundings are handed over after each render, so
 * that copying uses the current route, places and language.
 */
import { useEffect, useEffectEvent, useLayoutEffect, useState, type ReactNode } from 'react'
import { useLocation } from 'react-router'
import { useNotifications } from '../../contexts/notifications.tsx'
import { useOptionalOrgWorkspace } from '../../contexts/org-workspace.tsx'
import { usePlatform } from '../../contexts/platform.tsx'
import { useText } from '../../core/i18n.ts'
import { ContextMenu } from '../../ui/menu/ContextMenu.tsx'
import { isContextMenuKey, keyboardMenuAnchor } from '../../ui/menu/keyboard.ts'
import { ReferenceMenuContext, type ContextReference } from '../../ui/menu/reference-menu.ts'
import { isNativeMenuTarget } from '../../ui/references/references.ts'
import { createReferenceMenu, type Surroundings } from './reference-menu.tsx'

interface OpenMenu {
  reference: ContextReference | undefined
  name: string
  point: { x: number; y: number }
  trigger: { current: HTMLElement | null }
  /** The menu belongs to the screen over which it opened. */
  route: string
}

const entityOf = (place: { id: string; name: string } | null | undefined) =>
  place ? { id: place.id, name: place.name } : undefined

function useSurroundings(): Surroundings {
  const t = useText()
  const { addNotification } = useNotifications()
  const platform = usePlatform()
  const { pathname, search, hash } = useLocation()
  const { currentOrg, currentWorkspace } = useOptionalOrgWorkspace() ?? {}
  return {
    pathname,
    route: pathname + search + hash,
    organization: entityOf(currentOrg),
    workspace: entityOf(currentWorkspace),
    t,
    tell: (type, message) => addNotification({ type, message }),
    toPublicUrl: (route) =>
      platform && platform.kind !== 'web' ? platform.toPublicAppUrl(route) : new URL(route, location.href).href,
  }
}

/**
 * An event's target can also be the document, which has no closest().
 */
const targetOf = ({ target }: Event) => (target instanceof Element ? target : null)
const hasSelectedText = () => Boolean(document.getSelection()?.toString().trim())

/**
 * Lets people share whatever they right-click, wherever no other menu opens: as a link, or as a text that tells an
 * assistant what it is. Every other context menu gets the same two entries.
 */
export function ReferenceMenuProvider({ children }: { children: ReactNode }) {
  const surroundings = useSurroundings()
  // The initializer runs once, so the menu object and what it remembers survive rerenders; later
  // surroundings reach it only through keepUp.
  const [references] = useState(() => createReferenceMenu(surroundings))
  // Has no dependency list on purpose: it runs after every commit, before the browser paints, so a
  // click cannot meet the surroundings of an earlier screen.
  useLayoutEffect(() => references.keepUp(surroundings))
  const [menu, setMenu] = useState<OpenMenu | null>(null)
  const { route, t } = surroundings
  // What was pointed at on the last screen must not become the subject of a copy on the next one.
  useEffect(() => references.forget(), [references, route])

  const point = useEffectEvent((event: Event) => {
    const target = targetOf(event)
    if (target && (!(event instanceof KeyboardEvent) || isContextMenuKey(event))) references.point(target)
  })
  const open = useEffectEvent((event: MouseEvent | KeyboardEvent) => {
    const target = targetOf(event)
    // A component with a menu of its own has called preventDefault by the time the event bubbles
    // up to the document, so only one menu opens.
    if (!target || event.defaultPrevented || isNativeMenuTarget(target)) return
    const isKey = event instanceof KeyboardEvent
    // Shift with a right click, or selected text, leaves the browser's own menu in place. The menu
    // key is not subject to these two exceptions.
    if (isKey ? !isContextMenuKey(event) : event.shiftKey || hasSelectedText()) return
    event.preventDefault()
    // The capture listener has already run for this same event, so this is the present target's
    // reference. If it has none, the menu is named after the screen.
    const reference = references.pointedAt()
    setMenu({
      reference,
      name: (reference ?? references.menu.getReference()).name,
      point: isKey ? keyboardMenuAnchor(target) : { x: event.clientX, y: event.clientY },
      trigger: {
        current: target.closest<HTMLElement>('button, a, [tabindex]') ?? (document.activeElement as HTMLElement),
      },
      route,
    })
  })
  // Listens once for the provider's lifetime; the effect events see the latest render all the
  // same. One abort removes every listener.
  useEffect(() => {
    const listening = new AbortController()
    const { signal } = listening
    const onPoint = (event: Event) => point(event)
    const onOpen = (event: MouseEvent | KeyboardEvent) => open(event)
    for (const name of ['pointerdown', 'contextmenu', 'keydown'] as const)
      document.addEventListener(name, onPoint, { capture: true, signal })
    document.addEventListener('contextmenu', onOpen, { signal })
    document.addEventListener('keydown', onOpen, { signal })
    return () => listening.abort()
  }, [])

  return (
    <ReferenceMenuContext value={references.menu}>
      {children}
      {menu?.route === route && (
        <ContextMenu
          open
          point={menu.point}
          triggerRef={menu.trigger}
          ariaLabel={t('reference.menu')}
          widthClassName="w-64 max-w-[calc(100vw-16px)]"
          reference={menu.reference}
          items={[{ id: 'reference-target', type: 'label', label: menu.name }]}
          onClose={() => setMenu(null)}
        />
      )}
    </ReferenceMenuContext>
  )
}
