/*
 * Asks the server what a rule for one account and sender would do, and keeps the answer together
 * with the pair it was asked for. The pair is compared twice: when an answer arrives, so that a
 * late one cannot replace a newer question, and on each render, so that changed input hides the
 * old result at once.
 */
import { useRef, useState } from 'react'
import { previewSenderAutoLinkRule } from '../../../api/mail-rules.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { isAddress } from '../../../ui/format/display-email.ts'
import { useProjectData } from '../../projects/public.ts'

type Preview = Awaited<ReturnType<typeof previewSenderAutoLinkRule>>

/** How much earlier mail a rule would link, and whose rule stands in its way. It counts only for what it was asked for. */
export function useRulePreview(accountId: string, senderEmail: string) {
  const t = useText()
  const { orgSlug, wsSlug, projectId } = useProjectData()
  const subject = `${accountId} ${senderEmail}`
  const latest = useRef('')
  const [known, setKnown] = useState<{ subject: string; preview?: Preview; error?: string }>()
  // After the sender is edited, the stored subject no longer matches and the hook reports neither
  // loading, preview nor error until the next ask.
  const now = known?.subject === subject ? known : undefined
  const existing = now?.preview?.existingRule?.project
  return {
    isLoading: now !== undefined && !now.preview && now.error === undefined,
    preview: now?.preview,
    error: now?.error ?? '',
    conflict: existing?.id && existing.id !== projectId ? existing.name || t('mail.autoLink.anotherCase') : null,
    async ask() {
      if (!accountId || !isAddress(senderEmail)) return
      latest.current = subject
      // A subject with neither preview nor error is what counts as loading.
      setKnown({ subject })
      const rule = { accountId, projectId, senderEmail }
      const answer = await previewSenderAutoLinkRule(orgSlug, wsSlug, rule).then(
        (preview) => ({ preview }),
        (reason: unknown) => ({ error: safeErrorMessage(reason, t('mail.autoLink.previewError')) }),
      )
      if (latest.current === subject) setKnown({ subject, ...answer })
    },
  }
}
