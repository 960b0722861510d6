/*
 * Reads from a delivery its state, its newest known version and its check result, each with a
 * fallback.
 */
import type { DelegationDelivery, DeliveryVersion } from '../../../api/delegation.ts'

/**
 * The first feedback entry decides; without one the delivery is pending.
 */
export const stateOf = ({ feedback }: DelegationDelivery) => feedback[0]?.outcome ?? 'pending'

/** The newest version of the same card that is known here. */
export function newestVersion(delivery: DelegationDelivery, listed: readonly DelegationDelivery[]): DeliveryVersion {
  // `latestDelivery` may be missing and is then passed over; on equal versions the delivery itself
  // stays.
  const others = listed.filter(({ cardId }) => cardId === delivery.cardId)
  return [delivery.latestDelivery, ...others].reduce<DeliveryVersion>(
    (newest, other) => (other && other.version > newest.version ? other : newest),
    delivery,
  )
}

const VERIFIED = ['passed', 'failed', 'not_run', 'not_required'] as const
export const verificationOf = ({ snapshot: { verification } }: DelegationDelivery) =>
  VERIFIED.find((status) => status === verification.status) ?? 'not_run'
