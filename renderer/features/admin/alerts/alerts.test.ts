/*
 * Pins down the two rules of the alerts that the screen relies on: their order and where a record
 * leads.
 */
import { expect, it } from 'vitest'
import type { AdminAlert } from '../../../api/admin-records.ts'
import { inOrder, targetOf } from './alerts.ts'

it('puts first what cannot wait, and otherwise keeps the order', () => {
  const alerts = ['warning A', 'critical B', 'warning C', 'critical D'].map((words): AdminAlert => {
    const [severity = '', type = ''] = words.split(' ')
    return { type, severity, count: 0, items: [] }
  })
  // B stays before D and A before C, which a sort by urgency alone must not disturb.
  expect(inOrder(alerts).map(({ type }) => type)).toEqual(['B', 'D', 'A', 'C'])
})

it('finds what a record leads to', () => {
  expect(targetOf('unverified_email', { id: 'u' })).toEqual({ type: 'user', id: 'u' })
  expect(targetOf('plugin_config_needs_reconnect', { id: 'o' })).toEqual({ type: 'organization', id: 'o' })
  // `new` is no known type, so without its own target this record would lead to an organization.
  expect(targetOf('new', { id: 'x', target: { type: 'workspace', id: 'w' } })).toEqual({ type: 'workspace', id: 'w' })
})
