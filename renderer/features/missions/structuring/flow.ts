import { messageKeyOfCode, UserFacingError } from '../../../core/errors.ts'
import type { StreamEvent } from '../../../core/event-streams.ts'
import { text } from '../../../core/i18n.ts'
import type { useCardStructure } from '../../cards/public.ts'

export type CardStructureFlow = ReturnType<typeof useCardStructure>

/** Reads the events of the AI until it is done. Fails when it says so, and when its answer breaks off. */
export async function readToEnd(
  events: AsyncIterable<StreamEvent>,
  onEvent: (event: StreamEvent, count: number) => void,
): Promise<void> {
  let [count, isComplete] = [0, false]
  let failure: Error | null = null
  try {
    for await (const event of events) {
      onEvent(event, ++count)
      if (event.event === 'complete') isComplete = true
      if (event.event !== 'error') continue
      const { code, message } = (event.data ?? {}) as { code?: unknown; message?: unknown }
      const key = messageKeyOfCode(code)
      failure = key ? new UserFacingError(text(key)) : new Error(typeof message === 'string' ? message : '')
      break
    }
  } catch (error) {
    // Before the first event the cloud has refused, and says why.
    if (!count) throw error
  }
  if (failure) throw failure
  if (!isComplete) throw new UserFacingError(text('wizard.aiStreamInterrupted'))
}
