/*
 * Draws the conversation of a card from three sources: its comments, its stored history and its
 * run. `Feed` merges them into groups, works out whether an agent is live, starting or waiting,
 * and passes that on to the action card and the composer. `useFreshness` reads the sources again
 * when the run's standing changes or a window event names the card. Nothing of the list is drawn
 * until all three have loaded once.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import type { CardComment } from '../../../api/card-comments.ts'
import { useAuth } from '../../../contexts/auth.tsx'
import type { Slots } from '../../../core/features.ts'
import { useLanguage, useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneEmpty } from '../../../ui/layout/PaneState.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { useCardComments, useCardDetail } from '../../cards/public.ts'
import { CommentComposer } from '../composer/CommentComposer.tsx'
import { FileLinkContext, useFileReader } from '../data/file-reader.ts'
import { useCardHistory } from '../data/history.ts'
import { useResume } from '../data/resume.ts'
import { useCardRun } from '../data/run.ts'
import { FileContentOverlay } from '../files/FileContentOverlay.tsx'
import {
  buildCardFeed,
  humanGuidanceStates,
  latestPipelineRunId,
  pipelineWaitingInputMessage,
  readsAtStops,
} from '../logic/feed-entries.ts'
import { CardWorkflowLaunch } from '../launch/CardWorkflowLaunch.tsx'
import { commentReplyLiveLabel } from '../logic/live-label.ts'
import { isLiveMission } from '../logic/run-status.ts'
import { PipelineRunContext, usePipelineRun } from '../pipeline/followed-run.ts'
import { AgentTypingBubble, WaitingLine } from './AgentBubbles.tsx'
import { Conversation, Entries, EntriesLoading } from './Conversation.tsx'
import { CardDependencyLinks } from './DependencyLinks.tsx'
import { CardDescriptionPreview } from './DescriptionPreview.tsx'
import { MissionActionCard, type MissionActionState } from './MissionActionCard.tsx'
import { useReading } from './useReading.ts'

type Props = Slots['cardActivity']

/** The agent's report may be posted a moment after the run has ended. */
const REPORT_AFTER_MS = 1500

/** Reads the talk and the history again when something has changed that no event tells of in full. */
function useFreshness(cardId: string, stamp: string, isOver: boolean, read: () => void) {
  // `read` is a new closure at each drawing. As an effect event it is called in its newest form
  // without being a dependency, which would start both effects anew each time.
  const readNow = useEffectEvent(read)
  const [first] = useState(stamp)
  useEffect(() => {
    // Nothing is read for the stamp that was there when the feed was mounted; the sources load by
    // themselves then.
    if (stamp === first) return
    readNow()
    if (!isOver) return
    // The second of two reads, 1.5 seconds after the first. Another stamp or leaving the card
    // calls it off.
    const timer = setTimeout(() => readNow(), REPORT_AFTER_MS)
    return () => clearTimeout(timer)
  }, [stamp, first, isOver])
  useEffect(() => {
    const listening = new AbortController()
    const hear = (event: Event) => {
      // The card's id stands in the detail itself or in its `card`, depending on the event. After
      // 'ws:missed' the id doesn't matter: what was missed may have been about this card.
      const told = (event as CustomEvent<{ cardId?: string; card?: { id: string } } | null>).detail
      if (event.type === 'ws:missed' || (told?.cardId ?? told?.card?.id) === cardId) readNow()
    }
    for (const name of ['ws:missed', 'ws:card:attention-updated', 'ws:card:updated'])
      addEventListener(name, hear, listening)
    // The controller was passed as the listeners' options, where its `signal` is what counts, so
    // one abort takes all three away.
    return () => listening.abort()
  }, [cardId])
}

/**
 * It is mounted anew for another card or language, so the reply target, the readiness and the
 * first stamp don't carry over.
 */
function Feed({ isLaunchOpen, onLaunchClose, onOpenOverview, onOpenAttention }: Props) {
  const t = useText()
  const { user } = useAuth()
  const { card, project, mission, can } = useCardDetail()
  const { orgSlug, wsSlug, projectId } = project
  const talk = useCardComments()
  const history = useCardHistory()
  const shown = useCardRun()
  const resume = useResume(shown)
  const files = useFileReader(projectId)
  const [replyTo, setReplyTo] = useState<CardComment | null>(null)
  const { run } = shown

  const isRunLive = isLiveMission(run?.status)
  const isWaiting = pipelineWaitingInputMessage(run) !== undefined
  // The card names a mission already, but its run has not been read yet, or can't be.
  const isStarting = !run && mission.status !== null
  // A run that waits for a person's input doesn't count as live here, though its status may still
  // say so; `isRunLive` keeps what the status says.
  const isLive = (isRunLive || isStarting) && !isWaiting
  const agent = project.members.find(({ userId }) => userId === run?.agentUserId)
  const assigned = card.assignees.find(({ isAgent }) => isAgent)
  // `||` rather than `??`, as a name of blanks trims to '' and must fall through: first the run's
  // agent, then the first agent assigned to the card, then a general word.
  const agentName = agent?.name.trim() || assigned?.name?.trim() || t('card.activityFeed.agentName')
  const pipelineRunId = latestPipelineRunId(run)
  // Null once the run is over, so there is no pipeline to follow then.
  const followed = usePipelineRun(orgSlug, wsSlug, isRunLive ? pipelineRunId : null)

  // The stamp joins the run's id, its status and the card's mission status, so a change in one of
  // them is enough for a new read. Without a run or a mission it is "null undefined null".
  useFreshness(card.id, `${shown.runId} ${run?.status} ${mission.status}`, !isRunLive, () => {
    history.refresh()
    void talk.retry()
    shown.refresh()
  })

  const groups = buildCardFeed(talk.comments, run, history.items)
  const liveLabel = commentReplyLiveLabel(run, agentName)
  const isSettled = !history.isLoading && !shown.isLoading && !talk.isLoading
  const [isReady, setReady] = useState(isSettled)
  // Readiness is set while drawing and not taken back. A new run id starts a query of its own that
  // is loading at first; if `isSettled` were used directly, the whole conversation would give way
  // to the placeholder.
  if (isSettled && !isReady) setReady(true)
  const reading = useReading({
    ids: groups.map(({ id }) => id),
    stamp: `${groups.at(-1)?.id} ${liveLabel} ${shown.runId} ${run?.status} ${run?.progress?.length}`,
    isReady,
    isTopWanted: isLaunchOpen,
  })
  // Older pages are offered once all that is loaded is drawn too: with 40 groups and 30 drawn, the
  // button stays away.
  const hasOlder = history.hasOlder && groups.length <= reading.drawn

  // What is known of the run itself is newer than what the card's history said of it.
  const stored = history.actionState
  // The history may still say 'live' after the run has ended. With the run read as over and no
  // mission status on the card, that is taken as 'none'.
  const isStale = stored === 'live' && run !== null && !isRunLive && !mission.status
  const actionState: MissionActionState = isLive ? 'live' : isStale ? 'none' : stored
  const isEmpty = !groups.length && !liveLabel
  // A run that can't be read is told of only where there is nothing else to show; errors of the
  // talk and the history come first.
  const failure = talk.error ?? history.error ?? (isEmpty ? shown.error : null)
  // Goes to the end twice: at once, and in the frame after the answer, when the new comment can
  // have been drawn. The result of sending is passed on to the composer.
  const add: typeof talk.add = async (...said) => {
    reading.toEnd()
    const isSent = await talk.add(...said)
    requestAnimationFrame(reading.toEnd)
    return isSent
  }
  const retry = () => {
    void talk.retry()
    void history.reload()
    // The run has an error of its own that may not be on show, so it is read again only if it has
    // failed.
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
                onClick={() => void history.loadOlder()}
              >
                {history.isLoadingOlder && <Spinner />}
                {t('card.activity.loadMore')}
              </Button>
            )}
            <CardDescriptionPreview description={card.description} onEdit={onOpenOverview} />
            <CardDependencyLinks />
            {!isReady && <EntriesLoading />}
            {isReady && (
              <Entries
                groups={groups.slice(-reading.drawn)}
                guidance={humanGuidanceStates(run)}
                agentName={agentName}
                currentUserId={user?.id}
                canComment={can.comment}
                onReply={setReplyTo}
                onReact={talk.react}
                onDelete={({ id }) => talk.remove(id)}
              />
            )}
            {isReady && liveLabel && <AgentTypingBubble agentName={agentName} label={liveLabel} />}
            {isReady && isStarting && !isEmpty && <WaitingLine />}
            {isReady && isEmpty && !failure && (
              <div className="py-8">
                <PaneEmpty
                  title={t('card.activityFeed.emptyTitle')}
                  description={t(isStarting ? 'card.missionActivity.waitingBody' : 'card.activityFeed.emptyBody')}
                />
              </div>
            )}
            {failure && (
              <Callout
                tone="error"
                role="alert"
                action={
                  <Button variant="secondary" size="sm" onClick={retry}>
                    {t('common.retry')}
                  </Button>
                }
              >
                {failure}
              </Callout>
            )}
          </Conversation>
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
export default function CardActivity(props: Props) {
  const { card } = useCardDetail()
  // Its words are put together outside of the components too.
  return <Feed key={`${card.id} ${useLanguage()}`} {...props} />
}
