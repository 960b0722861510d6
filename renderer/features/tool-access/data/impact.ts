/*
 * Asks the server what a profile's draft would bring about and hands back the impact with the
 * runners it touches. Each change of draft, profile or try restarts a timer, and only when it runs
 * out is the request sent. The answer is stored with the three values it was asked for, and impact
 * and error are given out only while these still match.
 */
import { useEffect, useEffectEvent, useState } from 'react'
import {
  getToolAccessProfileImpact,
  type RunnerContext,
  type ToolAccessImpact,
  type ToolAccessPolicy,
  type ToolAccessProfile,
} from '../../../api/tool-access.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { materializeToolAccessPolicy } from '../../../../shared/tool-access/policy.ts'
import type { Work } from '../logic/types.ts'

/**
 * Milliseconds of rest before a request. Edits at 0, 100 and 200 ms each clear the timer before,
 * so a single request leaves at 460 ms.
 */
const SETTLED_MS = 260

interface Answer {
  /** What was asked about: only the preview of the present draft counts. */
  draft: ToolAccessPolicy
  profile: ToolAccessProfile
  tries: number
  impact?: ToolAccessImpact
  error?: string
  /** Of this answer, or of the last one that came: a change of the draft changes no runner. */
  runners: RunnerContext[]
}

export interface ProfileImpact {
  impact: ToolAccessImpact | undefined
  isLoading: boolean
  error: string | undefined
  runners: RunnerContext[]
  retry(): void
}

/** Whom a draft of a profile would reach, and with what. Asks once the draft has stood still for a moment. */
export function useProfileImpact(
  place: { orgSlug: string; wsSlug: string; canManage: boolean },
  work: Work | undefined,
  profile: ToolAccessProfile | undefined,
): ProfileImpact {
  const t = useText()
  const [answer, setAnswer] = useState<Answer>()
  const [tries, setTries] = useState(0)
  // Without a profile there is no draft here, so nothing is asked and `isLoading` stays false.
  const draft = profile && work?.draft

  const ask = useEffectEvent((about: Pick<Answer, 'draft' | 'profile' | 'tries'>, isLast: () => boolean) => {
    const { orgSlug, wsSlug, canManage } = place
    // The draft's policy goes along only for somebody who may manage; for others the request names
    // the profile alone.
    const policy = canManage && work ? materializeToolAccessPolicy(about.draft, work.catalog) : undefined
    const take = (found: Pick<Answer, 'impact' | 'error'> & { runners?: RunnerContext[] }) => {
      if (!isLast()) return
      setAnswer((last) => {
        // A failure brings no runners, so those of the last answer stay, but only if it was about
        // the same profile.
        const earlier = last?.profile.id === about.profile.id ? last.runners : []
        return { ...about, ...found, runners: found.runners ?? earlier }
      })
    }
    return getToolAccessProfileImpact(orgSlug, wsSlug, about.profile.id, policy).then(
      (impact) => take({ impact, runners: impact.runners }),
      (error: unknown) => take({ error: safeErrorMessage(error, t('agent.toolAccess.errorImpact')) }),
    )
  })
  useEffect(() => {
    if (!draft || !profile) return
    let isLast = true
    const timer = setTimeout(() => void ask({ draft, profile, tries }, () => isLast), SETTLED_MS)
    // Stops a request that has not left yet and makes the answer of one that has be ignored.
    return () => {
      isLast = false
      clearTimeout(timer)
    }
  }, [draft, profile, tries])

  // Compared by identity, so an edit has to make a new draft object; one changed in place would
  // keep its old impact. The runners below ask only for the same profile id, and therefore stay
  // while a new answer is awaited.
  const isCurrent = answer && answer.draft === draft && answer.profile === profile && answer.tries === tries
  return {
    impact: isCurrent ? answer.impact : undefined,
    isLoading: Boolean(draft) && !isCurrent,
    error: isCurrent ? answer.error : undefined,
    runners: profile && answer?.profile.id === profile.id ? answer.runners : [],
    retry: () => setTries(tries + 1),
  }
}
