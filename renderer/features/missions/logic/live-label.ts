/*
 * Chooses the words shown while a live run answers a comment, from the newest of its events that
 * has a label.
 */
import type { MissionRun } from '../../../api/missions.ts'
import { text } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { normalizeActivityText } from './activity-text.ts'
import { isCommentReplyMission } from './progress-events.ts'
import { isLiveMission } from './run-status.ts'

const LABELS: Record<string, TextKey> = {
  finalizing: 'card.activityFeed.liveWriting',
  reviewing: 'card.activityFeed.liveVerifying',
  step_started: 'card.activityFeed.liveActing',
  local_runner_started: 'card.activityFeed.liveReadingContext',
  planning: 'card.activityFeed.liveAnalyzing',
}

/** What an agent does that is answering a comment. */
export function commentReplyLiveLabel(run: MissionRun | null | undefined, agent: string): string | null {
  if (!run || !isCommentReplyMission(run) || !isLiveMission(run.status)) return null
  // Events without a label are passed over: planning followed by llm_call still gives
  // liveAnalyzing.
  const last = run.progress?.findLast(({ event }) => Object.hasOwn(LABELS, event))
  // A step whose toolId contains "document" gets a label of its own instead of liveActing.
  const writes = last?.event === 'step_started' && normalizeActivityText(last.data['toolId']).includes('document')
  const key = writes ? 'card.activityFeed.liveCreatingDocument' : last && LABELS[last.event]
  // Without a labelled event there is no key, and the agent is thinking.
  return text(key || 'card.activityFeed.liveThinking', { agent })
}
