import { createSenderAutoLinkRule, listMailRules } from '../../api/mail-rules.ts'
import type { MailAutoLinkRule, MailRuleBackfill } from '../../api/mail-records.ts'
import { makeOnce } from '../../ui/forms/made-once.ts'

interface Made {
  id: string
  rule: MailAutoLinkRule
  /** Unknown when the answer that named it got lost. */
  backfill?: MailRuleBackfill
}

/** Files a sender's mail from now on. Tried again after a lost answer, their earlier mail isn't searched a second time. */
export const createMailRuleOnce = (
  orgSlug: string,
  wsSlug: string,
  rule: Parameters<typeof createSenderAutoLinkRule>[2],
): Promise<Made> =>
  makeOnce<Made>(
    ['mail rule', orgSlug, wsSlug, rule],
    async () => {
      const made = await createSenderAutoLinkRule(orgSlug, wsSlug, rule)
      return { ...made, id: made.rule.id }
    },
    {
      list: async () => (await listMailRules(orgSlug, wsSlug)).map((one) => ({ id: one.id, rule: one })),
      isIt: ({ rule: { enabled, senderEmail, project } }) =>
        enabled && project.id === rule.projectId && senderEmail?.toLowerCase() === rule.senderEmail.toLowerCase(),
    },
  )
