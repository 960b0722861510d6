import type { CardActivityItem } from '../../../api/card-activity.ts'
import type { CardComment } from '../../../api/card-comments.ts'
import type { MissionRun } from '../../../api/missions.ts'
import { buildCardFeed, humanGuidanceStates, latestPipelineRunId, waitsForInput } from '../logic/feed-entries.ts'

/**
 * What the conversation is made of. A hook of its own, without others in it, and told to: only so does the compiler
 * remember the entries, which would be put together for every typed letter.
 */
export function useCardFeed(
  comments: readonly CardComment[],
  run: MissionRun | null,
  history: readonly CardActivityItem[],
) {
  'use memo'
  const groups = buildCardFeed(comments, run, history)
  return {
    groups,
    ids: groups.map(({ id }) => id),
    guidance: humanGuidanceStates(run),
    pipelineRunId: latestPipelineRunId(run),
    /** Its workflow waits for somebody. */
    isWaiting: waitsForInput(run),
  }
}
