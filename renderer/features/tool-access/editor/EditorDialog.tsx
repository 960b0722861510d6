/*
 * Puts the editor into a modal and stands between it and the parent's onClose. The editor reports
 * unsaved changes through onDirtyChange, and that flag decides whether closing happens at once or
 * a confirmation comes first.
 */
import { useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { Modal } from '../../../ui/Modal.tsx'
import { ToolAccessEditor, type ToolAccessEditorProps } from './ToolAccessEditor.tsx'

interface Props extends Omit<ToolAccessEditorProps, 'presentation' | 'onDirtyChange' | 'onDone'> {
  isOpen: boolean
  onClose(): void
  /** Something was saved: the agent, or the profile that it follows. */
  onSaved?(): void
}

/** The editor in a dialog, which asks before it throws changes away. */
export function EditorDialog({ isOpen, onClose, onSaved, ...editor }: Props) {
  const t = useText()
  const [isDirty, setDirty] = useState(false)
  const [isAsking, setAsking] = useState(false)
  // Clears both flags before it closes; a dirty flag left over would bring up the question at the
  // next opening, with nothing changed.
  const leave = () => {
    setAsking(false)
    setDirty(false)
    onClose()
  }
  const close = () => (isDirty ? setAsking(true) : leave())
  return (
    <>
      <Modal isOpen={isOpen} onClose={close} title={t('agent.toolAccess.title')} size="3xl">
        <ToolAccessEditor
          {...editor}
          presentation="modal"
          onDirtyChange={setDirty}
          onDone={(options) => {
            // Without discardChanges this is a mere wish to close, so it takes the guarded way.
            // With it the question is skipped and onSaved runs; isLeft then keeps leave from
            // running.
            if (!options?.discardChanges) return close()
            onSaved?.()
            if (!options.isLeft) leave()
          }}
        />
      </Modal>
      <ConfirmDialog
        isOpen={isAsking}
        title={t('agent.toolAccess.discardTitle')}
        message={t('agent.toolAccess.discardMessage')}
        confirmLabel={t('agent.toolAccess.discardConfirm')}
        danger
        onConfirm={leave}
        onCancel={() => setAsking(false)}
      />
    </>
  )
}
