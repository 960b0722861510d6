import type { AdminErrorOccurrence } from '../../../api/error-issues.ts'

/** A number or a text says something, even 0. */
export const isEmptyContext = (context: unknown) =>
  context === null || context === undefined || (typeof context === 'object' && Object.keys(context).length === 0)

/** Whether there is more to an occurrence than when, where and who. */
export const hasDetails = (
  { context, stack, message, traceId }: Pick<AdminErrorOccurrence, 'context' | 'stack' | 'message' | 'traceId'>,
  sampleMessage: string,
) => !isEmptyContext(context) || Boolean(stack) || message !== sampleMessage || Boolean(traceId)
