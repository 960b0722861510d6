/*
 * Shows what lies above the page: modals in four sizes, confirm and prompt dialogs, a modal whose
 * closing is guarded, a slide panel with a draft, and tooltips. Each part holds its open state in
 * React state and passes it down, and the dialogs report back through callbacks that change it.
 * Two closings take a detour: the secret's modal and the slide panel with typed text first go
 * through a guard. Delayed promises stand in for slow work.
 */
import { useState } from 'react'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { Input } from '../../../ui/Input.tsx'
import { Modal } from '../../../ui/Modal.tsx'
import { PromptDialog } from '../../../ui/PromptDialog.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { SlidePanel, useSlidePanelCloseGuard } from '../../../ui/SlidePanel.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { useSecretCloseGuard } from '../../../ui/forms/useSecretCloseGuard.tsx'
import { useSay } from '../say.ts'
import { Row, Specimen } from '../Specimen.tsx'

export const order = 4
export const title = ['What floats', 'Ce qui flotte'] as const

/**
 * Lets a confirm callback stay pending for ms milliseconds, so the dialog can be seen while it
 * waits. It never rejects.
 */
const pause = (ms: number) => new Promise((done) => setTimeout(done, ms))

/**
 * The confirm dialog is a child of the modal, which puts one overlay above another and gives the
 * Escape key a topmost one to close.
 */
function Dialogs() {
  const say = useSay()
  // null means closed; a size means that the modal is open at that size.
  const [size, setSize] = useState<'sm' | 'md' | 'lg' | 'xl' | null>(null)
  // Keeps the last opened size after closing. Opening 'lg' sets both states to 'lg'; closing sets
  // only size to null, so the modal still gets 'lg' instead of jumping to the 'md' fallback. That
  // fallback applies until the first opening.
  const [shownSize, setShownSize] = useState(size)
  const [asking, setAsking] = useState(false)
  // Lives outside the dialog, so the selected option is still there when the question is asked
  // again.
  const [kept, setKept] = useState('archive')
  // Sets both states together; setting only size would show the modal at the previous width.
  const open = (next: 'sm' | 'md' | 'lg' | 'xl') => {
    setSize(next)
    setShownSize(next)
  }
  return (
    <Specimen
      name="Modal"
      from="Modal.tsx"
      keys={say(
        'Tab stays inside, Escape closes the topmost.',
        'Tab reste à l’intérieur, Échap ferme ce qui est au-dessus.',
      )}
    >
      <Row>
        {(['sm', 'md', 'lg', 'xl'] as const).map((next) => (
          <Button key={next} variant="secondary" size="sm" onClick={() => open(next)}>
            {say('Open', 'Ouvrir')} {next}
          </Button>
        ))}
      </Row>
      <Modal
        isOpen={size !== null}
        onClose={() => setSize(null)}
        title={say('New project', 'Nouveau projet')}
        size={shownSize ?? 'md'}
      >
        <div className="flex flex-col gap-4">
          <Input label={say('Name', 'Nom')} placeholder={say('Customer portal', 'Portail client')} />
          <div className="flex flex-wrap justify-end gap-2">
            <Button variant="danger" onClick={() => setAsking(true)}>
              {say('Delete board', 'Supprimer le tableau')}
            </Button>
            <Button onClick={() => setSize(null)}>{say('Create project', 'Créer le projet')}</Button>
          </div>
        </div>
        <ConfirmDialog
          danger
          isOpen={asking}
          title={say('Delete “Research”?', 'Supprimer « Recherche » ?')}
          message={say(
            'The board has 14 cards. Choose what happens to them.',
            'Le tableau contient 14 cartes. Choisis ce qu’elles deviennent.',
          )}
          confirmLabel={say('Delete board', 'Supprimer le tableau')}
          cancelLabel={say('Keep it', 'Le garder')}
          onConfirm={async () => {
            // asking stays true during these 800 ms, so the dialog remains open until the promise
            // is done.
            await pause(800)
            // Closes only the question. The modal below has its own state and stays open.
            setAsking(false)
          }}
          onCancel={() => setAsking(false)}
        >
          <SelectField
            label={say('Its cards', 'Ses cartes')}
            value={kept}
            onChange={setKept}
            options={[
              { value: 'archive', label: say('Move to the archive', 'Les archiver') },
              { value: 'delete', label: say('Delete too', 'Les supprimer aussi') },
            ]}
          />
        </ConfirmDialog>
      </Modal>
    </Specimen>
  )
}

function Questions() {
  const say = useSay()
  const [asking, setAsking] = useState(false)
  const [prompting, setPrompting] = useState(false)
  const [secret, setSecret] = useState(false)
  // The callback is the real closing. The modal calls guard.requestClose instead of
  // setSecret(false), so the guard decides when it runs, and guard.confirm has to be rendered for
  // its question to appear. The copy button reports through guard.markCopied.
  const guard = useSecretCloseGuard(() => setSecret(false))
  return (
    <>
      <Specimen
        name="ConfirmDialog"
        from="ConfirmDialog.tsx"
        keys={say('Enter confirms, Escape keeps everything as it is.', 'Entrée confirme, Échap ne change rien.')}
      >
        <Row>
          <Button variant="secondary" size="sm" onClick={() => setAsking(true)}>
            {say('Ask', 'Demander')}
          </Button>
        </Row>
        <ConfirmDialog
          isOpen={asking}
          title={say('Start the mission now?', 'Lancer la mission maintenant ?')}
          message={say(
            'Codex works on this computer until it is done.',
            'Codex travaille sur cet ordinateur jusqu’à la fin.',
          )}
          confirmLabel={say('Start', 'Lancer')}
          onConfirm={() => setAsking(false)}
          onCancel={() => setAsking(false)}
        />
      </Specimen>
      <Specimen name="PromptDialog" from="PromptDialog.tsx" keys={say('Enter confirms.', 'Entrée confirme.')}>
        <Row>
          <Button variant="secondary" size="sm" onClick={() => setPrompting(true)}>
            {say('Ask for a name', 'Demander un nom')}
          </Button>
        </Row>
        <PromptDialog
          isOpen={prompting}
          title={say('New channel', 'Nouveau canal')}
          confirmLabel={say('Create channel', 'Créer le canal')}
          onConfirm={async (name) => {
            // The check comes after the wait, as an answer from a server would.
            await pause(500)
            // Throwing skips setPrompting(false), so the prompt stays open for another try. A name
            // of two characters such as 'ab' is refused, 'abc' passes.
            if (name.length < 3) throw new Error(say('Use three letters or more.', 'Utilise au moins trois lettres.'))
            setPrompting(false)
          }}
          onCancel={() => setPrompting(false)}
        />
      </Specimen>
      <Specimen name="useSecretCloseGuard" from="useSecretCloseGuard.tsx">
        <Row>
          <Button
            variant="secondary"
            size="sm"
            onClick={() => {
              // The guard belongs to this component and outlives each showing of the modal, so it
              // is reset before the secret is shown again.
              guard.reset()
              setSecret(true)
            }}
          >
            {say('Show a secret', 'Afficher un secret')}
          </Button>
        </Row>
        <Modal isOpen={secret} onClose={guard.requestClose} title={say('Access token', 'Jeton d’accès')} size="sm">
          <div className="flex items-center gap-2">
            <code className="min-w-0 flex-1 truncate rounded-md bg-floor px-3 py-2 font-mono text-xs select-text">
              qln_example
            </code>
            <Button size="sm" onClick={guard.markCopied}>
              {say('Copy', 'Copier')}
            </Button>
          </div>
        </Modal>
        {guard.confirm}
      </Specimen>
    </>
  )
}

/**
 * Rendered inside the SlidePanel, whose closing it can hold back through the guard hook. The draft
 * stays here, so the panel itself does not need to know about it.
 */
function DraftForm() {
  const say = useSay()
  const [text, setText] = useState('')
  const [asking, setAsking] = useState(false)
  // The callback answers whether the panel may close. With an empty text it returns true and asks
  // nothing; with 'a' it opens the question and returns false. A single space counts as text too.
  // The hook returns the function that closes once the user has agreed.
  const closeNow = useSlidePanelCloseGuard(() => {
    if (text) setAsking(true)
    return !text
  })
  return (
    <>
      <Input
        label={say('Instructions', 'Consignes')}
        value={text}
        onChange={(event) => setText(event.target.value)}
        placeholder={say('Type, then close', 'Écris, puis ferme')}
      />
      <ConfirmDialog
        danger
        isOpen={asking}
        title={say('Discard what you typed?', 'Abandonner ta saisie ?')}
        message={say('The instructions are not saved.', 'Les consignes ne sont pas enregistrées.')}
        confirmLabel={say('Discard', 'Abandonner')}
        cancelLabel={say('Keep writing', 'Continuer')}
        onConfirm={() => {
          // The question is put away first, then the panel closes.
          setAsking(false)
          // text is still filled here, so asking the guard again would only return false; closeNow
          // is the way out after consent.
          closeNow()
        }}
        onCancel={() => setAsking(false)}
      />
    </>
  )
}

/**
 * Holds the open state and the editable title. The title is kept here rather than in the panel's
 * content, so a changed name remains after closing and reopening.
 */
function Panel() {
  const say = useSay()
  const [open, setOpen] = useState(false)
  const [name, setName] = useState('Codex')
  return (
    <Specimen
      name="SlidePanel"
      from="SlidePanel.tsx"
      keys={say(
        'Escape closes, after asking when something is unsaved.',
        'Échap ferme, après avoir demandé s’il reste du texte non enregistré.',
      )}
    >
      <Row>
        <Button variant="secondary" size="sm" onClick={() => setOpen(true)}>
          {say('Open panel', 'Ouvrir le panneau')}
        </Button>
      </Row>
      <SlidePanel
        open={open}
        onClose={() => setOpen(false)}
        title={name}
        onTitleChange={setName}
        footer={
          <div className="flex justify-end">
            <Button onClick={() => setOpen(false)}>{say('Save agent', 'Enregistrer l’agent')}</Button>
          </div>
        }
      >
        <DraftForm />
      </SlidePanel>
    </Specimen>
  )
}

/**
 * Puts the parts in order and adds the tooltips. The last tooltip appears only for cut-off text,
 * so its w-40 box must stay narrower than the long name inside it.
 */
export default function Overlays() {
  const say = useSay()
  return (
    <>
      <Dialogs />
      <Questions />
      <Panel />
      <Specimen
        name="Tooltip"
        from="Tooltip.tsx"
        keys={say('Shows on keyboard focus, Escape hides it.', 'S’affiche au focus clavier, Échap la masque.')}
      >
        <Row>
          {(['top', 'bottom', 'right'] as const).map((position) => (
            <Tooltip
              key={position}
              position={position}
              text={say('Runs on this computer', 'Tourne sur cet ordinateur')}
            >
              <Button variant="secondary" size="sm">
                {position}
              </Button>
            </Tooltip>
          ))}
          <Tooltip
            text={say(
              'Agents work only in folders that you linked, and ask before they leave them.',
              'Les agents ne travaillent que dans les dossiers que tu as reliés, et demandent avant d’en sortir.',
            )}
          >
            <Button variant="secondary" size="sm">
              {say('Long', 'Longue')}
            </Button>
          </Tooltip>
        </Row>
        <Tooltip text="acme/customer-portal-billing-engine-and-receipts" onlyWhenTruncated className="flex w-40">
          <span className="truncate text-muted">acme/customer-portal-billing-engine-and-receipts</span>
        </Tooltip>
      </Specimen>
    </>
  )
}
