/*
 * Shows the form fields in their usual states: plain, with an error, disabled, growing, checked
 * and unchecked. Toggles and checkboxes share one array of three booleans, so switching one also
 * moves the others bound to the same place. The editable names save through a delayed promise that
 * either stores the new name or rejects, which shows both outcomes without a server.
 */
import { useState } from 'react'
import { Checkbox } from '../../../ui/Checkbox.tsx'
import { EditableNameField } from '../../../ui/EditableNameField.tsx'
import { Input } from '../../../ui/Input.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import { Toggle } from '../../../ui/Toggle.tsx'
import { useSay } from '../say.ts'
import { Row, Specimen } from '../Specimen.tsx'

export const order = 2
export const title = ['Fields', 'Champs'] as const

/**
 * Resolves after ms milliseconds and never rejects, so a failure has to be thrown by the caller
 * afterwards.
 */
const pause = (ms: number) => new Promise((done) => setTimeout(done, ms))

/**
 * One component covers both outcomes; fails picks the label and decides how save ends. Each
 * instance has its own name, so the failing field does not affect the other.
 */
function SavedName({ fails }: { fails?: boolean }) {
  const say = useSay()
  const [name, setName] = useState('Customer portal')
  return (
    <EditableNameField
      label={fails ? say('Name that is never saved', 'Nom jamais enregistré') : say('Project name', 'Nom du projet')}
      value={name}
      canEdit
      save={async (next) => {
        // The wait comes before the outcome, so a pending save can be seen for 600 ms in both
        // cases.
        await pause(600)
        // Throws before setName, so value stays 'Customer portal' and the rejected promise tells
        // the field that the save failed.
        if (fails) throw new Error('refused')
        // The value prop changes only here, once the save has succeeded.
        setName(next)
      }}
      errorFallback={say('The cloud did not answer.', 'Le cloud n’a pas répondu.')}
    />
  )
}

export default function Fields() {
  const say = useSay()
  const [text, setText] = useState('')
  // Place 0 drives the first toggle and 'Only mine', place 1 'Notify me' and 'Archived', place 2
  // the four size and variant checkboxes and 'Done'. A new control needs a place that exists here.
  const [checks, setChecks] = useState([true, false, true])
  // Takes the place first and returns the change handler for it. with copies the array, which
  // gives React a new reference to render: from [true, false, true], check(1)(true) yields [true,
  // true, true]. A place outside the array makes with throw a RangeError.
  const check = (at: number) => (next: boolean) => setChecks(checks.with(at, next))
  return (
    <>
      <Specimen name="Input" from="Input.tsx">
        <Input label={say('Project name', 'Nom du projet')} defaultValue="Customer portal" />
        <Input
          label={say('Search', 'Recherche')}
          placeholder={say('Cards, people, documents', 'Cartes, personnes, documents')}
        />
        <Input
          label={say('Repository', 'Dépôt')}
          defaultValue="acme/portal-old"
          error={say(
            'No repository has this name. Check the spelling or choose from the list.',
            'Aucun dépôt ne porte ce nom. Vérifie l’orthographe ou choisis dans la liste.',
          )}
        />
        <Input label={say('Locked', 'Verrouillé')} defaultValue="acme" disabled />
      </Specimen>
      <Specimen name="Textarea" from="Textarea.tsx">
        <Textarea
          label={say('Description', 'Description')}
          defaultValue={say('What should change, and why?', 'Que faut-il changer, et pourquoi ?')}
        />
        <Textarea
          label={say('Grows with its text', 'Grandit avec son texte')}
          autoResize
          value={text}
          placeholder={say('Write a few lines', 'Écris quelques lignes')}
          onChange={(event) => setText(event.target.value)}
        />
      </Specimen>
      <Specimen name="Toggle" from="Toggle.tsx" keys={say('Space switches it.', 'Espace bascule.')}>
        <Toggle
          checked={checks[0]!}
          onChange={check(0)}
          label={say('Run missions on this computer', 'Lancer les missions sur cet ordinateur')}
        />
        <Toggle checked={checks[1]!} onChange={check(1)} label={say('Notify me', 'Me notifier')} />
        <Toggle
          checked
          onChange={() => {}}
          disabled
          label={say('Decided by your organization', 'Décidé par ton organisation')}
        />
      </Specimen>
      <Specimen name="Checkbox" from="Checkbox.tsx" keys={say('Space checks it.', 'Espace coche la case.')}>
        <Row>
          {(['xs', 'sm'] as const).map((size) =>
            (['primary', 'success'] as const).map((variant) => (
              <Checkbox
                key={size + variant}
                size={size}
                variant={variant}
                checked={checks[2]!}
                onChange={check(2)}
                ariaLabel={`${size} ${variant}`}
              />
            )),
          )}
          <Checkbox checked={false} onChange={() => {}} />
          <Checkbox checked disabled onChange={() => {}} ariaLabel={say('Locked', 'Verrouillé')} />
        </Row>
        <Row>
          <Checkbox checked={checks[0]!} onChange={check(0)}>
            {say('Only mine', 'Seulement les miennes')}
          </Checkbox>
          <Checkbox checked={checks[1]!} onChange={check(1)}>
            {say('Archived', 'Archivées')}
          </Checkbox>
          <Checkbox checked={checks[2]!} onChange={check(2)} variant="success">
            {say('Done', 'Terminées')}
          </Checkbox>
        </Row>
      </Specimen>
      <Specimen
        name="EditableNameField"
        from="EditableNameField.tsx"
        keys={say('Saves by itself 0.7 s after the last key.', 'S’enregistre 0,7 s après la dernière frappe.')}
      >
        <SavedName />
        <SavedName fails />
        <EditableNameField
          label={say('Read only', 'Lecture seule')}
          value=""
          canEdit={false}
          save={() => pause(0)}
          errorFallback=""
        />
      </Specimen>
    </>
  )
}
