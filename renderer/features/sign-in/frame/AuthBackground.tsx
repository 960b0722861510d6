import { useEffect, useRef } from 'react'
import { warnOnFailure } from '../../../core/warnings.ts'
import { useMediaQuery } from '../../../ui/behaviour/useMediaQuery.ts'

const DELAY_MS = 250
const loadScene = () => import('./scene/scene.ts')

/** Moving lights behind the brand's words. They come after the form can be used, and can be done without. */
export function AuthBackground() {
  const container = useRef<HTMLDivElement>(null)
  const isStill = useMediaQuery('(prefers-reduced-motion: reduce)')

  useEffect(() => {
    if (isStill) return
    let isGone = false
    let stop: (() => void) | undefined
    const begin = async () => {
      const { startScene } = await loadScene()
      if (!isGone && container.current) stop = startScene(container.current)
    }
    const timer = setTimeout(() => void begin().catch(warnOnFailure('sign-in background')), DELAY_MS)
    return () => {
      isGone = true
      clearTimeout(timer)
      stop?.()
    }
  }, [isStill])

  return <div ref={container} aria-hidden className="auth-scene" />
}
