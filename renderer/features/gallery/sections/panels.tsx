/*
 * Shows panels that stack on one another. The opener on the page and the button in each panel use
 * the same hook, which reads the shared stack and pushes one more panel. The provider therefore
 * has to enclose both the opener and the host.
 */
import { useRef } from 'react'
import { PanelStackProvider, usePanelStack } from '../../../contexts/panel-stack.tsx'
import { StackedPanelHost } from '../../../shell/panels/StackedPanelHost.tsx'
import { Button } from '../../../ui/Button.tsx'
import { Input } from '../../../ui/Input.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { useSay } from '../say.ts'
import { Specimen } from '../Specimen.tsx'

export const order = 7
export const title = ['Stacked panels', 'Panneaux empilés'] as const

const HUES = ['var(--quillon-blue)', 'var(--quillon-emerald)', 'var(--quillon-violet)', 'var(--quillon-amber)']

/**
 * Must be called below PanelStackProvider, which is why Opener and Body are components of their
 * own.
 */
function useOpenNext() {
  const say = useSay()
  const { stack, pushPanel } = usePanelStack()
  // Number, id and colour follow from the stack's height. An empty stack gives panel 1 with
  // HUES[1], emerald; panel 4 wraps round to HUES[0], blue. After a panel closes, its number is
  // used again.
  const next = stack.length + 1
  return () =>
    pushPanel({
      type: 'sample',
      id: String(next),
      title: say(`Panel ${next}`, `Panneau ${next}`),
      accent: HUES[next % HUES.length]!,
    })
}

function Body() {
  const say = useSay()
  const openNext = useOpenNext()
  return (
    <div className="grid gap-4">
      <Input label={say('Name', 'Nom')} />
      <SelectField
        ariaLabel={say('Colour', 'Couleur')}
        value="blue"
        onChange={() => {}}
        options={[
          { value: 'blue', label: say('Blue', 'Bleu') },
          { value: 'green', label: say('Green', 'Vert') },
        ]}
      />
      <Button onClick={openNext}>{say('Open the next', 'Ouvrir le suivant')}</Button>
    </div>
  )
}

function Opener() {
  const say = useSay()
  const openNext = useOpenNext()
  return (
    <Button variant="secondary" onClick={openNext}>
      {say('Open a panel', 'Ouvrir un panneau')}
    </Button>
  )
}

export default function Panels() {
  const closeAll = useRef<(() => void) | null>(null)
  return (
    <PanelStackProvider>
      <Specimen name="StackedPanelHost" from="../shell/panels">
        <Opener />
      </Specimen>
      <StackedPanelHost closeAllRef={closeAll} renderContent={() => <Body />} />
    </PanelStackProvider>
  )
}
