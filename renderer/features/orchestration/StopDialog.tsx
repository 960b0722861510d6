/*
 * Asks for confirmation before a run is stopped, and sends the stop request through `act`. The
 * dialog keeps no state: the view opens and closes it and passes in progress and errors. After a
 * successful stop it asks to be closed; after a failure it stays open with the error.
 */
import { runOrchestrationAction, type OrchestrationLocation, type OrchestrationRun } from '../../api/orchestration.ts'
import { useText } from '../../core/i18n.ts'
import { Button } from '../../ui/Button.tsx'
import { Callout } from '../../ui/layout/Callout.tsx'
import { Modal } from '../../ui/Modal.tsx'
import { Spinner } from '../../ui/Spinner.tsx'
import type { Act } from './data/run-store.ts'
import { hasEnded } from './logic/work.ts'

interface Props {
  /** Only for the run that is shown: it closes by itself when another one is there, or this one is over. */
  isOpen: boolean
  isStopping: boolean
  /**
   * Locks the confirming button alone, so that the dialog can still be cancelled while a request
   * is on its way.
   */
  isDisabled: boolean
  error: string | null
  location: OrchestrationLocation
  run: OrchestrationRun | null
  act: Act
  onClose(): void
  /**
   * Comes after `onClose`, once the modal has finished closing; the view uses it to look after the
   * focus.
   */
  onClosed(): void
}

export function StopDialog({ isOpen, isStopping, isDisabled, error, location, run, act, onClose, onClosed }: Props) {
  const t = useText()
  const stop = async () => {
    if (!run) return
    // The id has to match too: a different run that has ended says nothing about this stop.
    const isOver = (now: OrchestrationRun) => now.id === run.id && hasEnded(now)
    if (await act('stop', () => runOrchestrationAction(location, run.id, 'stop'), isOver)) onClose()
  }
  return (
    <Modal
      isOpen={isOpen}
      size="sm"
      title={t('orchestration.stopConfirmTitle')}
      onClose={onClose}
      onAfterClose={onClosed}
    >
      <p className="text-muted">{t('orchestration.stopConfirmMessage')}</p>
      {error && (
        <Callout tone="error" role="alert" className="mt-3">
          {error}
        </Callout>
      )}
      <div className="mt-5 flex flex-wrap justify-end gap-2">
        <Button variant="ghost" autoFocus onClick={onClose}>
          {t('common.cancel')}
        </Button>
        <Button variant="danger" disabled={isDisabled} onClick={() => void stop()}>
          {isStopping && <Spinner />}
          {t(isStopping ? 'orchestration.stopping' : 'orchestration.stop')}
        </Button>
      </div>
    </Modal>
  )
}
