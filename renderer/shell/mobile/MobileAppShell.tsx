/*
 * Builds the phone's frame around a screen and owns what its parts share: the drawer gesture, the
 * pull gesture, the scroller and whether the keyboard is up. Header and tab bar only ask for the
 * drawer; the state change here then redraws it, makes the rest inert and moves the focus. A
 * change of pathname runs the other way, closing the drawer and starting the new screen at its
 * top.
 */
import { useEffect, useEffectEvent, useRef, useState, type ReactNode } from 'react'
import { useOptionalAppChat } from '../../contexts/app-chat.ts'
import { ChatDock } from '../chat/ChatDock.tsx'
import { useKnownPanelsOnly } from '../frame/app-panel.ts'
import { CreateProject } from '../frame/CreateProject.tsx'
import { useFramePlace } from '../frame/frame-place.ts'
import { FrameOverlays } from '../frame/FrameOverlays.tsx'
import { Screen } from '../frame/MainArea.tsx'
import { useDocumentTitleParts } from '../frame/title-names.ts'
import { useLiveProjectList } from '../projects/project-list.ts'
import { subscribeMobileKeyboard } from './device.ts'
import { Drawer } from './Drawer.tsx'
import { useDrawerGesture } from './drawer-gesture.ts'
import { MobileHeader } from './MobileHeader.tsx'
import { usePullGesture } from './pull-to-refresh.ts'
import { PullIndicator } from './PullIndicator.tsx'
import { TabBar } from './TabBar.tsx'

/**
 * Pixels from the left side within which a touch may start to pull the drawer in.
 */
const EDGE = 20

/** Whom the focus goes to when the drawer has opened, and when it has gone. */
function useDrawerFocus(isOpen: boolean, isVisible: boolean, goesToProjects: boolean) {
  const menu = useRef<HTMLButtonElement>(null)
  const close = useRef<HTMLButtonElement>(null)
  const projects = useRef<HTMLHeadingElement>(null)
  // Tells a drawer that was fully open from one that never got there. Without it the first mount,
  // or an edge swipe let go too early, would pull the focus to the menu button.
  const wasOpen = useRef(false)
  const enter = useEffectEvent(() => {
    wasOpen.current = true
    if (goesToProjects) projects.current?.scrollIntoView()
    // The projects heading is missing when there is no workspace, and then the close button takes
    // the focus.
    const target = (goesToProjects && projects.current) || close.current
    // The panel may still be sliding in at this point, so the browser must not scroll the frame to
    // reach the target.
    target?.focus({ preventScroll: true })
  })
  const leave = useEffectEvent(() => {
    const { activeElement } = document
    // Focus is handed back only when nobody holds it or when it is stuck in an inert part. If
    // something opened from the drawer has already taken it, it stays there.
    const isFree = !activeElement || activeElement === document.body || activeElement.closest('[inert]')
    if (wasOpen.current && isFree) menu.current?.focus({ preventScroll: true })
    wasOpen.current = false
  })
  useEffect(() => {
    if (isOpen) enter()
  }, [isOpen])
  useEffect(() => {
    if (!isVisible) leave()
  }, [isVisible])
  return { menu, close, projects }
}

/** The frame of the phone: header, screen, four tabs, and a drawer with the rest. */
export default function MobileAppShell({ children }: { children: ReactNode }) {
  const place = useFramePlace()
  const chat = useOptionalAppChat()
  const scroller = useRef<HTMLElement>(null)
  const drawer = useDrawerGesture()
  const pull = usePullGesture(scroller)
  const [goesToProjects, setGoesToProjects] = useState(false)
  const [hasKeyboard, setKeyboard] = useState(false)
  const isVisible = drawer.progress > 0 || drawer.isDragging
  // Stricter than `isVisible`: a half-drawn or dragged drawer is visible but not open, so the rest
  // of the frame turns inert only once it has settled at 1.
  const isOpen = drawer.progress === 1 && !drawer.isDragging
  const focus = useDrawerFocus(isOpen, isVisible, goesToProjects)
  useKnownPanelsOnly()
  useLiveProjectList()
  useDocumentTitleParts()
  useEffect(() => subscribeMobileKeyboard(setKeyboard), [])

  // An effect event, so it reads the present chat and drawer without making them reasons to run.
  // It also runs on mount; a change of the query string alone doesn't trigger it.
  const arrive = useEffectEvent(() => {
    drawer.close()
    scroller.current?.scrollTo(0, 0)
    if (!window.matchMedia('(prefers-reduced-motion: reduce)').matches)
      scroller.current?.animate([{ opacity: 0 }, { opacity: 1 }], 220)
    if (chat?.open) chat.closeChat()
  })
  useEffect(() => arrive(), [place.pathname])

  const openDrawer = (atProjects: boolean) => {
    setGoesToProjects(atProjects)
    drawer.open()
  }
  return (
    <div
      className="fixed inset-0 overflow-hidden bg-floor"
      onTouchStart={(event) => {
        // Touches inside the drawer bubble up to here too, and the visibility check keeps them
        // from starting a second swipe. A touch at x = 20 still counts, one at 21 doesn't.
        if (isVisible || hasKeyboard || event.touches[0]!.clientX > EDGE) return
        // Clears what an earlier tap on the projects tab left behind, so that a swipe leads the
        // focus to the close button.
        setGoesToProjects(false)
        drawer.startEdgeSwipe(event)
      }}
    >
      <MobileHeader menuRef={focus.menu} inert={isOpen} onOpenNavigation={() => openDrawer(false)} />
      <PullIndicator {...pull} />
      <main
        ref={scroller}
        inert={isOpen}
        className="h-full overflow-x-hidden overflow-y-auto overscroll-contain pt-[calc(4.25rem+env(safe-area-inset-top))] pb-[calc(5.75rem+env(safe-area-inset-bottom))]"
        style={{
          transform: pull.offset ? `translateY(${pull.offset}px)` : undefined,
          transition: pull.isDragging ? 'none' : 'transform 0.42s cubic-bezier(0.32, 0.72, 0, 1)',
        }}
        onTouchStart={pull.onTouchStart}
      >
        <Screen>{children}</Screen>
      </main>
      <TabBar
        isHidden={hasKeyboard}
        inert={isOpen}
        onProjects={() => openDrawer(true)}
        onScrollUp={() => scroller.current?.scrollTo({ top: 0, behavior: 'smooth' })}
      />
      <Drawer gesture={drawer} closeRef={focus.close} projectsRef={focus.projects} />
      {chat?.fullscreen && <ChatDock isNarrow />}
      <CreateProject kind="project" />
      <FrameOverlays place={place} />
    </div>
  )
}
