/*
 * Draws one past event of a card as a line or card in the conversation. ActivityHistoryItem
 * chooses by the activity's kind and hands on the payload, whose fields are loosely typed and
 * therefore read with care. Attention entries and card events end in CompactActivityLine, missions
 * in an opening line with a report, and pipeline runs in their own card.
 */
import type { CardActivityItem } from '../../../api/card-activity.ts'
import { textFor, useText } from '../../../core/i18n.ts'
import { parseBlockerFailure, unsaidTitle } from '../attention/item-texts.ts'
import { failureTitle } from '../failure/failure-kind.ts'
import { technicalCounts } from '../logic/feed-rows.ts'
import { CardPipelineRunCard } from '../pipeline/CardPipelineRunCard.tsx'
import type { PipelineRunSnapshot } from '../pipeline/run-view.ts'
import { MissionReportView } from '../report/MissionReportView.tsx'
import { OpeningLine } from '../failure/OpeningLine.tsx'
import { CompactActivityLine } from './CompactActivityLine.tsx'

/**
 * Makes a missing, null or non-string field an empty string, so the rows can test for content
 * without checking types.
 */
const textIn = (value: unknown) => (typeof value === 'string' ? value.trim() : '')

interface Payload {
  payload: CardActivityItem['payload']
}

function AttentionRow({ payload }: Payload) {
  const t = useText()
  // Whatever is not exactly "open" counts as resolved, a missing status included.
  const isResolved = payload['status'] !== 'open'
  const title = textIn(payload['title'])
  const details = textIn(payload['details'])
  const answer = isResolved ? textIn(payload['resolutionText']) : ''
  const failure = parseBlockerFailure(title, details)
  const unsaid = unsaidTitle(title)
  // For a recognised failure the line shows a readable title, so the technical text moves into the
  // part that opens. Otherwise the details go there, unless they merely repeat the title.
  const more = failure ? failure.technical : details === title ? '' : details
  // Blank parts are filtered out before joining, so an answer without details starts without an
  // empty line.
  return (
    <CompactActivityLine
      label={t(isResolved ? 'card.activity.attentionResolvedLabel' : 'card.attention.summaryBlocked')}
      preview={failure ? t(failureTitle(failure.technical)) : unsaid ? t(unsaid) : title}
      extra={[more, answer].filter(Boolean).join('\n')}
    />
  )
}

/** An earlier run: what it did in figures, and its report on demand. */
function MissionHistoryRow({ payload }: Payload) {
  const t = useText()
  const technical = (payload['technicalSummary'] ?? {}) as Record<string, unknown>
  const counts = ['commandCount', 'filesReadCount', 'filesChangedCount'].map((name) => technical[name])
  // Figures are shown only when all three are numbers and at least one is not zero: 0, 3, 0 gives
  // counts, while 0, 0, 0 falls back to the general label. The check also backs the cast to
  // number[] below, whose order has to match the names above.
  const isCounted =
    technical['compactLabel'] === 'counts' && counts.every((count) => typeof count === 'number') && counts.some(Boolean)
  const summary = textIn(payload['summaryText'])
  return (
    <OpeningLine label={isCounted ? technicalCounts(...(counts as number[])) : t('card.activity.technicalDetails')}>
      {summary && <MissionReportView content={summary} />}
    </OpeningLine>
  )
}

/** Something that happened on the card before. */
export function ActivityHistoryItem({ activity: { kind, payload } }: { activity: CardActivityItem }) {
  const t = useText()
  switch (kind) {
    case 'attention':
      return <AttentionRow payload={payload} />
    case 'pipeline_run':
      // The payload itself is passed as the snapshot. The cast checks nothing at run time, so the
      // payload of this kind has to have that shape.
      return (
        <CardPipelineRunCard
          pipelineRunId={textIn(payload['pipelineRunId'])}
          fallbackTitle={textIn(payload['pipelineName']) || t('agents.timeline.pipelineCoordinatorStarted')}
          snapshot={payload as unknown as PipelineRunSnapshot}
        />
      )
    case 'mission':
      return <MissionHistoryRow payload={payload} />
    case 'card_event': {
      // The key is built at run time from the payload's type, so a type "moved" asks for
      // card.activity.event.moved; the general label is handed along with it.
      const label = textFor(`card.activity.event.${textIn(payload['type'])}`, t('card.activity.cardEvent'))
      return <CompactActivityLine label={label} preview={textIn(payload['actorName'])} />
    }
    // Kinds without a case of their own still get a line, with the general label and no preview.
    default:
      return <CompactActivityLine label={t('card.activity.cardEvent')} />
  }
}
