import { useState } from 'react'
import type { MailRuleBackfill, MailThreadLinkResult, SenderAutoLinkCandidate } from '../../../api/mail-records.ts'
import { cancelMailRuleBackfill, getMailRuleBackfill, previewSenderAutoLinkRule } from '../../../api/mail-rules.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { createMailRuleOnce } from '../../../shell/projects/mail-rule-once.ts'
import { usePoll } from '../data/poll.ts'
import { useRefresh } from '../data/threads.ts'
import { useMailPlace } from '../place.ts'
import { useWords } from '../view/words.tsx'

const POLL_MS = 2000

interface SenderAutoLinkSuggestionState {
  threadId: string
  accountId: string
  candidates: SenderAutoLinkCandidate[]
  senderEmail: string
  includesHistory: boolean
  /** How much earlier mail there is, once it was asked for. */
  known?: { count: number; isComplete: boolean }
}

export const isRunning = (backfill: MailRuleBackfill | null) =>
  backfill?.status === 'queued' || backfill?.status === 'running'

/** Offers to file a sender's mail by itself from now on, after one of their threads was filed. */
export function useAutoLink() {
  const t = useText()
  const place = useMailPlace()
  const { orgSlug, wsSlug, projectId, projectName } = place
  const words = useWords()
  const refresh = useRefresh(place)
  const [offer, setOffer] = useState<SenderAutoLinkSuggestionState | null>(null)
  const [backfill, setBackfill] = useState<MailRuleBackfill | null>(null)
  const [isActivating, setActivating] = useState(false)
  const [error, setError] = useState('')
  const fail = (failure: unknown, fallback: TextKey) => setError(safeErrorMessage(failure, t(fallback)))

  const sender = offer?.candidates.find(({ email }) => email === offer.senderEmail)
  const rule = sender?.existingRule
  const isActive = rule?.projectId === projectId && rule.enabled
  const conflict = rule && rule.projectId !== projectId ? rule.project.name || t('mail.autoLink.anotherCase') : ''

  const preview = async (asked: SenderAutoLinkSuggestionState) => {
    setError('')
    const { accountId, senderEmail, threadId } = asked
    try {
      const found = await previewSenderAutoLinkRule(orgSlug, wsSlug, { accountId, projectId, senderEmail })
      setOffer((last) =>
        last?.threadId === threadId && last.senderEmail === senderEmail
          ? { ...last, known: { count: found.indexedThreadCount, isComplete: found.syncComplete } }
          : last,
      )
    } catch (failure) {
      fail(failure, 'mail.autoLink.previewError')
    }
  }
  const change = (next: SenderAutoLinkSuggestionState) => {
    setOffer(next)
    if (next.includesHistory && !next.known) void preview(next)
  }
  /** A backfill that was let go stays away, also when its last answer comes late. */
  const follow = (next: MailRuleBackfill) => {
    setBackfill((last) => (last?.id === next.id ? next : last))
    if (!isRunning(next)) refresh()
  }
  usePoll(isRunning(backfill), POLL_MS, async () => {
    try {
      follow(await getMailRuleBackfill(orgSlug, wsSlug, backfill!.id))
      setError('')
    } catch (failure) {
      fail(failure, 'mail.autoLink.progressError')
    }
  })
  const dismiss = () => {
    setOffer(null)
    setBackfill(null)
    setError('')
  }
  return {
    offer,
    sender,
    isActive: Boolean(isActive),
    conflict,
    backfill,
    isActivating,
    error,
    /** After a thread was filed. */
    propose(threadId: string, { autoLinkCandidate }: MailThreadLinkResult) {
      dismiss()
      const candidates = autoLinkCandidate?.candidates ?? []
      const first = candidates.find(({ isLatest }) => isLatest) ?? candidates[0]
      if (!autoLinkCandidate || !first) return
      const { accountId } = autoLinkCandidate
      setOffer({ threadId, accountId, candidates, senderEmail: first.email, includesHistory: false })
    },
    chooseSender(senderEmail: string) {
      if (!offer) return
      const { known: _, ...rest } = offer
      change({ ...rest, senderEmail })
    },
    includeHistory: (includesHistory: boolean) => offer && change({ ...offer, includesHistory }),
    async activate() {
      if (!offer || isActivating) return
      const { accountId, senderEmail, includesHistory } = offer
      setActivating(true)
      setError('')
      try {
        const made = await createMailRuleOnce(orgSlug, wsSlug, {
          accountId,
          projectId,
          senderEmail,
          includeHistory: includesHistory,
        })
        const existingRule = {
          id: made.rule.id,
          senderEmail: made.rule.senderEmail || senderEmail,
          projectId,
          enabled: true,
          project: { name: projectName },
        }
        setOffer(
          (last) =>
            last && {
              ...last,
              candidates: last.candidates.map((one) => (one.email === senderEmail ? { ...one, existingRule } : one)),
            },
        )
        setBackfill(made.backfill ?? null)
        words.setNotice(t('mail.autoLink.activated'))
      } catch (failure) {
        fail(failure, 'mail.autoLink.createError')
      }
      setActivating(false)
    },
    async stop() {
      if (!backfill) return
      setError('')
      try {
        follow(await cancelMailRuleBackfill(orgSlug, wsSlug, backfill.id))
      } catch (failure) {
        fail(failure, 'mail.autoLink.cancelError')
      }
    },
    dismiss,
  }
}

export type AutoLink = ReturnType<typeof useAutoLink>
