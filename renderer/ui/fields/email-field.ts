/** An address is typed as it is: nothing is corrected, and no name in it is marked as wrong. */
export const EMAIL_FIELD = {
  type: 'text',
  inputMode: 'email',
  autoComplete: 'off',
  autoCapitalize: 'none',
  autoCorrect: 'off',
  spellCheck: false,
} as const
