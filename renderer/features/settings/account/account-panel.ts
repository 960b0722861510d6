/*
 * Adapts the general settings panel to the account page: a few fixed panel names, plus one revoke
 * question per token.
 */
import { subjectOf, useSettingsPanel } from '../frame/panel.ts'
import type { useApiTokens } from './tokens.ts'

/**
 * Prefix before the token's id: 't1' opens 'revoke-token:t1', which is valid only while the loaded
 * list holds that token.
 */
const REVOKE = 'revoke-token:'
const ACCOUNT_SETTINGS_PANELS = ['create-token', 'disable-2fa', 'delete-account']

/** The open form or question of the account's settings. */
export function useAccountPanel({ tokens }: Pick<ReturnType<typeof useApiTokens>, 'tokens'>) {
  const idOf = (panel: string | null) => subjectOf(panel, REVOKE)
  const questions = useSettingsPanel((panel) =>
    idOf(panel) === undefined
      ? ACCOUNT_SETTINGS_PANELS.includes(panel)
      : tokens && tokens.some(({ id }) => id === idOf(panel)),
  )
  return {
    ...questions,
    revokedId: idOf(questions.panel),
    askToRevoke: (id: string) => questions.open(REVOKE + id),
  }
}
export type AccountPanel = ReturnType<typeof useAccountPanel>
