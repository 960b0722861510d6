/*
 * Asks for a new parent for one card and hands the chosen id to the caller. With no possible
 * parents a message takes the place of the select, and confirming stays disabled because nothing
 * can be chosen. The dialog counts as open for as long as it is mounted, so the caller has to
 * unmount it after a choice as well as after a cancel.
 */
import { useState } from 'react'
import type { MindmapCard } from '../../../api/scopes.ts'
import { useText } from '../../../core/i18n.ts'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'

interface Props {
  card: MindmapCard
  /** Those that may hold it. */
  parents: readonly MindmapCard[]
  onChoose(parentId: string): void
  onClose(): void
}

/** Hangs a card under another one without dragging it. */
export function HangDialog({ card, parents, onChoose, onClose }: Props) {
  const t = useText()
  // Null until a parent is picked, which keeps the confirm button disabled and makes onConfirm do
  // nothing.
  const [parentId, setParentId] = useState<string | null>(null)
  const untitled = t('common.untitled')
  return (
    <ConfirmDialog
      isOpen
      title={t('mindmap.hangUnderTitle', { title: card.title || untitled })}
      message={parents.length ? '' : t('mindmap.noParent')}
      confirmDisabled={!parentId}
      onConfirm={() => parentId && onChoose(parentId)}
      onCancel={onClose}
    >
      {parents.length > 0 && (
        <SelectField
          searchable
          ariaLabel={t('mindmap.hangUnder')}
          value={parentId}
          options={parents.map(({ id, title, number }) => ({
            value: id,
            label: `${number === null ? '' : `#${number} `}${title || untitled}`,
          }))}
          onChange={setParentId}
        />
      )}
    </ConfirmDialog>
  )
}
