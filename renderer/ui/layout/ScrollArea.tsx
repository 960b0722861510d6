import { useEffectEvent, useLayoutEffect, useRef, type ReactNode } from 'react'

const places = new Map<string, number>()

interface Props {
  /** Names what is read: under the same name it opens where it was left, under a new one at the top. */
  place: string
  /** Given where nothing inside can have the focus: arrows then scroll it. */
  label?: string
  /** Whoever comes to the screen by keyboard begins here: no ring goes around all of it. */
  isLanding?: boolean
  className?: string
  children: ReactNode
}

/** Fills what is left of a column and scrolls by itself. Draw it once its content is there: an empty one has no place. */
export function ScrollArea({ place, label, isLanding = false, className = '', children }: Props) {
  const area = useRef<HTMLDivElement>(null)
  const top = useRef(0)
  const isNew = useRef(true)
  const open = useEffectEvent(() => {
    top.current = places.get(place) ?? 0
    // A new one is at its top already: to ask for that would have the browser lay out everything at once.
    if (area.current && (top.current > 0 || !isNew.current)) area.current.scrollTop = top.current
    isNew.current = false
  })
  useLayoutEffect(() => {
    open()
    return () => void places.set(place, top.current)
  }, [place])
  return (
    <div
      ref={area}
      data-landing={isLanding || undefined}
      {...(label && { role: 'region', 'aria-label': label, tabIndex: 0 })}
      onScroll={(event) => {
        if (event.target === event.currentTarget) top.current = event.currentTarget.scrollTop
      }}
      className={`relative min-h-0 flex-1 scroll-py-2 overflow-y-auto ${isLanding ? 'outline-none' : '-outline-offset-2'} ${className}`}
    >
      {children}
    </div>
  )
}
