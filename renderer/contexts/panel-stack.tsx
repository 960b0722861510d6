import { createContext, use, useLayoutEffect, useRef, useState, type ReactNode } from 'react'
import { reducePanelStack, type PanelStackAction, type PanelStackEntry } from '../core/panel-stack.ts'

interface PanelStack {
  /** Bottom first. */
  stack: readonly PanelStackEntry[]
  pushPanel(entry: PanelStackEntry): void
  replacePanel(entry: PanelStackEntry): void
  popPanel(): void
  popToPanel(index: number): void
  removePanel(id: string): void
  closeAll(): void
  bringPanelToFront(type: string, id: string): void
}

const PanelStackContext = createContext<PanelStack | null>(null)

interface Props {
  children: ReactNode
  /** Whoever keeps the stack itself, in the address for instance, gives it here and hears of every change. */
  stack?: readonly PanelStackEntry[]
  onStackChange?(stack: readonly PanelStackEntry[], action: PanelStackAction): void
}

export function PanelStackProvider({ children, stack: given, onStackChange }: Props) {
  const [own, setOwn] = useState<readonly PanelStackEntry[]>([])
  const stack = given ?? own
  // Several actions of one turn build on each other, before the new stack comes back.
  const latest = useRef(stack)
  useLayoutEffect(() => {
    latest.current = stack
  }, [stack])

  const act = (action: PanelStackAction) => {
    latest.current = reducePanelStack(latest.current, action)
    if (given) onStackChange?.(latest.current, action)
    else setOwn(latest.current)
  }
  const value: PanelStack = {
    stack,
    pushPanel: (entry) => act({ type: 'PUSH', entry }),
    replacePanel: (entry) => act({ type: 'REPLACE', entry }),
    popPanel: () => act({ type: 'POP' }),
    popToPanel: (index) => act({ type: 'POP_TO', index }),
    removePanel: (id) => act({ type: 'REMOVE', id }),
    closeAll: () => act({ type: 'CLOSE_ALL' }),
    bringPanelToFront: (type, id) => act({ type: 'BRING_TO_FRONT', entryType: type, id }),
  }
  return <PanelStackContext value={value}>{children}</PanelStackContext>
}

export const useOptionalPanelStack = () => use(PanelStackContext)

export function usePanelStack(): PanelStack {
  const panels = useOptionalPanelStack()
  if (!panels) throw new Error('usePanelStack must be used inside PanelStackProvider')
  return panels
}
