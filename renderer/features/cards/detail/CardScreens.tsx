/*
 * Shows the screens of one open card as slides next to each other and decides which of them this
 * person can reach. The wanted screen comes in through `panel`, is checked by hasScreen, and falls
 * back to the card itself. Tabs, buttons and the keyboard shortcut change it through `show`, so
 * the choice lives with the caller and not here. The overview stays mounted throughout and the
 * activity from its first visit on, while the workflow and structure screens are mounted just
 * while they are shown.
 */
import { useEffect, useEffectEvent, useState, type ReactNode } from 'react'
import { useLocation } from 'react-router'
import { useOptionalPermissions } from '../../../contexts/permissions.ts'
import { useText } from '../../../core/i18n.ts'
import { isFilled, Slot } from '../../../shell/Slot.tsx'
import { expectField } from '../../../ui/behaviour/expect-field.ts'
import { InSight } from '../../../ui/behaviour/in-sight.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { Tabs } from '../../../ui/layout/Tabs.tsx'
import { TabPanel } from '../../../ui/layout/TabList.tsx'
import { buildCardReference, referenceAttributes } from '../../../ui/references/references.ts'
import { CARD_SCREENS, getInitialCardScreen, type CardDetailScreen } from '../logic/screens.ts'
import { useCardDetail } from '../data/card-context.ts'
import { CardOverview } from './CardOverview.tsx'
import type { CardPlace } from './place.ts'
import { getStructureScreen } from './slots.ts'
import { WorkflowScreen } from './WorkflowScreen.tsx'

/** One screen beside the others; those that are not shown stay where they are, out of reach. */
function Slide({ at, children }: { at: number; children: ReactNode }) {
  // `at` is the distance from the shown screen in widths: 0 lies in place, -1 becomes
  // translateX(-100%) and sits one width to the left. Any other value than 0 makes the slide inert
  // and invisible, so its fields can't be reached while their state is kept.
  return (
    <div
      inert={at !== 0}
      style={{ transform: `translateX(${at * 100}%)` }}
      // In sight from the first moment, or it could not take the focus.
      className={`absolute inset-0 overflow-clip duration-200 ease-out motion-reduce:transition-none ${at === 0 ? 'transition-transform' : 'invisible transition-[transform,visibility]'}`}
    >
      <InSight value={at === 0}>{children}</InSight>
    </div>
  )
}

/** Ctrl+Shift+S has AI structure the card that is being read. */
function useStructureKey(structure: (() => void) | undefined) {
  // An effect event sees the `structure` of the latest render, so the listener below need not be
  // registered again when that function changes.
  const go = useEffectEvent((event: KeyboardEvent) => {
    // With Shift held the key arrives as "S", hence the lower case. The Meta key counts like Ctrl.
    if (!(event.ctrlKey || event.metaKey) || !event.shiftKey || event.key.toLowerCase() !== 's') return
    event.preventDefault()
    structure?.()
  })
  // The effect depends on this boolean, since the callback is a new function on each render of
  // CardScreens and would otherwise renew the listener each time.
  const isOffered = structure !== undefined
  useEffect(() => {
    if (!isOffered) return
    const listening = new AbortController()
    // The controller itself serves as the options object: addEventListener reads its `signal`, and
    // abort() then removes the listener.
    addEventListener('keydown', (event) => go(event), listening)
    return () => listening.abort()
  }, [isOffered])
}

const TABS = ['activity', 'overview', 'workflow'] as const
type Tab = (typeof TABS)[number]
/**
 * Context, refinement and result have no tab of their own, so the overview tab stays marked while
 * one of them is open.
 */
const tabOf = (screen: CardDetailScreen): Tab => (screen === 'activity' || screen === 'workflow' ? screen : 'overview')

/** The screens of an open card, side by side below their tabs. */
export function CardScreens({ panel, show, isLaunchOpen, setLaunchOpen }: CardPlace) {
  const t = useText()
  const { card, columnName, project, can, openAttention } = useCardDetail()
  const { can: may } = useOptionalPermissions()
  const { pathname, search } = useLocation()
  // Decides by rights and by filled slots. The card itself is open to everybody, which makes it a
  // fallback that can't fail.
  const hasScreen = (screen: CardDetailScreen) => {
    if (screen === 'card') return true
    if (screen === 'activity') return isFilled('cardActivity')
    if (screen === 'workflow') return can.edit && may('pipeline.read')
    return can.edit && can.runAgents && isFilled('cardStructure')
  }
  const asked = getInitialCardScreen(panel)
  // The asked screen is not overwritten when it is refused. Once the right or the slot is there,
  // the next render shows it.
  const screen = hasScreen(asked) ? asked : 'card'
  // What was written there, and how far it was read, stays.
  const [hasTalk, setHasTalk] = useState(false)
  // Set during render, so the slide is there in the same pass that first shows the activity. The
  // check of hasTalk ends the repetition: without it each render would set state again.
  if (screen === 'activity' && !hasTalk) setHasTalk(true)

  /** How often somebody wanted to write the description from another screen. */
  const [writes, setWrites] = useState({ count: 0, isNext: false })
  // Only a screen that is in sight can take the focus.
  if (writes.isNext && screen === 'card') setWrites({ count: writes.count + 1, isNext: false })
  // Works in two steps, because the card has to be in sight first. From count 0 it stores { count:
  // 0, isNext: true } and asks for the card; the render that shows the card turns this into {
  // count: 1, isNext: false }, and the new number reaches CardIntro through `writes`.
  const write = () => {
    expectField()
    setWrites({ ...writes, isNext: true })
    show('card')
  }

  // Position relative to the shown screen, taken from the order of CARD_SCREENS. The shown one
  // gets 0, its direct predecessor -1 and its direct successor 1.
  const at = (other: CardDetailScreen) => CARD_SCREENS.indexOf(other) - CARD_SCREENS.indexOf(screen)
  // The overview is kept in any case, so the list is never empty. With nothing beside it the whole
  // bar is left out, and the column badge with it.
  const tabs = TABS.filter((tab) => tab === 'overview' || hasScreen(tab))
  const labels = {
    activity: t('card.properties.tabActivity'),
    overview: t('card.properties.tabOverview'),
    workflow: t('card.properties.tabWorkflow'),
  }
  // Undefined when the structure screens can't be reached, which takes away both the offer in
  // CardOverview and the shortcut.
  const structure = hasScreen('context') ? () => show(getStructureScreen(card.aiStructure)) : undefined
  // The shortcut works just on the card screen; elsewhere the listener is removed.
  useStructureKey(screen === 'card' ? structure : undefined)
  // scopeId is taken out and put back if it is set, so that a null doesn't end up in the
  // reference.
  const { scopeId, ...place } = project
  const reference = buildCardReference(card, { ...place, route: pathname + search, ...(scopeId && { scopeId }) })
  const panelId = `card-panel-${card.id}`
  return (
    <div {...referenceAttributes(reference)} className="flex h-full flex-col">
      {tabs.length > 1 && (
        <Tabs
          label={t('card.properties.tabsLabel')}
          className="px-5"
          panelId={panelId}
          tabs={tabs.map((id) => ({ id, label: labels[id] }))}
          current={tabOf(screen)}
          onChange={(tab) => show(tab === 'overview' ? 'card' : tab)}
          end={columnName && <Badge>{columnName}</Badge>}
        />
      )}
      <TabPanel id={panelId} current={tabOf(screen)} className="relative min-h-0 flex-1 overflow-clip">
        {hasTalk && (
          <Slide at={at('activity')}>
            <Slot
              name="cardActivity"
              fallback={<PaneLoading />}
              isLaunchOpen={isLaunchOpen}
              onLaunchClose={() => setLaunchOpen(false)}
              {...(can.edit && { onWriteDescription: write })}
              onOpenAttention={openAttention}
            />
          </Slide>
        )}
        <Slide at={at('card')}>
          <CardOverview structure={structure} writes={writes.count} />
        </Slide>
        {screen === 'workflow' && (
          <Slide at={0}>
            <WorkflowScreen />
          </Slide>
        )}
        {(screen === 'context' || screen === 'refinement' || screen === 'result') && (
          <Slide at={0}>
            <Slot name="cardStructure" fallback={<PaneLoading />} screen={screen} onShow={show} />
          </Slide>
        )}
      </TabPanel>
    </div>
  )
}
