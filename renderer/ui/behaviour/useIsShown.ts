import { useCallback, useEffect, useRef } from 'react'

/** Answers whether the component still stands, for what ends after its reader may have gone elsewhere. */
export function useIsShown() {
  const isShown = useRef(false)
  useEffect(() => {
    isShown.current = true
    return () => {
      isShown.current = false
    }
  }, [])
  return useCallback(() => isShown.current, [])
}
