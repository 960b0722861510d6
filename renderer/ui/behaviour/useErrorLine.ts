import { useState } from 'react'
import { useFailureNews } from './useFailureNews.ts'
import { useIsShown } from './useIsShown.ts'

/**
 * The one line in which a screen says what failed. Whoever has left the screen by then hears of it all the same, with
 * the `title` of what they did.
 */
export function useErrorLine(title?: string) {
  const [message, setMessage] = useState<string | null>(null)
  const isHere = useIsShown()
  // The same words once more would change nothing, and a screen reader would keep silent: a space makes them new.
  const say = (next: string) => setMessage((last) => (next === last ? `${next}\u00a0` : next))
  const tell = useFailureNews(say, title)
  return { message, isHere, show: (next: string | null) => (next ? tell(next) : setMessage(next)) }
}
