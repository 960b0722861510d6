import type { LiveList } from '../../../core/live-list.ts'

const APART_MS = 100

type Update<Data> = (data: Data) => Data

/** Joins events with whole records that come quickly, so that a lively board is drawn some times a second. The first one shows at once. */
export function joinBursts() {
  const waiting = new Map<LiveList<object>, Update<object>[]>()
  let timer: ReturnType<typeof setTimeout> | undefined

  const flush = () => {
    clearTimeout(timer)
    timer = waiting.size ? setTimeout(flush, APART_MS) : undefined
    const bursts = [...waiting]
    waiting.clear()
    for (const [list, updates] of bursts)
      list.change((data) => updates.reduce((before, update) => update(before), data), { isWhole: true })
  }
  const join = <Data extends object>(list: LiveList<Data>, update: Update<Data>) => {
    const key = list as unknown as LiveList<object>
    waiting.set(key, [...(waiting.get(key) ?? []), update as unknown as Update<object>])
    if (!timer) flush()
  }
  /** `flush` is for whoever counts on from what the events before have told. */
  return Object.assign(join, { flush })
}
