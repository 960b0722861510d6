import { warnOnFailure } from '../../core/warnings.ts'

/** Shows how something stands, now and after each change, until what this gives back is called. */
export function followState<State>(
  what: string,
  listen: (listener: (state: State) => void) => () => void,
  ask: () => Promise<State>,
  show: (state: State) => void,
) {
  let isOver = false
  const stop = listen((pushed) => {
    isOver = true
    show(pushed)
  })
  ask().then((first) => {
    // What was pushed meanwhile is newer.
    if (!isOver) show(first)
  }, warnOnFailure(what))
  return () => {
    isOver = true
    stop()
  }
}
