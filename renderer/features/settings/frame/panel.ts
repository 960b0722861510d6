import { useEffect, useEffectEvent } from 'react'
import { useOpened } from '../../../contexts/url-state.ts'

/**
 * The question or form that is open over the settings. `mayOpen` says which may, and any other goes at once. Undefined
 * while that isn't known.
 */
export function useSettingsPanel(mayOpen: (panel: string) => boolean | undefined) {
  const { value: asked, open, close } = useOpened('settingsPanel')
  const permitted = asked === null ? undefined : mayOpen(asked)
  const refuse = useEffectEvent(() => close())
  useEffect(() => {
    if (permitted === false) refuse()
  }, [permitted, asked])
  return { panel: permitted ? asked : null, open, close }
}
