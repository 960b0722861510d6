import { useEffect, useEffectEvent } from 'react'

/** A field that goes away with its panel is left too: what was typed in it must not go with it. */
export function useLeave(settle: () => void) {
  const leave = useEffectEvent(settle)
  useEffect(() => () => leave(), [])
}
