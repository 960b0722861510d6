import { useEffect, useEffectEvent } from 'react'

/** Asks again and again while somebody looks, one question at a time. Whoever comes back gets an answer at once. */
export function usePoll(isOn: boolean, delay: number, ask: () => Promise<unknown>) {
  const next = useEffectEvent(() => ask())
  useEffect(() => {
    if (!isOn) return
    let timer: ReturnType<typeof setTimeout> | undefined
    let isGone = false
    let isAsking = false
    const run = async () => {
      clearTimeout(timer)
      if (isAsking || isGone || document.visibilityState === 'hidden') return
      isAsking = true
      await next().catch(() => {})
      isAsking = false
      if (!isGone) timer = setTimeout(() => void run(), delay)
    }
    const onReturn = () => void run()
    timer = setTimeout(() => void run(), delay)
    document.addEventListener('visibilitychange', onReturn)
    return () => {
      isGone = true
      clearTimeout(timer)
      document.removeEventListener('visibilitychange', onReturn)
    }
  }, [isOn, delay])
}
