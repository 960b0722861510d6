/*
 * Shows approvals, form fields, file previews and the fade-in with made-up data that needs no
 * server. Answers and file contents come from local async functions, some of which fail on purpose
 * so that the error states can be seen. Each group keeps its own state, so using one leaves the
 * others as they are. Approvals and Fading also hold a round counter, which puts new ids or keys
 * on their examples to start them afresh.
 */
import { useState } from 'react'
import { UserFacingError } from '../../../core/errors.ts'
import { Approval } from '../../../ui/approval/Approval.tsx'
import { ApprovalButton } from '../../../ui/approval/ApprovalButton.tsx'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { fadeIn } from '../../../ui/behaviour/fade-in.ts'
import { ListField } from '../../../ui/fields/ListField.tsx'
import { NumberField } from '../../../ui/fields/NumberField.tsx'
import { TextField } from '../../../ui/fields/TextField.tsx'
import { FilePreview } from '../../../ui/preview/FilePreview.tsx'
import { useSay } from '../say.ts'
import { Row, Specimen } from '../Specimen.tsx'

/**
 * A fraction is fine here: the value is a plain number, and 2.5 lies between the 1 of the actions
 * and the 3 of the choices.
 */
export const order = 2.5
export const title = ['What people approve, fill in and look at', 'Ce qu’on approuve, remplit et regarde'] as const

/**
 * Fulfils after the given milliseconds and has no way to reject, so a failure has to be thrown by
 * the caller after the wait.
 */
const pause = (ms: number) => new Promise((done) => setTimeout(done, ms))

/**
 * Feeds the approval components with proposals in different states. The two functions below stand
 * in for a server: one accepts the answer, the other turns it down, both after the same wait so
 * that the pending state is visible.
 */
function Approvals() {
  const say = useSay()
  // Part of three proposal ids. "Ask again" turns gallery-card-0 into gallery-card-1, which makes
  // it a different proposal; the two proposals with fixed ids keep theirs.
  const [round, setRound] = useState(0)
  const patch = { name: 'Patch' }
  const answer = () => pause(900)
  // Rejects after the wait, so the approval that uses it shows what happens when an answer fails.
  // The message is picked at the moment of throwing, in the language current by then.
  const refuse = async () => {
    await pause(900)
    throw new UserFacingError(say('The card is in the archive.', 'La carte est dans les archives.'))
  }
  return (
    <>
      <Specimen name="Approval" from="approval/Approval.tsx">
        <Approval
          proposal={{
            id: `gallery-card-${round}`,
            toolId: 'create_card',
            actor: patch,
            input: {
              title: say('Slow voucher field', 'Champ de bon lent'),
              description: say(
                'The field asks the server after every key.\nIt should ask once, at the end.',
                'Le champ interroge le serveur à chaque touche.\nUne fois à la fin suffit.',
              ),
              labels: [say('Checkout', 'Commande'), say('Speed', 'Vitesse')],
            },
            description: say('Nobody has it on their list yet.', 'Personne ne l’a encore sur sa liste.'),
          }}
          context={say('Website relaunch', 'Refonte du site')}
          onAnswer={answer}
        />
        <Approval
          proposal={{
            id: `gallery-command-${round}`,
            toolId: 'terminal_exec',
            actor: patch,
            input: { command: 'npm run db:reset && npm test -- --project page' },
            reasonSummary: say('The tests need a fresh database.', 'Les tests ont besoin d’une base neuve.'),
          }}
          isListed
          onAnswer={refuse}
        />
        <Row>
          <Button variant="secondary" size="sm" onClick={() => setRound(round + 1)}>
            {say('Ask again', 'Redemander')}
          </Button>
        </Row>
      </Specimen>
      <Specimen name="Approval: other states" from="approval/Approval.tsx">
        <Approval
          proposal={{
            id: 'gallery-denied',
            toolId: 'move_card',
            input: { column: say('Done', 'Terminé') },
            canReview: false,
            reviewRequirement: 'machine_owner',
          }}
          onAnswer={answer}
        />
        <Approval
          proposal={{ id: 'gallery-unknown', toolId: 'generate_image' }}
          outcome={<Badge variant="success">{say('Done', 'Terminé')}</Badge>}
          stays
          onAnswer={answer}
        />
        <div className="flex items-center gap-3">
          <span className="min-w-0 flex-1 truncate">
            {say('A row without room for all of it', 'Une ligne trop étroite pour tout dire')}
          </span>
          <ApprovalButton
            proposal={{
              id: `gallery-mail-${round}`,
              toolId: 'email_microsoft_queue_send',
              actor: patch,
              input: {
                to: ['marc@acme.example'],
                subject: say('Photos', 'Photos'),
                attachments: [{ name: 'photo.png', size: 48_200 }],
              },
            }}
            onAnswer={answer}
          />
        </div>
      </Specimen>
    </>
  )
}

/**
 * Holds the values for controlled fields: a field reports a change through its setter and gets the
 * result back as its value. Examples with an empty onChange keep the value written in the markup.
 */
function Fields() {
  const say = useSay()
  // Lies on the step of 0.5 and within the bounds of 0 and 24 given to the field below.
  const [hours, setHours] = useState(1.5)
  // Null stands for no number, as distinct from zero. The field that uses it is therefore marked
  // mayBeEmpty.
  const [points, setPoints] = useState<number | null>(null)
  // Starts in a form the clean function would change: "To be tested" becomes "to-be-tested",
  // through trimming, lower case and a hyphen for each run of white space.
  const [folder, setFolder] = useState('To be tested')
  // The language is read for the first draw only, because useState keeps its initial value. A
  // later switch translates the label but not this text. Cleaning joins the two posts with a
  // single line break, since a run of blank lines is replaced by one.
  const [lines, setLines] = useState(say('First post\n\nSecond post', 'Premier message\n\nDeuxième message'))
  const [domains, setDomains] = useState([say('Law', 'Droit'), 'acme.example'])
  // The third number field holds 80 although its maximum is 50, and its onChange drops what it
  // reports, so the value passed in stays out of bounds. The empty list with an error works the
  // same way: entries typed there are not kept by this component.
  return (
    <>
      <Specimen
        name="NumberField"
        from="fields/NumberField.tsx"
        keys={say('Up and down count, Enter takes the number.', 'Haut et bas comptent, Entrée valide le nombre.')}
      >
        <NumberField
          label={say('Hours a day', 'Heures par jour')}
          value={hours}
          onChange={setHours}
          min={0}
          max={24}
          step={0.5}
        />
        <NumberField
          label={say('Points, or none', 'Points, ou rien')}
          mayBeEmpty
          isWhole
          value={points}
          onChange={setPoints}
        />
        <NumberField label={say('Out of bounds', 'Hors limites')} value={80} onChange={() => {}} min={1} max={50} />
      </Specimen>
      <Specimen name="TextField" from="fields/TextField.tsx">
        <TextField
          label={say('Folder, cleaned when it is left', 'Dossier, nettoyé en quittant le champ')}
          value={folder}
          onChange={setFolder}
          clean={(typed) => typed.trim().toLowerCase().replaceAll(/\s+/g, '-')}
        />
        <TextField
          label={say('With lines, without empty ones', 'Avec des lignes, sans lignes vides')}
          hasLines
          value={lines}
          onChange={setLines}
          clean={(typed) => typed.replaceAll(/\n\s*\n+/g, '\n').trim()}
        />
      </Specimen>
      <Specimen
        name="ListField"
        from="fields/ListField.tsx"
        keys={say(
          'A comma or Enter takes an entry, Backspace takes the last one back.',
          'Une virgule ou Entrée prend l’entrée, Retour arrière reprend la dernière.',
        )}
      >
        <ListField label={say('Domains', 'Domaines')} values={domains} onChange={setDomains} />
        <ListField
          label={say('Empty', 'Vide')}
          placeholder={say('Paste as many as you like', 'Colle autant d’entrées que tu veux')}
          values={[]}
          onChange={() => {}}
          error={say('One is needed.', 'Il en faut une.')}
        />
        <ListField label={say('Locked', 'Verrouillé')} values={['acme.example']} onChange={() => {}} disabled />
      </Specimen>
    </>
  )
}

/**
 * Web page source that is handed to a preview under the type application/pdf, to show content that
 * disagrees with its declared type. It is plain ASCII, so its length of 63 characters is also its
 * size in bytes. Adding an accented letter would break that match.
 */
const PAGE = '<!doctype html>\n<h1>Offer</h1>\n<script>alert("Hello")</script>\n'

/**
 * Paints a gradient from corner to corner and returns it as a Blob, so the picture example needs
 * no file. Without options convertToBlob produces a PNG, which agrees with the image/png type
 * given to the preview.
 */
async function drawPicture() {
  const canvas = new OffscreenCanvas(320, 120)
  // The assertion is needed because getContext is typed as possibly null.
  const pen = canvas.getContext('2d')!
  const wash = pen.createLinearGradient(0, 0, 320, 120)
  wash.addColorStop(0, '#2563eb')
  wash.addColorStop(1, '#a78bfa')
  pen.fillStyle = wash
  pen.fillRect(0, 0, 320, 120)
  return canvas.convertToBlob()
}

/**
 * Each example pairs a declared name, type and size with a read function that delivers the
 * content. Sizes are set by hand and need not match: film.txt claims 90,000,000 bytes while its
 * Blob is empty, so a large file can be shown without making one.
 */
function Previews() {
  const say = useSay()
  return (
    <Specimen name="FilePreview" from="preview/FilePreview.tsx">
      <FilePreview name="photo.png" type="image/png" size={4200} read={drawPicture} />
      <FilePreview
        name={say('a web page called offer.pdf', 'une page web nommée offre.pdf')}
        type="application/pdf"
        size={PAGE.length}
        read={async () => new Blob([PAGE])}
      />
      <FilePreview
        name="report.pdf"
        type="application/pdf"
        size={84_000}
        read={async () => {
          // Makes the read promise reject, which shows the preview of a file that can't be loaded.
          throw new Error('offline')
        }}
      />
      <FilePreview name="film.txt" type="text/plain" size={90_000_000} read={async () => new Blob()} />
      <FilePreview name="sources.zip" type="application/zip" size={120_000} read={async () => new Blob(['PK'])} />
    </Specimen>
  )
}

function Fading() {
  const say = useSay()
  // Goes into the keys of the list and of the dot group. A new key makes React discard the old
  // element and mount a new one, and the ref function then receives that new element. Without the
  // changing key, "Again" would redraw the same elements.
  const [round, setRound] = useState(0)
  // The same function is tried on HTML rows and on SVG dots. The dots stand 6 units apart from 6
  // to 300, the full width of the view box, and the sine keeps their centres between 8 and 52 of
  // its 60 units.
  return (
    <Specimen name="fadeIn" from="fade-in.ts">
      <ul key={`rows-${round}`} ref={fadeIn} className="grid gap-1">
        {Array.from({ length: 12 }, (_, at) => (
          <li key={at} className="h-2 rounded-full bg-press" />
        ))}
      </ul>
      <svg viewBox="0 0 300 60" aria-hidden className="text-blue">
        <g key={`dots-${round}`} ref={fadeIn} fill="currentColor">
          {Array.from({ length: 50 }, (_, at) => (
            <circle key={at} cx={6 + at * 6} cy={30 + 22 * Math.sin(at / 4)} r={2} />
          ))}
        </g>
      </svg>
      <Row>
        <Button variant="secondary" size="sm" onClick={() => setRound(round + 1)}>
          {say('Again', 'Encore')}
        </Button>
      </Row>
    </Specimen>
  )
}

export default function Behaviours() {
  return (
    <>
      <Approvals />
      <Fields />
      <Previews />
      <Fading />
    </>
  )
}
