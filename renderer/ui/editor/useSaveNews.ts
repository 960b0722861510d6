import { useState } from 'react'

/**
 * For a line that says how a text is stored: read out are each failure, and once that it is saved. Whoever writes hears
 * nothing at every pause.
 */
export function useSaveNews(state: string, isFailure: boolean, isSaved: boolean): 'polite' | 'off' {
  const [seen, setSeen] = useState({ state, isSafe: false, isNews: isFailure })
  if (seen.state !== state)
    setSeen({
      state,
      isSafe: isSaved || (seen.isSafe && !isFailure),
      isNews: isFailure || (isSaved && !seen.isSafe),
    })
  return seen.isNews ? 'polite' : 'off'
}
