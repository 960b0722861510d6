import { text } from '../../core/i18n.ts'
import type { NewToast } from '../../core/toasts.ts'
import { copyAction } from '../behaviour/copy-action.ts'

/** For whoever may no longer change what they were writing: their words are within reach, though no editor shows them. */
export const refusedWords = (title: string, words: string): NewToast => ({
  type: 'error',
  message: text('forms.refusedWords', { title }),
  action: copyAction(() => words),
  stays: true,
})
