import { useEffect, useEffectEvent } from 'react'
import { useOpened } from '../../../contexts/url-state.ts'

const useAddress = () => useOpened('settingsPanel')

/** What the address asks for, whether or not it may open. */
export const useAskedPanel = () => useAddress().value

/** What a panel is about whose name begins like this: the id behind `remove-member:`. */
export const subjectOf = (panel: string | null, start: string) =>
  panel?.startsWith(start) ? panel.slice(start.length) : undefined

/**
 * The question or form that is open over the settings. `mayOpen` says which may, and any other goes at once. Undefined
 * while that isn't known.
 */
export function useSettingsPanel(mayOpen: (panel: string) => boolean | undefined) {
  const { value: asked, open, close } = useAddress()
  const permitted = asked === null ? undefined : mayOpen(asked)
  const refuse = useEffectEvent(() => close())
  useEffect(() => {
    if (permitted === false) refuse()
  }, [permitted, asked])
  return { panel: permitted ? asked : null, open, close }
}
