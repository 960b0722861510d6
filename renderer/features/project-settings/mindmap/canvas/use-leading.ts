import type { Connection, FinalConnectionState, HandleType } from '@xyflow/react'
import { useRef } from 'react'
import type { Store } from '../../../../core/store.ts'
import type { MapEdge } from './elements.ts'
import type { Highlight } from './highlight.ts'

interface Regroup {
  problemOf(cardId: string, parentId: string | null): string | null
  setError(message: string): void
  hang(cardId: string, parentId: string | null): void
}

/**
 * Connects cards by their ends. An end of an edge can also be led elsewhere: its parent's gives the card another parent,
 * its own gives that parent another child, or leaves the card alone where no card is.
 */
export function useLeading({ problemOf, setError, hang }: Regroup, highlight: Store<Highlight>) {
  const led = useRef<{ childId: string; isParentEnd: boolean; isDone: boolean } | null>(null)
  const pairOf = ({ source, target }: Pick<Connection, 'source' | 'target'>) =>
    led.current?.isParentEnd
      ? { childId: led.current.childId, parentId: source }
      : { childId: target, parentId: source }
  const connect = (connection: Connection) => {
    const { childId, parentId } = pairOf(connection)
    const problem = problemOf(childId, parentId)
    setError(problem ?? '')
    if (!problem) hang(childId, parentId)
    return !problem
  }
  const choose = (edge: MapEdge | null) =>
    highlight.set((now) => ({ ...now, edge: edge && { id: edge.id, source: edge.source, target: edge.target } }))
  return {
    choose,
    canvas: {
      isValidConnection(connection: Connection | MapEdge) {
        const { childId, parentId } = pairOf(connection)
        return problemOf(childId, parentId) === null
      },
      onConnect(connection: Connection) {
        // The end of an edge that is led elsewhere is also told as a new one.
        if (!led.current) connect(connection)
      },
      onReconnectStart(_: unknown, edge: MapEdge, fixedEnd: HandleType) {
        led.current = { childId: edge.target, isParentEnd: fixedEnd === 'target', isDone: false }
        setError('')
        choose(edge)
      },
      onReconnect(_: MapEdge, connection: Connection) {
        if (led.current) led.current.isDone = connect(connection)
      },
      onReconnectEnd(_: unknown, edge: MapEdge, __: HandleType, { toHandle }: FinalConnectionState) {
        const { isParentEnd, isDone } = led.current ?? { isParentEnd: true, isDone: true }
        led.current = null
        choose(null)
        if (!isDone && !toHandle && !isParentEnd) hang(edge.target, null)
      },
    },
  }
}
