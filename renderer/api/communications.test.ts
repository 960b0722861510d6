/*
 * Checks the address, text key and body of the two unsubscribe calls, and that a token is
 * percent-encoded: `a&b` travels as `a%26b`.
 */
import { confirmUnsubscribe, fetchUnsubscribeInfo } from './communications.ts'
import { proveRoutes } from '../../tests/support/api-calls.ts'

proveRoutes([
  ['GET /communications/unsubscribe?token=a%26b', () => fetchUnsubscribeInfo('a&b'), 'api.unsubscribeLoadError'],
  ['GET /communications/unsubscribe?token=', () => fetchUnsubscribeInfo(''), 'api.unsubscribeLoadError'],
  ['POST /communications/unsubscribe', () => confirmUnsubscribe('t'), 'api.unsubscribeError', { body: { token: 't' } }],
])
