/*
 * Asks in a modal which of two texts stays, and shares its open state with the rest of the program
 * through the openQuestion store. Dismissing it empties the store without calling onChoose, so
 * nothing is decided.
 */
import { useText } from '../../core/i18n.ts'
import { Button } from '../Button.tsx'
import { Modal } from '../Modal.tsx'
import { Comparison } from './Comparison.tsx'
import { openQuestion, type Question } from './which-stays.ts'

export default function ChoiceDialog({ question, isOpen }: { question: Question; isOpen: boolean }) {
  const t = useText()
  const close = () => openQuestion.set(null)
  // Closes before it reports: a question that onChoose asks in turn is stored after the reset and
  // isn't wiped by it.
  const choose = (keepsMine: boolean) => {
    close()
    question.onChoose(keepsMine)
  }
  return (
    <Modal
      isOpen={isOpen}
      onClose={close}
      size="xl"
      title={t('compare.question')}
      footer={
        <div className="flex flex-wrap justify-end gap-2">
          <Button variant="secondary" onClick={() => choose(true)}>
            {t('docView.conflict.keepMine')}
          </Button>
          <Button variant="secondary" onClick={() => choose(false)}>
            {t('docView.conflict.takeTheirs')}
          </Button>
        </div>
      }
    >
      <p className="text-muted">{t('compare.changedMeanwhile')}</p>
      <Comparison texts={question.texts} />
    </Modal>
  )
}
