import { useText } from '../../core/i18n.ts'
import { ListField } from '../fields/ListField.tsx'

interface Props {
  tags: readonly string[]
  disabled?: boolean
  /** Gets the whole new list. */
  onCommit(tags: string[]): void
}

const clean = (typed: string) => typed.trim().toLowerCase()

/** The tags of a document, in small letters. */
export function TagEditor({ tags, disabled = false, onCommit }: Props) {
  const t = useText()
  return (
    <ListField
      label={t('docView.tags')}
      placeholder={t('documents.tagPlaceholder')}
      values={tags}
      clean={clean}
      disabled={disabled}
      onChange={onCommit}
    />
  )
}
