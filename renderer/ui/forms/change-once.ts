import { UserFacingError } from '../../core/errors.ts'
import { lookBriefly } from '../../core/pause.ts'

/** How to find out what is so, after a change that came back as failed. */
export interface After<State> {
  /** Asks the cloud, and lets the screen show what it says. */
  read(): Promise<State>
  /** It is as the person wanted it, whoever has made it so. */
  isDone(state: State): boolean
  /** What somebody else has made of it meanwhile, in a sentence: then the refusal is no riddle. */
  overtakenBy?(state: State): string | undefined
}

/**
 * For everything that changes or removes something, as `makeOnce` is for what makes something. A lost answer is no
 * failure, and neither is a colleague who was quicker: after any failure the screen shows what the cloud has, and what
 * is as one wanted it counts as done. Rejects only where it isn't.
 */
export async function changeOnce<State>(change: () => Promise<unknown>, after: After<State>): Promise<void> {
  try {
    await change()
  } catch (failure) {
    const state = await lookBriefly(after.read().then((value) => ({ value })))
    if (!state) throw failure
    if (after.isDone(state.value)) return
    const news = after.overtakenBy?.(state.value)
    throw news ? new UserFacingError(news) : failure
  }
}
