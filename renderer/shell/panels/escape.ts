import { useEffect, type RefObject } from 'react'
import { useEscapeLayer } from '../../ui/behaviour/escape.ts'
import { topmostPanel } from './focus.ts'

/** The open hosts, and what Escape does in each. */
const hosts = new Map<Element, () => void>()

/** Gives Escape to the host that covers the others, whichever opened last. */
export function usePanelEscape(host: RefObject<HTMLElement | null>, isOpen: boolean, onEscape: () => void) {
  useEffect(() => {
    const element = host.current
    if (!element || !isOpen) return
    hosts.set(element, onEscape)
    return () => void hosts.delete(element)
  }, [host, isOpen, onEscape])
  useEscapeLayer(isOpen, () => {
    const top = topmostPanel()
    const covering = [...hosts.keys()].find((element) => element.contains(top))
    const escape = covering && hosts.get(covering)
    if (escape) escape()
    else onEscape()
  })
}
