/*
 * Checks how run events and action results are condensed into what a reader sees: gate outcomes,
 * step summaries, delivery errors and action targets. Events come from one small builder, and the
 * expected labels are the English texts that the real translation function returns.
 */
import { expect, it } from 'vitest'
import { text } from '../../../core/i18n.ts'
import type { PipelineTestEvent } from '../test-run/events.ts'
import { actionResultSummary, deliveryErrorsOf, gateOutcomeOf, summarizeSteps } from './step-results.ts'

/**
 * The step defaults to 0, which is why the summaries below are looked up under that key.
 */
const event = (type: string, data: Record<string, unknown> = {}, stepIndex = 0): PipelineTestEvent => ({
  type,
  timestamp: '2026-03-02T09:00:00.000Z',
  stepIndex,
  data,
})

// A rejection wins even when the event is an automatic one, and an event that concerns no gate
// gives undefined.
it.each([
  ['approval_requested', {}, 'waiting'],
  ['approval_received', { decision: 'rejected' }, 'rejected'],
  ['approval_received', { decision: 'approved' }, 'approved'],
  ['approval_auto', { decision: 'approved', autoApproved: true, afterMs: 400 }, 'auto'],
  ['approval_auto', { decision: 'rejected', autoApproved: false }, 'rejected'],
  ['pipeline_step_completed', {}, undefined],
])('reads %s %j as %s', (type, data, kind) => {
  expect(gateOutcomeOf(event(type, data))?.kind).toBe(kind)
})

// The second run extends the first, so the error is known to have been there before the new
// attempt clears it.
it('forgets an error once the step is taken again, and keeps the first model', () => {
  const said = [
    event('agent_llm_call', { model: 'one' }),
    event('pipeline_step_failed', { error: 'Late' }),
    event('agent_llm_call', { model: 'two' }),
  ]
  expect(summarizeSteps(said).get(0)).toMatchObject({ error: 'Late', model: 'one' })
  const again = [...said, event('pipeline_step_executing'), event('pipeline_step_completed', { durationMs: 5 })]
  expect(summarizeSteps(again).get(0)).toMatchObject({ error: undefined, durationMs: 5 })
})

// An object keyed by channel, a list mixing records with plain strings, and no errors at all.
it('says why a message did not arrive, in whatever form the cloud tells it', () => {
  expect(deliveryErrorsOf({ deliveryErrors: { email: 'Refused' } })).toEqual(['E-mail: Refused'])
  expect(deliveryErrorsOf({ deliveryErrors: [{ channel: 'chat', error: 'Gone' }, 'Late'] })).toEqual([
    'Chat: Gone',
    'Late',
  ])
  expect(deliveryErrorsOf({})).toEqual([])
})

// E-mail addresses go before a count of user ids, and a blank column name gives way to the intent.
// "toString" guards against finding an inherited property in the table of intents.
it.each([
  [{ actionType: 'assign_card', resolvedAssigneeUserIds: ['a', 'b'], assignmentMode: 'replace' }, '2 members'],
  [{ actionType: 'assign_card', assigneeEmails: ['a@x.test'], resolvedAssigneeUserIds: ['a'] }, 'a@x.test'],
  [{ actionType: 'create_card', targetColumnName: ' ', targetColumnIntent: 'done' }, 'Done'],
  [{ actionType: 'move_card', targetColumnResolvedName: 'Shipped', targetColumnIntent: 'done' }, 'Shipped'],
  [{ actionType: 'move_card', targetColumnIntent: 'toString' }, undefined],
])('names what %j was done to', (action, said) => {
  expect(actionResultSummary(action, text)).toBe(said)
})
