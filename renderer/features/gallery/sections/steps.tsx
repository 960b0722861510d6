/*
 * Opens a StepDialog from a button and walks it through four steps. Two pieces of state drive it:
 * whether the dialog is open and the index of the current step, which the step list, the back
 * action and the main button all change. The field inside stays the same at each step, since only
 * the frame is on show.
 */
import { Sparkles } from 'lucide-react'
import { useState } from 'react'
import { Button } from '../../../ui/Button.tsx'
import { Input } from '../../../ui/Input.tsx'
import { StepDialog } from '../../../ui/layout/StepDialog.tsx'
import { useSay } from '../say.ts'
import { Row, Specimen } from '../Specimen.tsx'

export const order = 0.7
export const title = ['Dialogs of several steps', 'Dialogues en plusieurs étapes'] as const

export default function Steps() {
  const say = useSay()
  // Counted from zero, so the dialog first opens on the second step, with one step done and a way
  // back. Closing leaves the index alone: reopened, it stands where it was.
  const [step, setStep] = useState(1)
  const [isOpen, setOpen] = useState(false)
  const steps = [
    say('Brief', 'Besoin'),
    say('Questions', 'Questions'),
    say('Roadmap', 'Feuille de route'),
    say('Start', 'Lancement'),
  ]
  // With four steps the last index is 3: there the main button closes the dialog, and before it
  // adds one, so the index can't run past the end that way. At index 0 onBack is undefined, which
  // keeps it from reaching -1.
  const isLast = step === steps.length - 1
  return (
    <Specimen
      name="StepDialog"
      from="layout/StepDialog.tsx"
      keys={say('Steps that are done lead back to themselves.', 'Les étapes terminées ramènent à elles-mêmes.')}
    >
      <Row>
        <Button variant="secondary" size="sm" onClick={() => setOpen(true)}>
          {say('Plan a project', 'Préparer un projet')}
        </Button>
      </Row>
      <StepDialog
        isOpen={isOpen}
        onClose={() => setOpen(false)}
        title={say('New project', 'Nouveau projet')}
        steps={steps}
        current={step}
        onStep={setStep}
        onBack={step > 0 ? () => setStep(step - 1) : undefined}
        note={
          <>
            <Sparkles aria-hidden className="text-ai" />
            {say('Ready to 70 %', 'Prêt à 70 %')}
          </>
        }
        actions={
          <>
            <Button variant="ghost">{say('Skip this question', 'Passer cette question')}</Button>
            <Button onClick={() => (isLast ? setOpen(false) : setStep(step + 1))}>
              {isLast ? say('Start the project', 'Lancer le projet') : say('Continue', 'Continuer')}
            </Button>
          </>
        }
      >
        <Input label={say('Who is the new shop for?', 'À qui s’adresse la nouvelle boutique ?')} />
      </StepDialog>
    </Specimen>
  )
}
