/*
 * Draws a card's conversation out of its comments, its history and its run, with the action card
 * and the composer below. Hooks load the three sources, `useCardFeed` joins them into groups, and
 * `Feed` derives from run and card what the agent is doing. `useFreshness` reads again after
 * changes, but only once everything has loaded, as until then its stamp is null. Callbacks for the
 * entries are kept the same between drawings by `useTalkActions`.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { CardComment } from '../../../api/card-comments.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import type { Slots } from '../../../core/features.ts'
import { useLanguage, useText } from '../../../core/i18n.ts'
import { createStore } from '../../../core/store.ts'
import { Button } from '../../../ui/Button.tsx'
import { PaneEmpty } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { useCardComments, useCardDetail } from '../../cards/public.ts'
import { CommentComposer } from '../composer/CommentComposer.tsx'
import { FileLinkContext, useFileReader } from '../data/file-reader.ts'
import { useCardHistory } from '../data/history.ts'
import { useResume } from '../data/resume.ts'
import { useCardRun } from '../data/run.ts'
import { FileContentOverlay } from '../files/FileContentOverlay.tsx'
import { readsAtStops } from '../logic/feed-entries.ts'
import { CardWorkflowLaunch } from '../launch/CardWorkflowLaunch.tsx'
import { commentReplyLiveLabel } from '../logic/live-label.ts'
import { isLiveMission } from '../logic/run-status.ts'
import { PipelineRunContext, usePipelineRunSnapshot } from '../pipeline/followed-run.ts'
import { AgentTypingBubble, WaitingLine } from './AgentBubbles.tsx'
import { Conversation, Entries, EntriesLoading } from './Conversation.tsx'
import { CardDependencyLinks } from './DependencyLinks.tsx'
import { CardDescriptionPreview } from './DescriptionPreview.tsx'
import { MissionActionCard, type MissionActionState } from './MissionActionCard.tsx'
import { useCardFeed } from './useCardFeed.ts'
import { useReading } from './useReading.ts'

type Props = Slots['cardActivity']

/** The agent's report may be posted a moment after the run has ended. */
const REPORT_AFTER_MS = 1500

/** What can be read again: the talk, what happened, and the run. */
interface Readers {
  /**
   * The results are `unknown` because nobody here waits for them: each call just starts a read.
   */
  readTalk(): unknown
  readHistory(): unknown
  readRun(): unknown
}

/** Reads again what no event tells of in full. */
function useFreshness(cardId: string, stamp: string | null, isOver: boolean, readers: Readers) {
  // An effect event, so the effects below call the newest readers without listing them as
  // dependencies; the object is a new one at each drawing.
  const readAll = useEffectEvent(() => {
    readers.readTalk()
    readers.readHistory()
    readers.readRun()
  })
  // For events that name this card. The talk is not read here, unlike in `readAll`.
  const readHistory = useEffectEvent(() => {
    readers.readHistory()
    // A run that goes on tells of itself.
    if (isOver) readers.readRun()
  })
  // The last stamp that was dealt with, or null before the first. It is a ref because changing it
  // needs no new drawing.
  const known = useRef<string>(null)
  useEffect(() => {
    // Null means still loading. The first real stamp is just remembered, since what it stands for
    // has only now been read; from the second on a change reads all. So null, "r1 queued queued",
    // "r2 queued queued" gives one read, at the last.
    if (stamp === null || known.current === stamp) return
    const isFirst = known.current === null
    known.current = stamp
    if (isFirst) return
    readAll()
    if (!isOver) return
    // Reads once more after 1.5 seconds; a further change of stamp or unmounting cancels it.
    const timer = setTimeout(() => readAll(), REPORT_AFTER_MS)
    return () => clearTimeout(timer)
  }, [stamp, isOver])
  useEffect(() => {
    const listening = new AbortController()
    const hear = ({ detail }: WindowEventMap['ws:card:attention-updated' | 'ws:card:updated']) => {
      // The two events carry the id in different places: in `detail.card.id` where there is a
      // card, else in `detail.cardId`.
      if (('card' in detail ? detail.card.id : detail.cardId) === cardId) readHistory()
    }
    // After a gap there is no telling which events were lost, so everything is read, whatever the
    // card.
    addEventListener('ws:missed', () => readAll(), listening)
    for (const name of ['ws:card:attention-updated', 'ws:card:updated'] as const)
      addEventListener(name, hear, listening)
    return () => listening.abort()
  }, [cardId])
}

/** The same functions for as long as the conversation is there: it must not be drawn anew for each typed letter. */
function useTalkActions(talk: ReturnType<typeof useCardComments>) {
  // The initializer runs once per mounted feed, so both functions keep their identity. They look
  // into `latest` when called and thus don't hold on to the `talk` of the first drawing.
  const [actions] = useState(() => {
    const latest = createStore(talk)
    return {
      latest,
      react: (comment: CardComment, emoji: string) => latest.get().react(comment, emoji),
      remove: ({ id }: CardComment) => latest.get().remove(id),
    }
  })
  // Without a dependency list on purpose of freshness: it runs after each drawing that is
  // committed, and a click after that meets the present `talk`.
  useEffect(() => actions.latest.set(talk))
  return actions
}

/** Tells whoever listens who has commented since the card was opened. Its words are read in the conversation. */
function CommentNews({ comments, userId }: { comments: readonly CardComment[]; userId: string | undefined }) {
  // The paragraph is there even without news, because screen readers tell of changes inside a
  // status region more reliably than of a region that appears with its text.
  const t = useText()
  const { card } = useCardDetail()
  const last = comments.at(-1)
  // Mounted once the feed is ready, so comments that were already loaded are not news. With none,
  // '' is less than any other string, and the first comment to come counts.
  const [since] = useState(last?.createdAt ?? '')
  // Compares the times as strings, which holds as long as they are written in one format. One's
  // own comment is not announced.
  const isNews = last !== undefined && last.createdAt > since && last.authorId !== userId
  return (
    <p role="status" className="sr-only">
      {isNews && (
        // Drawn anew for each, or the second one of a person would be silent.
        <span
          key={last.id}
        >{`${last.authorName} ${t('sidebar.notification.commentAdded', { title: card.title })}`}</span>
      )}
    </p>
  )
}

function Feed({ isLaunchOpen, onLaunchClose, onWriteDescription, onOpenAttention }: Props) {
  const t = useText()
  const { user } = useAuth()
  const { card, project, mission, can } = useCardDetail()
  const { orgSlug, wsSlug, projectId } = project
  const talk = useCardComments()
  const actions = useTalkActions(talk)
  const history = useCardHistory()
  const shown = useCardRun()
  const resume = useResume(shown)
  const files = useFileReader(projectId)
  const [replyTo, setReplyTo] = useState<CardComment | null>(null)
  const { run } = shown

  const isRunLive = isLiveMission(run?.status)
  const { groups, ids, guidance, pipelineRunId, isWaiting } = useCardFeed(talk.comments, run, history.items)
  // Also true where the run can't be read, for instance without the right to run agents.
  // `isAwaited` is narrower: without that right it holds for 'queued' only.
  const isStarting = !run && mission.status !== null
  // A run that waits for input is not live here, even if its status is; the composer then gets no
  // live run.
  const isLive = (isRunLive || isStarting) && !isWaiting
  // Whoever may not see runs never sees this one begin.
  const isAwaited = isStarting && (can.runAgents || mission.status === 'queued')
  const agent = project.members.find(({ userId }) => userId === run?.agentUserId)
  const assigned = card.assignees.find(({ isAgent }) => isAgent)
  // A missing or blank name falls through to the next: the run's agent, the first assigned agent,
  // a general word.
  const agentName = agent?.name?.trim() || assigned?.name?.trim() || t('card.activityFeed.agentName')
  const followed = usePipelineRunSnapshot(orgSlug, wsSlug, isRunLive ? pipelineRunId : null)

  const liveLabel = commentReplyLiveLabel(run, agentName)
  const isSettled = !history.isLoading && !shown.isLoading && !talk.isLoading
  const [isReady, setReady] = useState(isSettled)
  // Goes one way only. A later run loads under its own key, and its `isLoading` must not put the
  // placeholder in place of a conversation that somebody reads.
  if (isSettled && !isReady) setReady(true)
  useFreshness(card.id, isReady ? `${shown.runId} ${run?.status} ${mission.status}` : null, !isRunLive, {
    readTalk: talk.retry,
    readHistory: history.refresh,
    readRun: shown.refresh,
  })
  const reading = useReading({
    ids,
    stamp: `${ids.at(-1)} ${liveLabel} ${shown.runId} ${run?.status} ${run?.progress?.length}`,
    isReady,
    isTopWanted: isLaunchOpen,
  })
  // Asks for older pages only when no loaded group is held back: 50 loaded and 30 drawn shows no
  // button.
  const hasOlder = history.hasOlder && ids.length <= reading.drawn

  // What is known of the run itself is newer than what the card's history said of it.
  const stored = history.actionState
  const isStale = stored === 'live' && run !== null && !isRunLive && !mission.status
  // Open approvals turn a stored state into 'blocked', except 'none' and 'live'.
  const needsApproval = card.pendingApprovalCount > 0 && stored !== 'none' && stored !== 'live'
  // The order decides. With the history at 'live', the run over, no mission status and 2 approvals
  // pending, `isStale` holds and the result is 'none'.
  const actionState: MissionActionState = isLive ? 'live' : isStale ? 'none' : needsApproval ? 'blocked' : stored
  const isEmpty = !ids.length && !liveLabel
  // An error of the run shows only in an empty conversation; otherwise the entries stand without
  // it.
  const failure = talk.error ?? history.error ?? (isEmpty ? shown.error : null)
  const add: typeof talk.add = (said) => {
    talk.add(said)
    reading.toEnd()
    // Once more in the next frame, as the first call can come before the new comment is drawn.
    requestAnimationFrame(reading.toEnd)
  }
  const retry = () => {
    void talk.retry()
    void history.reload()
    // Talk and history are read again in any case, the run only after an error.
    if (shown.error) void shown.reload()
  }

  return (
    <PipelineRunContext value={followed}>
      <FileLinkContext value={files.open}>
        <div className="flex h-full flex-col">
          <Conversation reading={reading} label={t('cardTemplate.item.activity')}>
            <CardWorkflowLaunch open={isLaunchOpen} onClose={onLaunchClose} />
            {hasOlder && isReady && (
              <Button
                variant="ghost"
                size="sm"
                className="justify-self-center"
                disabled={history.isLoadingOlder}
                onClick={() => {
                  // Loading alone would not do: with 30 groups drawn and 30 older ones arriving,
                  // `slice(-reading.drawn)` would still cut the older ones off.
                  reading.drawMore()
                  void history.loadOlder()
                }}
              >
                {history.isLoadingOlder && <Spinner />}
                {t('card.activity.loadMore')}
              </Button>
            )}
            {hasOlder && history.olderError && (
              <p role="alert" className="text-center text-xs text-error">
                {history.olderError}
              </p>
            )}
            {history.hasAllOfMany && <span aria-hidden className="h-7" />}
            <CardDescriptionPreview description={card.description} onEdit={onWriteDescription} />
            <CardDependencyLinks />
            {!isReady && <EntriesLoading />}
            {isReady && (
              <Entries
                groups={groups.slice(-reading.drawn)}
                guidance={guidance}
                agentName={agentName}
                currentUserId={user?.id}
                canComment={can.comment}
                onReply={setReplyTo}
                onReact={actions.react}
                onDelete={actions.remove}
              />
            )}
            {isReady && liveLabel && <AgentTypingBubble agentName={agentName} label={liveLabel} />}
            {isReady && isAwaited && !isEmpty && <WaitingLine />}
            {isReady && isEmpty && !failure && (
              <div className="py-8">
                <PaneEmpty
                  title={t('card.activityFeed.emptyTitle')}
                  description={t(isAwaited ? 'card.missionActivity.waitingBody' : 'card.activityFeed.emptyBody')}
                />
              </div>
            )}
            {failure && <RetryCallout onRetry={retry}>{failure}</RetryCallout>}
          </Conversation>
          {isReady && <CommentNews comments={talk.comments} userId={user?.id} />}
          {isReady && (
            <MissionActionCard
              state={actionState}
              run={run}
              agentName={agentName}
              pipelineRunId={isRunLive ? pipelineRunId : null}
              isWaiting={isWaiting}
              resume={resume}
              onOpenAttention={() => onOpenAttention()}
            />
          )}
          {can.comment && (
            <CommentComposer
              talk={{ ...talk, add }}
              liveRun={isLive && run ? { id: run.id, agentName, readsAtStops: readsAtStops(run) } : null}
              replyTo={replyTo}
              onReplyEnd={() => setReplyTo(null)}
            />
          )}
        </div>
        {files.shown && <FileContentOverlay {...files.shown} onClose={files.close} />}
      </FileLinkContext>
    </PipelineRunContext>
  )
}

/** The conversation of a card: what people said, what happened, and what its agent does. */
export default function CardActivityFeed(props: Props) {
  const { card } = useCardDetail()
  // Its words are put together outside of the components too.
  return <Feed key={`${card.id} ${useLanguage()}`} {...props} />
}
