import { text, textFor } from '../../core/i18n.ts'

/** What AI credits were spent on, in words. */
export const aiPurposeLabel = (purpose: string | null) =>
  textFor(`common.aiPurpose.${(purpose ?? '').trim().toLowerCase()}`, text('common.aiPurpose.other'))
