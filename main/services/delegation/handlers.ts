/*
 * Passes a page's request on to the service once its input has been checked; a malformed one
 * throws before that.
 */
import type { Handlers } from '../../handlers.ts'
import { assertDelegationNotificationInput } from './input.ts'
import type { DelegationNotificationService } from './notification-service.ts'

export const delegationHandlers = (delegation: DelegationNotificationService) =>
  ({
    'delegation.notify': ([input], page) => delegation.notify(assertDelegationNotificationInput(input), page),
  }) satisfies Handlers
