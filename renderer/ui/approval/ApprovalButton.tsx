/*
 * Keeps a small button in a row and opens the whole proposal in a dialog. Whether the dialog is
 * open is local state; whether the proposal is decided comes from the shared answers, which take
 * away both button and dialog.
 */
import { useState } from 'react'
import { useText } from '../../core/i18n.ts'
import { Button } from '../Button.tsx'
import { Modal } from '../Modal.tsx'
import { useGivenAnswer } from './answers.ts'
import { ApprovalBody, type ApprovalProps } from './ApprovalBody.tsx'
import { getToolDisplayName } from './tool-name.ts'

/** For a row that has no room for all that the tool gets: asks in a dialog. */
export function ApprovalButton(props: ApprovalProps) {
  const t = useText()
  const [isOpen, setOpen] = useState(false)
  const { id, toolId } = props.proposal
  // Only `taken` counts: an answer on its way or refused leaves the dialog open, so another can be
  // given there.
  const isTaken = useGivenAnswer(id)?.state === 'taken'
  return (
    <>
      {!isTaken && (
        <Button variant="secondary" size="sm" onClick={() => setOpen(true)}>
          {t('approval.review')}
        </Button>
      )}
      <Modal isOpen={isOpen && !isTaken} onClose={() => setOpen(false)} title={getToolDisplayName(toolId)} size="lg">
        <div className="grid gap-3 leading-4.5">
          <ApprovalBody {...props} />
        </div>
      </Modal>
    </>
  )
}
