import { useEffect, useEffectEvent } from 'react'
import { useLocation } from 'react-router'
import { useUpdateSearchParams } from '../../../contexts/url-state.ts'

const PARAMETER = 'settingsPanel'

/**
 * The question or form that is open over the settings. It stands in the address, so a link or a reload opens it again:
 * `mayOpen` says which may, and any other goes at once. Undefined while that isn't known.
 */
export function useSettingsPanel(mayOpen: (panel: string) => boolean | undefined) {
  const asked = new URLSearchParams(useLocation().search).get(PARAMETER)
  const update = useUpdateSearchParams()
  const permitted = asked === null ? undefined : mayOpen(asked)
  /** Takes this one back, unless another one was opened meanwhile. */
  const close = (panel = asked) =>
    update((query) => query.get(PARAMETER) === panel && query.delete(PARAMETER), { replace: true })
  const refuse = useEffectEvent(() => close())
  useEffect(() => {
    if (permitted === false) refuse()
  }, [permitted, asked])
  return {
    panel: permitted ? asked : null,
    open: (panel: string) => update((query) => query.set(PARAMETER, panel)),
    close,
  }
}
