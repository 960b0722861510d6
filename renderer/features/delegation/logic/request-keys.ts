import type { DeliveryFeedbackRequest, DeliveryOutcome } from '../../../api/delegation.ts'

/** Gives every try of the same decision the same key, so that the cloud takes it once. */
export function createRequestKeys() {
  const used = new Map<string, { signature: string; requestKey: string }>()
  return {
    requestFor(draftKey: string, outcome: DeliveryOutcome, draft: string): DeliveryFeedbackRequest {
      const note = outcome === 'approved' ? '' : draft
      const signature = JSON.stringify([outcome, note.trim()])
      const before = used.get(draftKey)
      const requestKey = before?.signature === signature ? before.requestKey : crypto.randomUUID()
      used.set(draftKey, { signature, requestKey })
      return { requestKey, outcome, note }
    },
    forget: (draftKey: string) => void used.delete(draftKey),
  }
}
