import { useEffect } from 'react'
import { matchPath } from 'react-router'
import { absolutePath, type KnownPath } from '../core/addresses.ts'
import { allAddresses, offered } from '../core/features.ts'

/** Where most people go first. */
const NEXT: KnownPath = 'projects/:id'
/** By then the first screen stands. */
const NEXT_AFTER_MS = 2000

const load = (path: string) =>
  offered('screens')
    .find((screen) => screen.path === path)
    ?.load()
    // Whoever opens it is told.
    .catch(() => {})

/** On the desktop the place stands in the fragment. */
const placeOf = ({ hash, pathname }: HTMLAnchorElement) =>
  hash.startsWith('#/') ? hash.slice(1).replace(/\?.*/, '') : pathname

/** Loads the code of a screen when somebody points at a link to it: at the press it is there. */
export function usePreloading() {
  useEffect(() => {
    let last: Element | null = null
    const look = ({ target }: Event) => {
      const link = target instanceof Element ? target.closest<HTMLAnchorElement>('a[href]') : null
      if (!link || link === last) return
      last = link
      const place = placeOf(link)
      const address = allAddresses().find((one) => matchPath(absolutePath(one), place))
      if (address) void load(address.path)
    }
    const timer = setTimeout(() => requestIdleCallback(() => void load(NEXT)), NEXT_AFTER_MS)
    for (const event of ['pointerover', 'focusin']) document.addEventListener(event, look, { passive: true })
    return () => {
      clearTimeout(timer)
      for (const event of ['pointerover', 'focusin']) document.removeEventListener(event, look)
    }
  }, [])
}

/** Loads the code of a screen to which rows and buttons lead from the open one: nobody points at a link on the way. */
export function usePreloadedScreen(path: KnownPath) {
  useEffect(() => {
    const pending = requestIdleCallback(() => void load(path))
    return () => cancelIdleCallback(pending)
  }, [path])
}
