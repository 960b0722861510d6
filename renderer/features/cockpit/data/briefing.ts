import { useQuery } from '@tanstack/react-query'
import type { PilotageBriefing } from '../../../api/pilotage-records.ts'
import { generatePilotageBriefing } from '../../../api/pilotage.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'

/** The newer of two briefings: somebody else may have asked for one meanwhile. */
const newer = (one: PilotageBriefing | null, other: PilotageBriefing | null) =>
  one && other ? (Date.parse(one.generatedAt) >= Date.parse(other.generatedAt) ? one : other) : (one ?? other)

/**
 * The newest briefing of a workspace, which somebody can have written anew. Whatever shows it shares what is on its
 * way: it is a query that runs only when it is asked for.
 */
export function useBriefing({ orgSlug, wsSlug }: { orgSlug: string; wsSlug: string }, last: PilotageBriefing | null) {
  const t = useText()
  const { data, error, isFetching, refetch } = useQuery({
    queryKey: ['written-briefing', orgSlug, wsSlug],
    queryFn: () => generatePilotageBriefing(orgSlug, wsSlug),
    enabled: false,
  })
  return {
    briefing: newer(data ?? null, last),
    isWriting: isFetching,
    error: error && safeErrorMessage(error, t('api.pilotage.generateBriefingFailed')),
    write: () => refetch({ cancelRefetch: false }),
  }
}
