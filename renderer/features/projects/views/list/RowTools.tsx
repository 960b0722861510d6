import { Archive, GripVertical, Trash2 } from 'lucide-react'
import type { KeyboardEvent } from 'react'
import { useText } from '../../../../core/i18n.ts'
import { IconButton } from '../../../../ui/IconButton.tsx'
import { useCardOperations } from '../../page-context.ts'

interface Props {
  cardId: string
  /** Absent where the rows have no order of their own. */
  onGripKey: ((event: KeyboardEvent<HTMLElement>) => void) | undefined
  /** Asks first. */
  onDelete: (cardId: string) => void
}

/** What a row offers when somebody is at it: a handle at its edge, and the two ways to be rid of it. */
export function RowTools({ cardId, onGripKey, onDelete }: Props) {
  const t = useText()
  const { archiveCard, deleteCard } = useCardOperations()
  return (
    <>
      {onGripKey && (
        <button
          type="button"
          data-grip
          data-drag={cardId}
          aria-label={t('automation.action.moveCard')}
          className="absolute inset-y-0 left-0 grid w-4 cursor-grab touch-none place-items-center text-faint -outline-offset-2 hover:text-ink"
          onKeyDown={onGripKey}
        >
          <GripVertical size={14} aria-hidden />
        </button>
      )}
      {archiveCard && (
        <IconButton
          size="sm"
          icon={<Archive />}
          label={t('listView.archive')}
          onClick={() => void archiveCard(cardId)}
        />
      )}
      {deleteCard && (
        <IconButton size="sm" icon={<Trash2 />} label={t('common.delete')} onClick={() => onDelete(cardId)} />
      )}
    </>
  )
}
