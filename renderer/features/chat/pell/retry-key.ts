import { makeOnce } from '../../../ui/forms/made-once.ts'

/** `makeOnce` for what the cloud tells apart by its key, whatever it answers. */
export async function withRetryKey<Result>(thing: string, work: (key: string) => Promise<Result>): Promise<Result> {
  const { result } = await makeOnce([thing], async (key) => ({ id: key, result: await work(key) }))
  return result
}
