import { meaningOf, UserFacingError } from '../../core/errors.ts'
import { isSame } from '../../core/is-same.ts'
import type { LiveList } from '../../core/live-list.ts'
import { lookBriefly } from '../../core/pause.ts'

export { isLost, sendAgainIfLost } from '../../core/send-again.ts'

/** How to find out what is so, after a change that came back as failed. */
export interface After<State> {
  /** Asks the cloud, and lets the screen show what it says. */
  read(): Promise<State>
  /** It is as the person wanted it, whoever has made it so. */
  isDone(state: State): boolean
  /** What somebody else has made of it meanwhile, in a sentence: then the refusal is no riddle. */
  overtakenBy?(state: State): string | undefined
}

/** The `read` of whatever stands in a list: the list shows the answer, too, whether or not its screen is still open. */
export const newestIn =
  <Data extends object>(list: Pick<LiveList<Data>, 'change'>, load: () => Promise<Data>) =>
  async () => {
    const newest = await load()
    list.change(() => newest)
    return newest
  }

/**
 * For everything that changes or removes something, as `makeOnce` is for what makes something. A lost answer is no
 * failure, and neither is a colleague who was quicker: after any failure the screen shows what the cloud has, and what
 * is as one wanted it counts as done, unless the cloud has plainly refused. Gives what the call answered, or what was read.
 */
export async function changeOnce<State, Answer = unknown>(
  change: () => Promise<Answer>,
  after: After<State>,
): Promise<Answer | State> {
  try {
    return await change()
  } catch (failure) {
    const state = await lookBriefly(after.read().then((value) => ({ value })))
    if (!state) throw failure
    // The cloud has done nothing: what looks done then is so for another reason.
    if (meaningOf(failure) !== 'refused' && after.isDone(state.value)) return state.value
    const news = after.overtakenBy?.(state.value)
    throw news ? new UserFacingError(news) : failure
  }
}

/** The same for some fields of a record: it is done once the record says all of them. */
export const patchOnce = <Row extends object, Patch extends object>(
  patch: Patch,
  send: (patch: Patch) => Promise<Row>,
  read: () => Promise<Row>,
): Promise<Row> => changeOnce(() => send(patch), { read, isDone: (now) => isSame({ ...now, ...patch }, now) })

/** The same for what stands in a list and shall leave it. */
export const removeOnce = (
  id: string,
  remove: () => Promise<unknown>,
  read: () => Promise<readonly { id: string }[]>,
) => changeOnce(remove, { read, isDone: (all) => !all.some((one) => one.id === id) })
