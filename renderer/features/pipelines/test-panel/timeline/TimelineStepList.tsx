/*
 * Shows a run's events grouped by step in a foldable list that can follow its own end as events
 * arrive. Each render groups the events anew and flattens the groups into rows; the list then puts
 * the rows back under their headings by a shared group id. Folded groups, opened rows and
 * following are kept here, while the selected step and the linked prompt belong to the parent.
 * Scrolling and opening a row both feed into following, so new events don't pull the view away
 * from somebody who is reading.
 */
import { ArrowDownToLine, ChevronsDownUp, ChevronsUpDown } from 'lucide-react'
import { useEffect, useEffectEvent, useRef, useState } from 'react'
import type { PipelineStep } from '../../../../api/pipeline-steps.ts'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { PaneEmpty } from '../../../../ui/layout/PaneState.tsx'
import { List } from '../../../../ui/rows/List.tsx'
import { CopyButton } from '../../trace/CopyButton.tsx'
import { promptEventIndex } from '../../test-run/payload.ts'
import { TestEventDetail } from '../../trace/TestEventDetail.tsx'
import type { PipelineTestEvent } from '../../test-run/events.ts'
import { testEventLabel } from '../../test-run/event-look.ts'
import { shownStatuses, type PipelineTestState } from '../../test-run/state.ts'
import type { PromptLinks } from '../prompts.ts'
import { hasEventDetails } from './details.ts'
import { TestEventRow } from './TestEventRow.tsx'
import { groupEvents, slowestStep, type EventRow } from './groups.ts'
import { StepHead } from './StepHead.tsx'

/** Whoever is that near the end, in pixels, wants to see what comes. */
const NEAR_END = 40
/**
 * In pixels, and equal to the min-h-7 of TestEventRow at the usual root size of 16: 7 × 4 = 28.
 * Change the two together, or closed rows no longer fit the height the list reserves.
 */
const ROW_HEIGHT = 28
/**
 * Null and undefined both give "step none", while 0 gives "step 0". Groups carry null and events
 * undefined when there is no step, so rows find their heading only because both go through here.
 */
const idOf = (stepIndex: number | null | undefined) => `step ${stepIndex ?? 'none'}`

interface Props extends PromptLinks {
  steps: readonly PipelineStep[]
  state: PipelineTestState
  onSelectStep(index: number | null): void
}

/** Keeps the end of what grows in sight, until somebody scrolls away from it. */
function useFollowing(count: number, isLive: boolean) {
  const box = useRef<HTMLDivElement>(null)
  const [isFollowing, setFollowing] = useState(true)
  // Keeps the count of the first render, since useState ignores its argument afterwards. A later
  // difference shows that events arrived while the view was open.
  const [opened] = useState(count)
  const scroller = () => box.current?.querySelector<HTMLElement>('.quillon-rows')
  // As an effect event it sees the newest isFollowing and isLive without being a dependency, so
  // the effect below runs for a new count and not when following is switched.
  const goToEnd = useEffectEvent(() => {
    const list = scroller()
    // A run that has ended opens at its beginning; one that ends before somebody's eyes stays at its end.
    if (list && isFollowing && (isLive || count !== opened)) list.scrollTo({ top: list.scrollHeight })
  })
  useEffect(() => goToEnd(), [count])
  // A ref, because it changes with each scroll and must not cause a render.
  const lastTop = useRef(0)
  const look = () => {
    const list = scroller()
    if (!list) return
    // With a height of 1000 and a window of 400, a top of 570 leaves 30 pixels and turns following
    // on. A top of 500 leaves 100: following stops if the last top was 600, and stays as it was if
    // that was 450.
    const { scrollTop, scrollHeight, clientHeight } = list
    // What grows below moves the end away too: only a way up leaves it.
    if (scrollHeight - scrollTop - clientHeight < NEAR_END) setFollowing(true)
    else if (scrollTop < lastTop.current) setFollowing(false)
    lastTop.current = scrollTop
  }
  const toggle = () => {
    const list = scroller()
    // Switching on jumps to the end at once; otherwise nothing would move until the next event
    // came.
    if (list && !isFollowing) list.scrollTo({ top: list.scrollHeight })
    setFollowing(!isFollowing)
  }
  return { box, isFollowing, toggle, stop: () => setFollowing(false), look }
}

/** What a run says, step by step, as it comes in. */
export function TimelineStepList({ steps, state, onSelectStep, ...links }: Props) {
  const t = useText()
  const { events, runId, stepStatuses } = state
  const { promptEvents, linkedPromptEventIndex, onSelectPromptLink } = links
  const [folded, setFolded] = useState<ReadonlySet<string>>(new Set())
  /** Whether a row shows its details, of those that ever did: only these have a height of their own. */
  const [opened, setOpened] = useState<ReadonlyMap<string, boolean>>(new Map())
  const following = useFollowing(events.length, state.phase === 'running')
  const { box, isFollowing } = following
  const groups = groupEvents(events)
  const slowest = slowestStep(events)
  // The link is a place in the prompt list, not in the timeline. It is resolved to the event here,
  // and the current row is then found by object identity, so both lists have to share the same
  // event objects.
  const linked = linkedPromptEventIndex === null ? undefined : promptEvents[linkedPromptEventIndex]
  // Rows follow the order of the groups, which need not be the order in which the events arrived.
  const rows = groups.flatMap((group) => group.rows)

  const toggle = ({ id }: EventRow) => {
    // Who looks into something does not want it to run away.
    if (!opened.get(id)) following.stop()
    // Closing stores false and keeps the key. The row height asks whether the key exists, the
    // details ask for its value, so a closed row still measures itself.
    setOpened((old) => new Map(old).set(id, !old.get(id)))
  }
  const press = (row: EventRow) => {
    // An event tied to a prompt selects that prompt instead of unfolding; its details can still be
    // opened with the arrow, which calls toggle directly. An event with neither does nothing.
    const link = promptEventIndex(row.event, promptEvents)
    if (link !== null) onSelectPromptLink(link)
    else if (hasEventDetails(row.event)) toggle(row)
  }
  // Receives the new state: true takes the id out of the folded set, false adds it. A fresh set is
  // built each time because React would ignore a changed old one. A single id in it is enough to
  // make the button above the list expand everything.
  const fold = (id: string, isOpen: boolean) =>
    setFolded((old) => new Set(isOpen ? [...old].filter((other) => other !== id) : [...old, id]))
  const shown = shownStatuses(state)
  // Events without a step never count as running, whatever the run itself is doing.
  const isRunning = ({ stepIndex }: PipelineTestEvent) => stepIndex !== undefined && shown.get(stepIndex) === 'running'

  return (
    <div className="flex size-full min-h-0 flex-col">
      <div className="flex shrink-0 items-center gap-1 px-3 py-1">
        <Button
          variant="ghost"
          size="sm"
          onClick={() => setFolded(folded.size ? new Set() : new Set([...stepStatuses.keys()].map(idOf)))}
        >
          {folded.size ? <ChevronsUpDown size={12} aria-hidden /> : <ChevronsDownUp size={12} aria-hidden />}
          {t(folded.size ? 'pipelines.testRun.expandAll' : 'pipelines.testRun.collapseAll')}
        </Button>
        <Button
          variant="ghost"
          size="sm"
          aria-pressed={isFollowing}
          className={isFollowing ? 'text-accent-text!' : ''}
          onClick={following.toggle}
        >
          <ArrowDownToLine size={12} aria-hidden />
          {t('pipelines.testRun.autoScroll')}
        </Button>
      </div>
      <div ref={box} className="@container min-h-0 flex-1" onScrollCapture={following.look}>
        {rows.length === 0 ? (
          <PaneEmpty title={t('pipelines.testRun.noEvents')} description={t('pipelines.testRun.noEventsHint')} />
        ) : (
          <List
            label={t('pipelines.testRun.tabTimeline')}
            place={`test ${runId}`}
            rows={rows}
            nameOf={({ event }) => testEventLabel(event, t)}
            rowHeight={({ id }) => (opened.has(id) ? 'auto' : ROW_HEIGHT)}
            currentId={rows.find(({ event }) => event === linked)?.id}
            groupOf={({ event }) => idOf(event.stepIndex)}
            groups={groups.map((group) => ({
              id: idOf(group.stepIndex),
              isOpen: !folded.has(idOf(group.stepIndex)),
              head: (
                <StepHead
                  group={group}
                  steps={steps}
                  state={state}
                  onSelectStep={onSelectStep}
                  isSlowest={slowest !== null && group.stepIndex === slowest}
                />
              ),
            }))}
            onFoldGroup={fold}
            onOpen={press}
            actionsOf={({ event }) => (
              <CopyButton
                textOf={() => JSON.stringify(event.data, null, 2)}
                label={t('common.copy')}
                name="pipeline event"
              />
            )}
          >
            {(row) => (
              <>
                <TestEventRow
                  event={row.event}
                  isStepRunning={isRunning(row.event)}
                  isOpen={opened.get(row.id) === true}
                  onToggle={() => toggle(row)}
                />
                {opened.get(row.id) && (
                  // oxlint-disable-next-line jsx-a11y/click-events-have-key-events, jsx-a11y/no-static-element-interactions -- what is read here is no way to close it
                  <div className="cursor-auto py-2 pl-3 select-text" onClick={(event) => event.stopPropagation()}>
                    <TestEventDetail event={row.event} />
                  </div>
                )}
              </>
            )}
          </List>
        )}
      </div>
    </div>
  )
}
