/*
 * Takes the gate widget through its states of knowledge by rendering it again with other flags:
 * still loading, partly unknown, fully read, and partly unknown with one known decision. The
 * helpers look for the "nothing waits" and "incomplete" texts, which must not be mixed up.
 */
import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { text } from '../../../../core/i18n.ts'
import { EMPTY_PILOTAGE_DASHBOARD } from '../../empty-dashboard.ts'
import type { CockpitWidgetData } from '../../widget-data.ts'
import GateLatencyWidget from './gateLatency.widget.tsx'

const data: CockpitWidgetData = {
  dashboard: EMPTY_PILOTAGE_DASHBOARD,
  events: [],
  orgSlug: 'acme',
  wsSlug: 'main',
  wsBase: '/o/acme/w/main',
}
const nothing = () => screen.queryByText(text('cockpit.widgets.gateLatency.empty'))
const incomplete = () => screen.queryByText(text('cockpit.widgets.inbox.incomplete'))

it('says that nothing waits only once everything that could wait was read', () => {
  // While more is loading, neither claim may show.
  const { rerender } = render(<GateLatencyWidget data={{ ...data, tier2Loading: true }} actions={{}} />)
  expect([nothing(), incomplete()]).toEqual([null, null])
  rerender(<GateLatencyWidget data={{ ...data, areGatesUnknown: true }} actions={{}} />)
  expect([nothing() === null, incomplete() === null]).toEqual([true, false])
  // Without flags the data counts as complete, and only now may the widget say that nothing waits.
  rerender(<GateLatencyWidget data={data} actions={{}} />)
  expect([nothing() === null, incomplete() === null]).toEqual([false, true])
  const decision = { id: 'd', title: 'Move to Lyon', status: 'proposed' as const, createdAt: '2026-01-01T00:00:00Z' }
  // A known decision must be listed even though other gates are unknown, together with the note
  // that the list is incomplete.
  const waiting = { ...EMPTY_PILOTAGE_DASHBOARD, decisions: [decision] }
  rerender(<GateLatencyWidget data={{ ...data, dashboard: waiting, areGatesUnknown: true }} actions={{}} />)
  expect([screen.queryByText('Move to Lyon') === null, incomplete() === null]).toEqual([false, false])
})
