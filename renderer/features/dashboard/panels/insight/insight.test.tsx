/*
 * Checks which buttons an insight without a known target yields, and that pressing one twice sends
 * one request. The component is rendered inside a real panel stack and a home that holds just the
 * fields these cases touch. The cases share one dashboard, which no test changes.
 */
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import type { PilotageDashboard, PilotageInsight } from '../../../../api/pilotage-records.ts'
import { PanelStackProvider } from '../../../../contexts/panel-stack.tsx'
import { text } from '../../../../core/i18n.ts'
import type { TextKey } from '../../../../core/texts.ts'
import { InHomePanels, type HomePanels } from '../home-panels.ts'
import { InsightActions } from './InsightActions.tsx'

/**
 * The agent scores 90 and is not supervised, so an offer to supervise it can only come from the
 * action that the insight brings along.
 */
const dashboard = {
  currentSprint: { id: 's', totalDays: 10, dayNumber: 3 },
  missions: [{ id: 'm', sprintId: 's', status: 'in_progress', assignees: [] }],
  agents: [{ agentId: 'patch', status: 'active', autonomyMode: 'autonomous', stats: { reliabilityScore: 90 } }],
} as unknown as PilotageDashboard

/**
 * Never settles, so the action stays busy after the first press and the panel is not removed
 * during the test.
 */
const actOnInsight = vi.fn(() => new Promise<never>(() => {}))

/**
 * AI is off in every case, which keeps the briefing out and lets a case expect an empty list.
 */
function show(insight: Partial<PilotageInsight>, mayManage = true) {
  const rights = { canManage: mayManage, canManageMembers: mayManage, canUseAi: false }
  const home = { dashboard, actions: { actOnInsight }, ...rights } as unknown as HomePanels
  render(
    <PanelStackProvider>
      <InHomePanels value={home as never}>
        <InsightActions insight={{ id: 'i', ...insight } as PilotageInsight} />
      </InHomePanels>
    </PanelStackProvider>,
  )
}

/**
 * Cleans up after reading the names, because the cases run in a loop within one test and buttons
 * of an earlier one would be counted again.
 */
function offersOf(...what: Parameters<typeof show>) {
  show(...what)
  const names = screen.queryAllByRole('button').map(({ textContent }) => textContent)
  cleanup()
  return names
}

it('offers what an insight brings along in our own words, to whom it would be allowed', () => {
  const brought = (type: string, payload: Record<string, unknown> = {}) => ({
    action: { type, label: 'Click me', payload },
  })
  // A case without a key expects no button at all. The second one names no mission and falls back
  // to `m`, the first unfinished one of the sprint; the third names one that doesn't exist and
  // must not fall back.
  const cases: [Partial<PilotageInsight>, TextKey?][] = [
    [brought('launch_agent', { missionId: 'm' }), 'cockpit.insightDetail.deployAgent'],
    [brought('launch_agent'), 'cockpit.insightDetail.deployAgent'],
    [brought('launch_agent', { missionId: 'gone' })],
    [brought('complete_sprint', { sprintId: 's' }), 'cockpit.insightDetail.closeSprint'],
    [brought('pause_agent', { agentId: 'patch' }), 'cockpit.insightDetail.pauseAgent'],
    [
      brought('change_autonomy', { agentId: 'patch', suggestedMode: 'supervised' }),
      'cockpit.insightDetail.switchSupervised',
    ],
    [brought('delete_everything')],
    // What it is about decides, and no decision is made here.
    [{ ...brought('pause_agent', { agentId: 'patch' }), targetType: 'decision' }],
  ]
  for (const [insight, key] of cases) {
    expect(offersOf(insight), insight.action?.type).toEqual(key ? [text(key)] : [])
    // The same insight without the rights to manage offers nothing, whatever action it carries.
    expect(offersOf(insight, false)).toEqual([])
  }
})

it('acts on an insight once, however often its button is pressed: the cloud would say that it is gone', () => {
  show({ action: { type: 'pause_agent', label: '', payload: { agentId: 'patch' } } })
  const pause = screen.getByRole('button')
  fireEvent.click(pause)
  // The button is not disabled, so this click does reach the handler and is turned away there.
  fireEvent.click(pause)
  expect(actOnInsight).toHaveBeenCalledTimes(1)
  expect(pause.getAttribute('aria-busy')).toBe('true')
})
