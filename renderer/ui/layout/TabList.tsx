import { Suspense, useEffect, useRef, type KeyboardEvent, type ReactNode } from 'react'
import { useScrollEdgeFade } from '../behaviour/useScrollEdgeFade.ts'
import { PaneLoading } from './PaneState.tsx'

export interface Tab<Id extends string = string> {
  id: Id
  label: string
  /** 14 px. */
  icon?: ReactNode
  /** A number, or a pill where it asks for something. */
  count?: ReactNode
  /** The icon says it alone. */
  hidesLabel?: boolean
}

export interface TabsProps<Id extends string> {
  /** What screen readers call them together. */
  label: string
  tabs: readonly Tab<Id>[]
  current: NoInfer<Id>
  onChange(id: NoInfer<Id>): void
  /** The id of the `TabPanel` that shows the current one. */
  panelId?: string
  className?: string
}

interface Props<Id extends string> extends TabsProps<Id> {
  tabClassName: string
  /** Of what scrolls. */
  stripClassName?: string
}

/** Where a key leads from a tab. */
const STEPS: Record<string, (at: number, count: number) => number> = {
  ArrowRight: (at, count) => (at + 1) % count,
  ArrowLeft: (at, count) => (at - 1 + count) % count,
  Home: () => 0,
  End: (_at, count) => count - 1,
}

/** One tab stop; arrows, Home and End show the other tabs. What finds no room can be scrolled to. */
export function TabList<Id extends string>({ label, tabs, current, onChange, panelId, ...look }: Props<Id>) {
  const list = useRef<HTMLDivElement>(null)
  const fade = useScrollEdgeFade()
  const found = tabs.findIndex(({ id }) => id === current)
  const at = Math.max(0, found)

  useEffect(() => {
    const strip = list.current?.parentElement
    const tab = list.current?.children[at]
    if (!strip || !(tab instanceof HTMLElement) || strip.scrollWidth <= strip.clientWidth) return
    strip.scrollTo({ left: tab.offsetLeft - (strip.clientWidth - tab.offsetWidth) / 2 })
  }, [at, tabs.length])

  const move = (event: KeyboardEvent<HTMLElement>) => {
    const next = STEPS[event.key]?.(at, tabs.length)
    if (next === undefined || event.altKey || event.ctrlKey || event.metaKey) return
    event.preventDefault()
    onChange(tabs[next]!.id)
    const tab = event.currentTarget.children[next]
    if (tab instanceof HTMLElement) tab.focus()
  }
  return (
    <div
      ref={fade.ref}
      style={fade.style}
      className={`relative min-w-0 overflow-x-auto [scrollbar-width:none] ${look.stripClassName ?? ''}`}
    >
      {/* oxlint-disable-next-line jsx-a11y/interactive-supports-focus -- the tabs inside have the focus */}
      <div ref={list} role="tablist" aria-label={label} className={look.className} onKeyDown={move}>
        {tabs.map(({ id, label: name, icon, count, hidesLabel }, index) => (
          <button
            key={id}
            id={panelId && `${panelId}-${id}`}
            type="button"
            role="tab"
            aria-selected={index === found}
            aria-controls={index === found ? panelId : undefined}
            tabIndex={index === at ? 0 : -1}
            onClick={() => onChange(id)}
            className={`flex shrink-0 items-center font-medium whitespace-nowrap text-muted -outline-offset-2 transition-colors hover:text-ink aria-selected:text-ink [&_svg]:size-3.5 ${look.tabClassName}`}
          >
            {icon}
            {hidesLabel ? <span className="sr-only">{name}</span> : name}
            {count !== undefined && <span className="text-xs font-normal text-faint tabular-nums">{count}</span>}
          </button>
        ))}
      </div>
    </div>
  )
}

interface PanelProps<Id extends string> {
  /** The `panelId` of its tabs. */
  id: string
  current: Id
  className?: string
  children: ReactNode
}

/** What the current tab shows. Its code may still load: the tabs stay, and keep the focus. */
export const TabPanel = <Id extends string>({ id, current, className = '', children }: PanelProps<Id>) => (
  <div id={id} role="tabpanel" aria-labelledby={`${id}-${current}`} className={className}>
    <Suspense fallback={<PaneLoading />}>{children}</Suspense>
  </div>
)
