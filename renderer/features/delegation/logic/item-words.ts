import type { DelegationItem } from '../../../api/delegation.ts'
import type { Translate } from '../../../core/i18n.ts'
import { buildAttentionQuestionView, failureTitle, parseBlockerFailure, unsaidTitle } from '../../missions/public.ts'

/** What an item says, read as its card reads it: a failure in plain words, a question without the list of its answers. */
export function wordsOf(item: DelegationItem, t: Translate) {
  const { kind, systemCode, title, details } = item
  // What the cloud proposes has a button each, however few or many there are.
  const choices = item.choices?.length ? [...new Set(item.choices)] : undefined
  if (systemCode === 'no_available_agent') return { title: t('delegation.agentRequired') }
  const failure = kind === 'blocker' ? parseBlockerFailure(title, details) : null
  if (failure)
    return {
      title: t(failureTitle(failure.technical)),
      failure: failure.technical,
      choices: choices ?? [t('card.attention.action.retryNote')],
    }
  const unsaid = unsaidTitle(title)
  if (unsaid) return { title: t(unsaid), details, choices }
  if (kind !== 'question') return { title, details, choices }
  const view = buildAttentionQuestionView({ title, details: details ?? '', proposedAnswers: choices })
  return {
    title: view.title,
    details: view.details,
    choices: choices ?? (view.choices.length ? view.choices : undefined),
  }
}
