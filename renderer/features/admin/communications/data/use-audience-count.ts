/*
 * Asks for the size of a draft's audience when count is called, and files the answer under the
 * JSON of that audience. Changing the audience hides the total at the next render; changing it
 * back shows it again without another request.
 */
import { useRef, useState } from 'react'
import { previewCommsAudience } from '../../../../api/admin-communications.ts'
import { audienceOf, type CampaignDraft } from '../logic/campaign-draft.ts'

/** How many people get the e-mail. A number stands for the audience that was asked about, and for no other. */
export function useAudienceCount(draft: CampaignDraft, onError: (failure: unknown) => void) {
  const audience = audienceOf(draft)
  const question = JSON.stringify(audience)
  const [answer, setAnswer] = useState<{ question: string; total: number }>()
  const [asked, setAsked] = useState<string>()
  const newest = useRef(question)
  const count = async () => {
    newest.current = question
    setAsked(question)
    try {
      const { total } = await previewCommsAudience(audience)
      // A slow answer to an earlier question must not replace that of a later one.
      if (newest.current === question) setAnswer({ question, total })
    } catch (failure) {
      onError(failure)
    }
    // Ends only its own counting: a later question may still be under way.
    setAsked((now) => (now === question ? undefined : now))
  }
  return {
    total: answer?.question === question ? answer.total : undefined,
    isCounting: asked === question,
    count,
  }
}
export type AudienceCount = ReturnType<typeof useAudienceCount>
