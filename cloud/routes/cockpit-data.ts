/*
 * Binds each cockpit chart's address to the function that counts it, all under the same reading
 * right. Nothing is kept here: the handlers pass the call on, with a bounded number from the query
 * where a chart takes one.
 */
import type { Routes } from '../server/api.ts'
import { numberIn } from '../server/input.ts'
import * as cards from '../work/cockpit-cards.ts'
import * as work from '../work/cockpit-work.ts'

/** What the cockpit's charts show, counted at each call. */
const routes: Routes = ({ workspace }) => {
  const at = (name: string) => `/cockpit/views/${name}`
  // Nobody looks further than a year: a wrong number must not have the cloud count for ever.
  const within = (asked: string | undefined, standard: number) => Math.min(366, numberIn(asked, standard))
  const READ = 'cockpit.view.read'
  // Charts without a number of their own are given as handlers directly and receive just the call.
  workspace.get(at('my-day'), READ, cards.myDay)
  workspace.get(at('throughput'), READ, cards.throughput)
  workspace.get(at('aging-wip'), READ, cards.agingWip)
  // Without `days` it counts 90, and `days=1000` becomes 366. The standard differs from chart to
  // chart, but the upper bound is shared.
  workspace.get(at('cycle-scatter'), READ, (call) => cards.cycleScatter(call, within(call.query['days'], 90)))
  workspace.get(at('due-date-load'), READ, (call) => cards.dueDateLoad(call, within(call.query['days'], 35)))
  // The month goes on as text, unbounded and possibly undefined, so cards.calendar has to deal
  // with both.
  workspace.get(at('calendar'), READ, (call) => cards.calendar(call, call.query['month']))
  workspace.get(at('workload'), READ, (call) => cards.workload(call, within(call.query['limit'], 5)))
  workspace.get(at('stale'), READ, (call) => cards.staleCards(call, within(call.query['days'], 14)))
  workspace.get(at('agent-swimlanes'), READ, (call) => work.agentSwimlanes(call, within(call.query['hours'], 48)))
  workspace.get(at('proposal-flow'), READ, (call) => work.proposalFlow(call, within(call.query['days'], 30)))
  workspace.get(at('reliability'), READ, work.reliability)
  workspace.get(at('sprint-velocity'), READ, work.sprintVelocity)
  workspace.get(at('knowledge-freshness'), READ, work.knowledgeFreshness)
}
export default routes
