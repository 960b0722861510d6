import { useEffect, useEffectEvent } from 'react'
import { isForFrame } from '../../../shell/frame/shortcuts.ts'
import { leaveFile } from '../files/file-tabs.ts'
import { useProjectPlace, type ProjectModule } from '../page-context.ts'

const MODULES: Record<string, ProjectModule> = { o: 'overview', r: 'roadmap', d: 'documents' }

/** What is printed on the key, where Alt or a French keyboard writes something else with it. */
export const keyOf = ({ key, code }: Pick<KeyboardEvent, 'key' | 'code'>) =>
  (/^[a-z\d]$/i.test(key) ? key : (/^(?:Key|Digit)(.)$/.exec(code)?.[1] ?? '')).toLowerCase()

/** Alt with a number shows a view, with a letter another part of the project. */
export function useProjectShortcuts() {
  const { scope, views, showModule, showView } = useProjectPlace()
  const press = useEffectEvent((event: KeyboardEvent) => {
    // With Ctrl it is the key for the third sign of a key.
    if (!event.altKey || event.ctrlKey || event.metaKey || !isForFrame(event)) return
    const key = keyOf(event)
    const module = MODULES[key]
    const view = /\d/.test(key) ? views[Number(key) - 1] : undefined
    if (!module && !(view && scope)) return
    event.preventDefault()
    leaveFile()
    if (module) showModule(module)
    else if (view && scope) showView(scope.id, view.id)
  })
  useEffect(() => {
    const listener = (event: KeyboardEvent) => press(event)
    document.addEventListener('keydown', listener)
    return () => document.removeEventListener('keydown', listener)
  }, [])
}
