import { use, useEffect, useLayoutEffect, useRef } from 'react'
import { UNSAFE_NavigationContext, useLocation, useNavigate, useNavigationType, type Location } from 'react-router'
import { isInvisibleStep } from '../core/app-panel.ts'
import {
  isClosing,
  parsePanelStack,
  serializePanelStack,
  type PanelStackAction,
  type PanelStackEntry,
} from '../core/panel-stack.ts'

/**
 * Knows where the person has gone last. While the code of the next screen loads, `useLocation` still says where they
 * were. Whoever changes a part of the address starts from this one.
 */
export const useRouterHistory = () =>
  use(UNSAFE_NavigationContext).navigator as unknown as { readonly location: Location }

/**
 * Changes the query of the address, with a step back unless it replaces the entry. No change goes nowhere. Answers false
 * when its screen is no longer the one where the person is.
 */
export function useUpdateSearchParams() {
  const navigate = useNavigate()
  const history = useRouterHistory()
  const { pathname } = useLocation()
  const isShown = useRef(false)
  useLayoutEffect(() => {
    isShown.current = true
    return () => {
      isShown.current = false
    }
  }, [])
  return (change: (query: URLSearchParams) => void, { replace = false } = {}): boolean => {
    const newest = history.location
    // Whoever waited for an answer may ask after the person has moved on, or is on the way to the next screen.
    if (!isShown.current || newest.pathname !== pathname) return false
    const query = new URLSearchParams(newest.search)
    const before = query.toString()
    change(query)
    if (query.toString() !== before)
      void navigate({ pathname, search: query.toString(), hash: newest.hash }, { replace })
    return true
  }
}

type NamedEntry = Pick<PanelStackEntry, 'type' | 'id'>

interface Rebuild {
  /** Gives a panel of the address back what the address does not say; a panel without an answer is dropped. */
  resolveEntry?(entry: NamedEntry): PanelStackEntry | null | undefined
  serializeEntry?(entry: PanelStackEntry): NamedEntry | null | undefined
}

const asItIs = (entry: PanelStackEntry) => entry
const mapKept = <From, To>(entries: readonly From[], map: (entry: From) => To | null | undefined): To[] =>
  entries.flatMap((entry) => map(entry) ?? [])

/** A stack of panels that lives in a query parameter; goes with a controlled `PanelStackProvider`. */
export function useUrlPanelStack(parameter: string, rebuild: Rebuild = {}) {
  const { resolveEntry = asItIs, serializeEntry = asItIs } = rebuild
  const updateSearchParams = useUpdateSearchParams()
  const text = new URLSearchParams(useLocation().search).get(parameter)
  return {
    stack: mapKept(parsePanelStack(text), resolveEntry),
    setStack(entries: readonly PanelStackEntry[], action?: PanelStackAction): boolean {
      const kept = serializePanelStack(mapKept(entries, serializeEntry))
      return updateSearchParams((query) => (kept ? query.set(parameter, kept) : query.delete(parameter)), {
        replace: action !== undefined && isClosing(action),
      })
    },
  }
}

/** Back acts on the page before a closed panel, not on its empty trace in the history. */
export function useCollapseDuplicateHistory() {
  const location = useLocation()
  const navigate = useNavigate()
  const way = useNavigationType()
  const previous = useRef(location)
  useEffect(() => {
    const left = previous.current
    previous.current = location
    if (way === 'POP' && left.key !== location.key && isInvisibleStep(left, location)) void navigate(-1)
  }, [location, way, navigate])
}
