import { useEffect, useEffectEvent } from 'react'
import { useLocation } from 'react-router'
import { useUpdateSearchParams } from '../../../contexts/url-state.ts'
import { isManagementPanel, parseTeamPanel, type TeamPagePanel } from '../logic/panel.ts'

/** Undefined while it isn't known. */
type Exists = (panel: TeamPagePanel) => boolean | undefined

/** The address says what is open. What there isn't, or what the person may not open, goes from it. */
export function useTeamPanel(canManage: boolean, exists: Exists) {
  const { search } = useLocation()
  const update = useUpdateSearchParams()
  const query = new URLSearchParams(search)
  const panel = parseTeamPanel(query)
  const isWrong = query.has('panel') && (!panel || (isManagementPanel(panel) && !canManage) || exists(panel) === false)
  /** Closes what was open when it was asked for, and nothing that was opened since. */
  const close = () =>
    update(
      (now) => {
        if (now.get('panel') !== query.get('panel') || now.get('id') !== query.get('id')) return
        now.delete('panel')
        now.delete('id')
      },
      { replace: true },
    )
  const refuse = useEffectEvent(() => close())
  useEffect(() => {
    if (isWrong) refuse()
  }, [isWrong, search])
  return {
    panel: isWrong ? null : panel,
    close,
    open({ kind, id }: TeamPagePanel) {
      update((now) => {
        now.set('panel', kind)
        if (id) now.set('id', id)
        else now.delete('id')
      })
    },
  }
}
export type TeamPanel = ReturnType<typeof useTeamPanel>
