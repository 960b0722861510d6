/*
 * Shows the state of a delivery as an icon with its name, in the tone that belongs to that state.
 */
import type { DelegationDelivery } from '../../../api/delegation.ts'
import { useText } from '../../../core/i18n.ts'
import { stateOf } from '../logic/deliveries.ts'
import { lookOfState, nameOf } from './looks.ts'

export function DeliveryStateBadge({ delivery }: { delivery: DelegationDelivery }) {
  // The result is not needed, as the words come from nameOf.
  useText()
  const state = stateOf(delivery)
  const { Icon, tone } = lookOfState(state)
  return (
    <span className={`inline-flex items-center gap-1.5 text-xs leading-4 font-medium whitespace-nowrap ${tone}`}>
      <Icon size={13} aria-hidden />
      {nameOf('state', state)}
    </span>
  )
}
