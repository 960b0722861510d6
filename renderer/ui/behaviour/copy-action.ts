import { text } from '../../core/i18n.ts'
import { copyToClipboard } from './clipboard.ts'

/** For a message about words that have no place any more: whoever wrote them takes them along. */
export const copyAction = (words: () => string) => ({
  label: text('common.copy'),
  onAction: () => void copyToClipboard(words()).catch(() => {}),
})
