import { useEffect, useLayoutEffect, useRef } from 'react'
import { useLocation, useNavigate, useNavigationType, type Location } from 'react-router'
import { isInvisibleStep } from '../core/app-panel.ts'
import {
  isClosing,
  parsePanelStack,
  serializePanelStack,
  type PanelStackAction,
  type PanelStackEntry,
} from '../core/panel-stack.ts'

type Change = (query: URLSearchParams) => void

/** The query that was asked for last, until the router has gone there: the next change of the same turn starts from it. */
let asked: { from?: Location; query: string } = { query: '' }

/** Changes the query of the address, with a step back unless it replaces the entry. No change goes nowhere. */
export function useUpdateSearchParams() {
  const navigate = useNavigate()
  const location = useLocation()
  const latest = useRef<Location>(null)
  useLayoutEffect(() => {
    latest.current = location
    return () => {
      latest.current = null
    }
  }, [location])
  return (change: Change, { replace = false } = {}) => {
    // Whoever waited for an answer may ask after the person has moved on.
    const here = latest.current
    if (here?.pathname !== location.pathname) return
    const { pathname, search, hash } = here
    const query = new URLSearchParams(asked.from === here ? asked.query : search)
    const before = query.toString()
    change(query)
    if (query.toString() === before) return
    asked = { from: here, query: query.toString() }
    void navigate({ pathname, search: asked.query, hash }, { replace })
  }
}

type NamedEntry = Pick<PanelStackEntry, 'type' | 'id'>

interface Rebuild {
  /** Gives a panel of the address back what the address does not say; a panel without an answer is dropped. */
  resolveEntry?(entry: NamedEntry): PanelStackEntry | null | undefined
  serializeEntry?(entry: PanelStackEntry): NamedEntry | null | undefined
}

const mapKept = <From, To>(entries: readonly From[], map: (entry: From) => To | null | undefined): To[] =>
  entries.flatMap((entry) => map(entry) ?? [])

/** A stack of panels that lives in a query parameter; goes with a controlled `PanelStackProvider`. */
export function useUrlPanelStack(parameter: string, rebuild: Rebuild = {}) {
  const { resolveEntry = (entry) => entry, serializeEntry = (entry) => entry } = rebuild
  const updateSearchParams = useUpdateSearchParams()
  const text = new URLSearchParams(useLocation().search).get(parameter)
  return {
    stack: mapKept(parsePanelStack(text), resolveEntry),
    setStack(entries: readonly PanelStackEntry[], action?: PanelStackAction) {
      const kept = serializePanelStack(mapKept(entries, serializeEntry))
      updateSearchParams((query) => (kept ? query.set(parameter, kept) : query.delete(parameter)), {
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
