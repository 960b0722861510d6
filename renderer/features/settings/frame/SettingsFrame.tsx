/*
 * Lays out a settings screen: a header, an optional notice, and a navigation beside or above the
 * open section. It keeps no choice of its own: a click reports the id through `onChoose`, and the
 * parent passes back `current` and the matching `children`. The switch between the two layouts
 * follows the width of this frame, through container queries, and not that of the window.
 */
import { ArrowUpRight } from 'lucide-react'
import type { ReactNode } from 'react'
import { Link, useLocation } from 'react-router'
import { useScrollEdgeFade } from '../../../ui/behaviour/useScrollEdgeFade.ts'
import { ScreenHeader } from '../../../ui/layout/ScreenHeader.tsx'
import { ScrollArea } from '../../../ui/layout/ScrollArea.tsx'

export interface SectionEntry<Id extends string> {
  id: Id
  label: string
  icon: ReactNode
}

interface Props<Id extends string> {
  title: string
  /** Whose settings these are. */
  detail?: string | undefined
  icon: ReactNode
  actions: ReactNode
  /** Above the sections: what concerns all of them. */
  notice?: ReactNode
  sections: readonly SectionEntry<Id>[]
  current: Id
  /**
   * `NoInfer` keeps the handler out of working out `Id`, so the ids come from `sections` and
   * `current`, and a handler that doesn't fit them is a type error.
   */
  onChoose(id: NoInfer<Id>): void
  /** Screens of their own that people look for here. */
  links?: readonly { to: string; label: string; icon: ReactNode }[]
  children: ReactNode
}

/**
 * Shared by the section buttons and the links, so both look alike in the navigation.
 */
const ENTRY =
  'relative flex h-8 shrink-0 items-center gap-2.5 rounded-md px-2.5 text-left font-medium whitespace-nowrap text-muted transition hover:bg-hover hover:text-ink [&>svg]:size-3.5 [&>svg]:shrink-0'
/**
 * These styles hang on `aria-current`, so the attribute that tells a screen reader which section
 * is open also highlights it. The accent bar at the left edge is hidden in the narrow layout,
 * where the entries stand in a row.
 */
const CURRENT =
  'aria-[current]:bg-press aria-[current]:text-ink aria-[current]:before:absolute aria-[current]:before:inset-y-2 aria-[current]:before:left-0 aria-[current]:before:w-0.5 aria-[current]:before:rounded-full aria-[current]:before:bg-accent @max-3xl:aria-[current]:before:hidden'

/** Settings in sections: their list at the left, in a narrow window above, and the open one beside it. */
export function SettingsFrame<Id extends string>({ sections, current, onChoose, links = [], ...props }: Props<Id>) {
  const { title, detail, icon, actions, notice, children } = props
  // Its ref and its style both go to the `nav`, which is the element that scrolls when the entries
  // don't fit.
  const fade = useScrollEdgeFade()
  // The path is part of the scroll area's `place`, so sections with the same id on different paths
  // get different places.
  const { pathname } = useLocation()
  return (
    <div className="@container flex h-full min-h-0 flex-col">
      <ScreenHeader title={title} detail={detail} icon={icon}>
        {actions}
      </ScreenHeader>
      {notice}
      <div className="flex min-h-0 flex-1 flex-col @3xl:flex-row">
        <nav
          ref={fade.ref}
          style={fade.style}
          aria-label={title}
          className="relative flex shrink-0 gap-0.5 overflow-auto [scrollbar-width:none] @max-3xl:border-b @max-3xl:border-line @max-3xl:px-4 @max-3xl:py-2 @3xl:w-58 @3xl:flex-col @3xl:py-4 @3xl:pr-1 @3xl:pl-4"
        >
          {sections.map((section) => (
            <button
              key={section.id}
              type="button"
              aria-current={section.id === current ? 'page' : undefined}
              className={`${ENTRY} ${CURRENT}`}
              onClick={() => onChoose(section.id)}
            >
              {section.icon}
              <span className="truncate">{section.label}</span>
            </button>
          ))}
          {links.length > 0 && (
            <hr className="shrink-0 border-line @max-3xl:mx-1 @max-3xl:h-8 @max-3xl:border-l @3xl:my-2 @3xl:border-t" />
          )}
          {links.map((link) => (
            <Link key={link.to} to={link.to} className={ENTRY}>
              {link.icon}
              <span className="truncate">{link.label}</span>
              <ArrowUpRight aria-hidden className="ml-auto text-faint" />
            </Link>
          ))}
        </nav>
        {/* Anew for each section: nothing of the last one is left. */}
        <ScrollArea key={current} place={`settings ${pathname} ${current}`} className="min-w-0 p-4">
          <div className="mx-auto grid max-w-5xl gap-3">{children}</div>
        </ScrollArea>
      </div>
    </div>
  )
}
