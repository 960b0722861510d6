import { useEffect, useEffectEvent, useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { passBars } from '../../../shell/frame/screen-focus.ts'
import { isForFrame } from '../../../shell/frame/shortcuts.ts'
import { leaveFile } from '../files/file-tabs.ts'
import { useProjectPlace, type ProjectModule } from '../page-context.ts'

const MODULES: Record<string, ProjectModule> = { o: 'overview', r: 'roadmap', d: 'documents' }

/** What is printed on the key, where Alt or a French keyboard writes something else with it. */
export const keyOf = ({ key, code }: Pick<KeyboardEvent, 'key' | 'code'>) =>
  (/^[a-z\d]$/i.test(key) ? key : (/^(?:Key|Digit)(.)$/.exec(code)?.[1] ?? '')).toLowerCase()

/** Alt with a number shows a view, with a letter another part of the project. Answers what to say of it. */
export function useProjectShortcuts() {
  const t = useText()
  const { module, scope, view, views, showModule, showView } = useProjectPlace()
  /** Counted: it is said again when a key leads to the same place once more. */
  const [told, setTold] = useState({ name: '', count: 0, isElsewhere: false })
  const press = useEffectEvent((event: KeyboardEvent) => {
    // With Ctrl it is the key for the third sign of a key.
    if (!event.altKey || event.ctrlKey || event.metaKey || !isForFrame(event)) return
    const key = keyOf(event)
    const wanted = MODULES[key]
    const next = /\d/.test(key) ? views[Number(key) - 1] : undefined
    if (!wanted && !(next && scope)) return
    event.preventDefault()
    leaveFile()
    const isElsewhere = wanted ? wanted !== module : module !== 'tasks' || next?.id !== view?.id
    const name = wanted ? t(`workUnit.module.${wanted}`) : next!.name
    setTold(({ count }) => ({ name, count: count + 1, isElsewhere }))
    if (wanted) showModule(wanted)
    else if (next && scope) showView(scope.id, next.id)
  })
  useEffect(() => {
    if (told.count) passBars(told.isElsewhere)
  }, [told])
  useEffect(() => {
    const listener = (event: KeyboardEvent) => press(event)
    document.addEventListener('keydown', listener)
    return () => document.removeEventListener('keydown', listener)
  }, [])
  return told
}
