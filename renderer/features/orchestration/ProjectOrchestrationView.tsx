/*
 * Puts the whole orchestration screen together and decides between the preparation form, the board
 * of a run, a loading state and a failure. Server data comes from `useProjectOrchestration`; the
 * view adds what is being composed, which run is to be stopped and which action came last. The
 * board's parts get their data and actions through `RunContext`. Actions pass through the local
 * `act`, whose key later decides where an error is shown.
 */
import { useRef, useState } from 'react'
import { useLocation } from 'react-router'
import { useAuth } from '../../contexts/auth.tsx'
import { usePermissions } from '../../contexts/permissions.ts'
import { useUpdateSearchParams } from '../../contexts/url-state.ts'
import type { Slots } from '../../core/features.ts'
import { useText } from '../../core/i18n.ts'
import {
  ORCHESTRATION_CARD_PARAM,
  ORCHESTRATION_QUESTION_PARAM,
  ORCHESTRATION_RUN_PARAM,
} from '../../core/orchestration-route.ts'
import { Callout } from '../../ui/layout/Callout.tsx'
import { PaneFailed, PaneLoading } from '../../ui/layout/PaneState.tsx'
import { ScrollArea } from '../../ui/layout/ScrollArea.tsx'

import { RunBoard } from './board/RunBoard.tsx'
import { RunMandate } from './context/RunMandate.tsx'
import type { Act } from './data/run-store.ts'
import { useDeepLink } from './data/useDeepLink.ts'
import { useProjectOrchestration } from './data/useProjectOrchestration.ts'
import { useFocusAfterwards, useFocusBack } from './focus.ts'
import { hasEnded, type Person } from './logic/work.ts'
import { OrchestrationHeader } from './OrchestrationHeader.tsx'
import { forgetMandate, useOvertakenMandate } from './preparation/mandate.ts'
import { PreparationForm } from './preparation/PreparationForm.tsx'
import { RunContext } from './run-context.ts'
import { StopDialog } from './StopDialog.tsx'

/**
 * Parameters that lead to an item from outside; opening a card takes them out of the URL.
 */
const LINK_PARAMETERS = [ORCHESTRATION_CARD_PARAM, ORCHESTRATION_QUESTION_PARAM, ORCHESTRATION_RUN_PARAM]
/** Their errors stand at the item that they are about. */
const OF_AN_ITEM = /^(answer|submit|milestone):/

/**
 * Gathers the rights that the rows and forms ask about. `userId` stays undefined while nobody is
 * signed in.
 */
function usePerson(): Person {
  const { user } = useAuth()
  const { can, canAll } = usePermissions()
  return { userId: user?.id, canManage: canAll('project.update', 'ai.use'), canContribute: can('task.update') }
}

/** An agent drives the cards of the project here, within the mandate that people gave it. */
export default function ProjectOrchestrationView({ orgSlug, wsSlug, projectId }: Slots['projectOrchestration']) {
  const t = useText()
  const view = useRef<HTMLDivElement>(null)
  const person = usePerson()
  const orchestration = useProjectOrchestration(orgSlug, wsSlug, projectId)
  const { location, preparation, snapshot: run, loading, pending, error, mutate, load, refresh } = orchestration
  const [isComposing, setComposing] = useState(false)
  const [stopping, setStopping] = useState<string | null>(null)
  const [lastKey, setLastKey] = useState<string | null>(null)
  const isOver = run !== null && hasEnded(run)
  // Without a run there is just the form. With one, the form needs both a finished run and the
  // wish to compose, so a run that is still going shows its board even if `isComposing` is set.
  const isForm = !run || (isOver && isComposing)
  useOvertakenMandate(projectId, run, isForm)
  // The id of the run is kept instead of a flag. If another run takes its place or this one ends,
  // the comparison fails and the dialog closes without further cleaning up.
  const isStopOpen = run !== null && !isOver && stopping === run.id
  // The context below adds `isOver` to this, which locks the forms of a finished run. The header
  // gets by without it, since a new run must still be possible then.
  const isBusy = loading || pending !== null

  const query = new URLSearchParams(useLocation().search)
  const updateSearchParams = useUpdateSearchParams()
  const focusAfterwards = useFocusAfterwards(view)
  // A link is followed on the board, so no run is passed while the form is shown. It also has to
  // wait for the preparation, for loading to end and for an open card to close.
  const { target, isUnavailable, takeTarget } = useDeepLink({
    query,
    projectId,
    run: isForm ? null : run,
    isReady: !loading && preparation !== null && !query.has('card'),
  })
  const rememberOpener = useFocusBack(query.has('card'), () => focusAfterwards('title', null))

  // Notes the key before the request starts, so that an error can be matched to its action as soon
  // as it arrives.
  const act: Act = (key, ...action) => {
    setLastKey(key)
    return mutate(key, ...action)
  }
  const openCard = (cardId: string, panel?: string) => {
    // Has to run before the URL changes, while the element that opened the card can still have the
    // focus.
    rememberOpener()
    updateSearchParams((next) => {
      next.set('view', 'orchestration')
      next.set('card', cardId)
      if (panel) next.set('panel', panel)
      else next.delete('panel')
      // Otherwise the URL would still name the earlier target beside the card that is now open. A
      // panel left over from another card is dropped above for the same reason.
      for (const name of ['attention', ...LINK_PARAMETERS]) next.delete(name)
    })
  }
  // Keeps an error from being shown twice. After `milestone:c1:approve` it stands in the row, and
  // after `stop` in the dialog as long as that is open. After `pause`, or once the stop dialog is
  // closed, the callout at the top shows it.
  const isSaidElsewhere = lastKey !== null && (OF_AN_ITEM.test(lastKey) || (isStopOpen && lastKey === 'stop'))

  return (
    <div ref={view} data-project-orchestration="true" className="project-orchestration flex min-h-0 flex-1 flex-col">
      <OrchestrationHeader
        orchestration={orchestration}
        isForm={isForm}
        isComposing={isComposing}
        act={act}
        canManage={person.canManage}
        onStop={() => setStopping(run?.id ?? null)}
        onRefresh={() => {
          // With an old key such as `submit:c1` still set, a failed refresh would count as the
          // error of that card and be missing at the top.
          setLastKey(null)
          // Refreshing is for a board that is already there; the form, or a screen without a
          // preparation, loads anew.
          void (preparation && !isForm ? refresh() : load())
        }}
        onCompose={(next) => {
          // Both directions move the focus, because the button that was pressed disappears with
          // the switch. Cancelling then forgets the mandate and is done. Opening the form clears
          // the last key and loads again.
          setComposing(next)
          focusAfterwards(next ? 'objective' : 'newRun')
          if (!next) return void forgetMandate(projectId, run)
          setLastKey(null)
          void load()
        }}
      />
      {error && preparation && !isSaidElsewhere && (
        <Callout tone="error" role="alert" className="mx-4 mt-3 shrink-0">
          {error}
        </Callout>
      )}
      {isUnavailable && (
        <Callout role="status" className="mx-4 mt-3 shrink-0">
          {t('orchestration.targetUnavailable')}
        </Callout>
      )}
      {preparation ? (
        <ScrollArea
          place={`orchestration ${projectId} ${isForm ? 'form' : run.id}`}
          // Who may change nothing here has nothing else to focus.
          {...(!person.canManage && { label: t('orchestration.title') })}
          className="@container"
        >
          {isForm ? (
            <PreparationForm
              key={run?.id ?? ''}
              location={location}
              preparation={preparation}
              act={act}
              basis={run}
              isDisabled={!person.canManage}
              onStarted={() => {
                // If this stayed true, the form would replace the board as soon as the new run
                // ended.
                setComposing(false)
                focusAfterwards('title')
              }}
            />
          ) : (
            <RunContext
              value={{
                location,
                run,
                person,
                pending,
                act,
                openCard,
                focusAfterwards,
                target,
                takeTarget,
                members: new Map(preparation.team.map((member) => [member.userId, member])),
                isBusy: isBusy || isOver,
                // Compares by prefix, so a form can ask for several actions at once:
                // `milestone:c1:` finds both `milestone:c1:approve` and `milestone:c1:correct`. An
                // error that belongs to another key gives undefined.
                errorOf: (key) => (error && lastKey?.startsWith(key) ? error : undefined),
              }}
            >
              <div className="grid gap-x-8 gap-y-6 p-4 @3xl:grid-cols-[minmax(0,1fr)_16rem] @5xl:grid-cols-[minmax(0,1fr)_20rem]">
                <RunBoard />
                <RunMandate key={run.id} />
              </div>
            </RunContext>
          )}
        </ScrollArea>
      ) : loading ? (
        <PaneLoading rows={5} />
      ) : (
        <PaneFailed title={t('orchestration.loadUnavailable')} description={error} onRetry={load} />
      )}
      <StopDialog
        isOpen={isStopOpen}
        isStopping={pending === 'stop'}
        isDisabled={isBusy || !person.canManage}
        error={lastKey === 'stop' ? error : null}
        onClose={() => setStopping(null)}
        onClosed={() => {
          // The focus falls to the body when the element that had it is gone, such as a stop
          // button that went with its run. If something else has the focus by now, it is left
          // there.
          if (document.activeElement === document.body) focusAfterwards('title', null)
        }}
        location={location}
        run={run}
        act={act}
      />
    </div>
  )
}
