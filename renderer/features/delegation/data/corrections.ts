import { useState } from 'react'
import type { DeliveryFeedbackRequest } from '../../../api/delegation.ts'
import { createRequestKeys } from '../logic/request-keys.ts'

/** A correction that the cloud has kept, although the work did not go on with it. */
interface SavedCorrection {
  deliveryId: string
  request: DeliveryFeedbackRequest
}

/** What was sent about deliveries while the inbox is open, whatever else was looked at: a second try is the same one. */
export function useCorrections() {
  const [requestKeys] = useState(createRequestKeys)
  const [saved, setSaved] = useState<SavedCorrection | null>(null)
  return { ...requestKeys, saved, setSaved }
}

export type Corrections = ReturnType<typeof useCorrections>
