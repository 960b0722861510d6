import { useEffect, useState } from 'react'
import type { ScopeView } from '../../../api/scopes.ts'
import { leaveFile } from '../files/file-tabs.ts'
import { readOpenTabs, writeOpenTabs } from '../logic/open-tabs.ts'
import { settleTabs } from '../logic/open-views.ts'
import { useProjectData, useProjectPlace } from '../page-context.ts'

/** The views of the open board that stand in tabs, and those that were closed. */
export function useOpenViews() {
  const { projectId } = useProjectData()
  const { scope, view, views, showView, showModule } = useProjectPlace()
  const [known, setKnown] = useState({ projectId: '', place: '', open: [] as readonly string[] })
  // Not the view alone: a tab that is being closed must not come back before the page has gone to the next one.
  const place = `${views.map(({ id }) => id).join()} ${view?.id}`
  let { open } = known
  if (known.projectId !== projectId || known.place !== place) {
    open = settleTabs(known.projectId === projectId ? open : readOpenTabs(projectId), views, view?.id)
    setKnown({ projectId, place, open })
  }
  useEffect(() => writeOpenTabs(projectId, open), [projectId, open])

  const keep = (ids: readonly string[]) => setKnown({ projectId, place, open: ids })
  const show = (id: string) => {
    leaveFile()
    if (scope) showView(scope.id, id)
  }
  return {
    tabs: open.flatMap((id) => views.find((other) => other.id === id) ?? []),
    closed: views.filter(({ id }) => !open.includes(id)),
    show,
    closeTab({ id }: ScopeView) {
      const left = open.filter((other) => other !== id)
      keep(left)
      if (id !== view?.id) return
      const next = left.at(-1)
      if (next) show(next)
      else showModule('overview')
    },
    closeOthers({ id }: ScopeView) {
      keep([id])
      if (id !== view?.id) show(id)
    },
  }
}
