/*
 * Shows the small parts that belong to cards: labels, priority and stacks of people. Labels and
 * Priority each hold their own selection and pass it down with a setter, so a choice shows at
 * once. The people are fixed data made when the module loads.
 */
import { useState } from 'react'
import type { CardPriority } from '../../../api/cards.ts'
import { Button } from '../../../ui/Button.tsx'
import { LabelDots } from '../../../ui/cards/LabelDots.tsx'
import { LabelPickerMenu } from '../../../ui/cards/LabelPickerMenu.tsx'
import { PriorityPicker } from '../../../ui/cards/PriorityPicker.tsx'
import { AvatarStack } from '../../../ui/people/AvatarStack.tsx'
import { useSay } from '../say.ts'
import { Row, Specimen } from '../Specimen.tsx'

export const order = 3.5
export const title = ['Of cards', 'Des cartes'] as const

const NAMES = ['Ada Lindqvist', 'Marc Besson', 'Nora Okafor', 'Léa Fontaine', 'Quill']
/**
 * The name doubles as the user id, so two equal names would give two people the same id.
 */
const people = NAMES.map((name) => ({ userId: name, name, email: 'someone@acme.test', isAgent: name === 'Quill' }))

function Labels() {
  const say = useSay()
  // Holds label ids, not names, so the choice survives a change of language. The id has to be one
  // from the list below.
  const [chosen, setChosen] = useState(['bug'])
  // It takes the focus as soon as it is there.
  const [isOpen, setOpen] = useState(false)
  const labels = [
    { id: 'design', name: say('Design', 'Design'), color: '#3b82f6' },
    { id: 'content', name: say('Content', 'Contenu'), color: '#10b981' },
    { id: 'bug', name: say('Bug', 'Anomalie'), color: '#f43f5e' },
  ]
  // Builds a new array instead of changing the old one, because React compares state by identity.
  // From ['bug'], toggling design gives ['bug', 'design'], and toggling bug gives [].
  const toggle = (id: string) =>
    setChosen(chosen.includes(id) ? chosen.filter((other) => other !== id) : [...chosen, id])
  // The dots come from filtering the full list, so they keep its order whatever the order of
  // choosing.
  return (
    <Specimen
      name="LabelPickerMenu, LabelDots"
      from="cards"
      keys={say(
        'Letters find, arrows move, Enter chooses.',
        'Les lettres cherchent, les flèches déplacent, Entrée choisit.',
      )}
    >
      <Row>
        <Button variant="secondary" size="sm" aria-expanded={isOpen} onClick={() => setOpen(!isOpen)}>
          {say('Labels', 'Étiquettes')}
        </Button>
        <LabelDots labels={labels.filter(({ id }) => chosen.includes(id))} />
      </Row>
      {isOpen && (
        <LabelPickerMenu labels={labels} selectedIds={chosen} onToggle={toggle} onClear={() => setChosen([])} />
      )}
    </Specimen>
  )
}

function Priority() {
  const say = useSay()
  // The type admits null, so the picker may also report that there is no priority.
  const [priority, setPriority] = useState<CardPriority | null>('medium')
  return (
    <Specimen
      name="PriorityPicker"
      from="cards/PriorityPicker.tsx"
      keys={say('Arrows, Home and End choose.', 'Les flèches, Début et Fin choisissent.')}
    >
      <div role="menu" aria-label={say('Card', 'Carte')}>
        <PriorityPicker value={priority} onChange={setPriority} />
      </div>
    </Specimen>
  )
}

export default function OfCards() {
  return (
    <>
      <Labels />
      <Priority />
      <Specimen name="AvatarStack" from="people/AvatarStack.tsx">
        <Row>
          <AvatarStack people={people.slice(0, 2)} />
          <AvatarStack people={people} />
        </Row>
      </Specimen>
    </>
  )
}
