/*
 * Shows the components with which people choose: selects, cards, dates, buttons, people and
 * colours. Each group is a component with its own state and hands value and setter to the examples
 * in it. Several examples in a group share one state on purpose, so a choice in one can be seen in
 * another. Disabled examples and those with an empty onChange show a fixed state. The long lists
 * are made once when the module loads, while lists with translated labels are built at each draw.
 */
import { Bot, Cloud, Hand, Monitor, Pencil, Plus, User } from 'lucide-react'
import { useId, useState } from 'react'
import { AGENT_EMAIL_DOMAIN } from '../../../../shared/agent-accounts.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { ChoiceButtons } from '../../../ui/ChoiceButtons.tsx'
import { ChoiceCard } from '../../../ui/ChoiceCard.tsx'
import { ColorPicker } from '../../../ui/color/ColorPicker.tsx'
import { DatePicker } from '../../../ui/dates/DatePicker.tsx'
import { DateRangeField } from '../../../ui/dates/DateRangeField.tsx'
import type { DateRange } from '../../../ui/dates/RangeCalendar.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { AssigneeDropdown } from '../../../ui/people/AssigneeDropdown.tsx'
import { AssigneePicker } from '../../../ui/people/AssigneePicker.tsx'
import { toggleAssignee, type Assignable } from '../../../ui/people/assignees.ts'
import { UserAvatar } from '../../../ui/people/UserAvatar.tsx'
import type { SelectOption } from '../../../ui/select/options.ts'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { useSay } from '../say.ts'
import { Row, Specimen } from '../Specimen.tsx'

export const order = 3
export const title = ['Choices', 'Choix'] as const

/**
 * Runs from value p0 with label "Place 1" to p499 with "Place 500": values count from zero, labels
 * from one. It sits outside the component so that a redraw passes the same array instead of
 * building 500 options again.
 */
const manyPlaces = Array.from({ length: 500 }, (_, n) => ({ value: `p${n}`, label: `Place ${n + 1}` }))

/**
 * Tries the select with a short list, a grouped one, a long one and a locked one. State holds
 * option values, so translated labels can change without losing the choice.
 */
function Selects() {
  const say = useSay()
  // Must be one of the values in statuses below; it is plain text to the type checker, which won't
  // notice a misspelt one.
  const [status, setStatus] = useState('progress')
  const [model, setModel] = useState<string | null>('large')
  // Starts as null to show the select before anything is chosen.
  const [place, setPlace] = useState<string | null>(null)
  // Built while drawing because the labels depend on the language. The last option is disabled,
  // which shows an entry that is listed but can't be chosen.
  const statuses = [
    { value: 'todo', label: say('To do', 'À faire'), dot: 'var(--quillon-slate)' },
    { value: 'progress', label: say('In progress', 'En cours'), dot: 'var(--quillon-blue)' },
    { value: 'review', label: say('Review', 'Relecture'), dot: 'var(--quillon-violet)' },
    { value: 'done', label: say('Done', 'Terminé'), dot: 'var(--quillon-emerald)' },
    { value: 'gone', label: say('Archived', 'Archivé'), dot: 'var(--quillon-slate)', disabled: true },
  ]
  // Options with the same group value belong together. The first two share codex, and only the
  // first of them carries the group's label. The third stands in a group of its own, with a
  // description and an action button besides.
  const models: SelectOption[] = [
    {
      value: 'large',
      label: 'Codex large',
      description: say('Thinks longer, for hard changes', 'Réfléchit plus longtemps, pour les changements difficiles'),
      icon: <Bot />,
      group: 'codex',
      groupLabel: 'Codex',
    },
    { value: 'small', label: 'Codex small', badge: say('fast', 'rapide'), icon: <Bot />, group: 'codex' },
    {
      value: 'house',
      label: say('Our own model', 'Notre modèle'),
      icon: <User />,
      group: 'own',
      groupLabel: say('Of your organization', 'De ton organisation'),
      groupDescription: say('Runs in your data centre', 'Tourne dans ton centre de données'),
      action: <IconButton size="sm" icon={<Pencil />} label={say('Edit model', 'Modifier le modèle')} />,
    },
  ]
  return (
    <Specimen
      name="SelectField"
      from="select/SelectField.tsx"
      keys={say(
        'Arrows, Home and End move, letters find, Enter or Space chooses, Escape closes, Tab goes on.',
        'Les flèches, Début et Fin déplacent, les lettres cherchent, Entrée ou Espace choisit, Échap ferme, Tab continue.',
      )}
    >
      <SelectField label={say('Status', 'Statut')} value={status} options={statuses} onChange={setStatus} />
      <SelectField
        label={say('Model', 'Modèle')}
        hint={say('It thinks longer and costs more.', 'Il réfléchit plus longtemps et coûte plus cher.')}
        value={model}
        options={models}
        onChange={setModel}
        searchable
        dropdownFooter={
          <Button variant="ghost" size="sm" className="w-full">
            <Plus size={14} aria-hidden />
            {say('Add a model', 'Ajouter un modèle')}
          </Button>
        }
      />
      <SelectField
        label={say('One of 500', 'Une parmi 500')}
        value={place}
        options={manyPlaces}
        onChange={setPlace}
        searchable
      />
      <SelectField label={say('Locked', 'Verrouillé')} value="todo" options={statuses} onChange={setStatus} disabled />
    </Specimen>
  )
}

function Buttons() {
  const say = useSay()
  // The union is written out because 'cloud' alone would be widened to string, and the setter
  // would then accept values that no option has. It includes elsewhere, whose option is disabled.
  const [place, setPlace] = useState<'cloud' | 'here' | 'elsewhere'>('cloud')
  const [answer, setAnswer] = useState<'allow' | 'ask' | 'deny'>('allow')
  // The const assertion keeps the values as literals, so they fit the union of the answer state.
  // Without it they would widen to string. Two groups of buttons share this list; deny has no tone
  // of its own.
  const answers = [
    { value: 'allow', label: say('Allow', 'Autoriser'), tone: 'success' },
    { value: 'ask', label: say('Ask', 'Demander'), tone: 'warning' },
    { value: 'deny', label: say('Off', 'Désactivé') },
  ] as const
  return (
    <Specimen name="ChoiceButtons" from="ChoiceButtons.tsx">
      <ChoiceButtons
        isWide
        label={say('Where it runs', 'Où il travaille')}
        value={place}
        options={[
          { value: 'cloud', label: say('In the cloud', 'Dans le cloud'), icon: <Cloud aria-hidden /> },
          { value: 'here', label: say('On this computer', 'Sur cet ordinateur'), icon: <Monitor aria-hidden /> },
          { value: 'elsewhere', label: say('Elsewhere', 'Ailleurs'), disabled: true },
        ]}
        onChange={setPlace}
      />
      <Row>
        <ChoiceButtons label={say('A tool', 'Un outil')} value={answer} options={answers} onChange={setAnswer} />
        <ChoiceButtons
          disabled
          label={say('Locked', 'Verrouillé')}
          value="deny"
          options={answers}
          onChange={setAnswer}
        />
      </Row>
    </Specimen>
  )
}

/**
 * Contrasts cards in a radio group, of which one is chosen at a time, with cards that stand alone
 * and are switched on and off.
 */
function Cards() {
  const say = useSay()
  // One id for the three cards of the group. useId gives each mounted component a different one,
  // so a second copy of this section would not share its group.
  const group = useId()
  // Both selectable cards compare themselves with this one value, so choosing one releases the
  // other.
  const [place, setPlace] = useState('cloud')
  // Used by the single card as an on-off state: pressing it while it is 'ask' stores an empty
  // string, and pressing again restores 'ask'.
  const [access, setAccess] = useState('ask')
  return (
    <Specimen
      name="ChoiceCard"
      from="ChoiceCard.tsx"
      keys={say(
        'In a group the arrows choose; otherwise Tab goes on, Enter or Space presses.',
        'Dans un groupe, les flèches choisissent ; sinon Tab continue, Entrée ou Espace appuie.',
      )}
    >
      <div role="radiogroup" aria-label={say('Where it runs', 'Où il travaille')} className="grid gap-2 sm:grid-cols-2">
        <ChoiceCard
          group={group}
          icon={<Cloud aria-hidden />}
          title={say('In the cloud', 'Dans le cloud')}
          description={say('Works while your computer sleeps', 'Travaille pendant que ton ordinateur dort')}
          isChosen={place === 'cloud'}
          onChoose={() => setPlace('cloud')}
        />
        <ChoiceCard
          group={group}
          icon={<Monitor aria-hidden />}
          title={say('On this computer', 'Sur cet ordinateur')}
          description={say('Uses your own tools', 'Utilise tes propres outils')}
          isChosen={place === 'here'}
          onChoose={() => setPlace('here')}
        />
        <ChoiceCard
          group={group}
          disabled
          icon={<User aria-hidden />}
          title={say('Elsewhere', 'Ailleurs')}
          description={say('No other computer is ready', 'Aucun autre ordinateur n’est prêt')}
          isChosen={false}
          onChoose={() => {}}
        />
      </div>
      <ChoiceCard
        hue="violet"
        icon={<Hand aria-hidden />}
        title={say('Ask first', 'Demander d’abord')}
        badge={<Badge variant="accent">{say('Recommended', 'Recommandé')}</Badge>}
        description={say('Every change waits for an answer.', 'Chaque changement attend une réponse.')}
        meta={say('12 tools', '12 outils')}
        isChosen={access === 'ask'}
        onChoose={() => setAccess(access === 'ask' ? '' : 'ask')}
      />
      <ChoiceCard disabled isChosen title={say('Chosen and locked', 'Choisi et verrouillé')} onChoose={() => {}} />
    </Specimen>
  )
}

/**
 * Days travel as year-month-day strings, and null means that no day is set. Both date components
 * get the same key hints, since they are described as moving alike.
 */
function Dates() {
  const say = useSay()
  // Shared by the first and the locked picker, so the locked one shows a day chosen in the first.
  const [day, setDay] = useState<string | null>('2026-03-12')
  // The property names matter: the object is spread straight into DateRangeField as its startDate
  // and dueDate.
  const [range, setRange] = useState<DateRange>({ startDate: '2026-03-09', dueDate: '2026-03-20' })
  const keys = say(
    'Arrows move by day and week, Enter chooses, Escape closes.',
    'Les flèches déplacent d’un jour ou d’une semaine, Entrée choisit, Échap ferme.',
  )
  // In the compact field dueDate={null} comes after the spread and so replaces the date from the
  // state. It shows a range with a start on 9 March and no end, while the field above shows the
  // end on 20 March. With the two swapped, the spread would win and the open range would be lost.
  return (
    <>
      <Specimen name="DatePicker" from="dates/DatePicker.tsx" keys={keys}>
        <DatePicker label={say('Due date', 'Échéance')} value={day} onChange={setDay} />
        <DatePicker label={say('Never set', 'Jamais choisie')} value={null} onChange={() => {}} />
        <DatePicker label={say('Locked', 'Verrouillé')} value={day} onChange={setDay} disabled />
      </Specimen>
      <Specimen name="DateRangeField" from="dates/DateRangeField.tsx" keys={keys}>
        <DateRangeField label={say('Phase', 'Phase')} {...range} onChange={setRange} />
        <DateRangeField {...range} dueDate={null} onChange={setRange} size="compact" />
      </Specimen>
    </>
  )
}

/**
 * Six names, one for each avatar size shown in People, which picks them by position. With fewer
 * names the last sizes would get undefined.
 */
const NAMES = ['Ada Lindqvist', 'Léa Fontaine', 'Marc Besson', 'Nora Okafor', 'Victor Hale', 'Iris Tanaka']

/**
 * People are numbered by their position, so person-0 is the first name above. Addresses use the
 * first word of the name in lower case, which keeps accents. The two agents are added by hand,
 * with addresses in the domain shared with the rest of the program.
 */
const people: Assignable[] = [
  ...NAMES.map((name, n) => ({
    userId: `person-${n}`,
    name,
    email: `${name.split(' ')[0]!.toLowerCase()}@acme.test`,
    isAgent: false,
  })),
  { userId: 'agent-1', name: 'Codex', email: `codex@${AGENT_EMAIL_DOMAIN}`, isAgent: true },
  { userId: 'agent-2', name: 'Claude Code', email: `claude@${AGENT_EMAIL_DOMAIN}`, isAgent: true },
]
/**
 * A thousand members to try the picker with a long list. Names repeat after six, so the number
 * keeps them apart: index 8 takes the third name with 9 after it. Every ninth member is an agent,
 * starting at index 8, which makes 111 of them.
 */
const crowd: Assignable[] = Array.from({ length: 1000 }, (_, n) => ({
  userId: `crowd-${n}`,
  name: `${NAMES[n % NAMES.length]!} ${n + 1}`,
  email: `member${n + 1}@acme.test`,
  isAgent: n % 9 === 8,
}))

function People() {
  const say = useSay()
  // Both ids must exist in people. The first picker and the dropdown share this selection, so
  // adding someone in one shows in the other.
  const [ids, setIds] = useState(['agent-1', 'person-0'])
  // Kept apart from ids because it belongs to the crowd, whose user ids are different. The
  // annotation is needed: an empty array gives TypeScript no element type to infer.
  const [none, setNone] = useState<string[]>([])
  // The avatar seeds are built like the user ids in people, so the same person has the same seed
  // and id. The dropdown reports a single id, which toggleAssignee turns into the next list from
  // the latest state; the pickers hand over the whole list themselves.
  return (
    <>
      <Specimen name="UserAvatar" from="people/UserAvatar.tsx">
        <div className="flex flex-wrap items-center gap-2">
          {(['xs', 'sm', 'md', 'lg', 'xl', 'hero'] as const).map((size, n) => (
            <UserAvatar key={size} size={size} name={NAMES[n]} seed={`person-${n}`} />
          ))}
          <UserAvatar isAgent size="lg" />
          <UserAvatar isAgent size="xl" radius="xl" glow />
        </div>
      </Specimen>
      <Specimen
        name="AssigneePicker"
        from="people/AssigneePicker.tsx"
        keys={say(
          'Type to find, arrows move, Enter adds or removes, Escape closes.',
          'Tape pour chercher, les flèches déplacent, Entrée ajoute ou retire, Échap ferme.',
        )}
      >
        <AssigneePicker members={people} selectedUserIds={ids} onChange={setIds} />
        <AssigneePicker
          members={crowd}
          selectedUserIds={none}
          onChange={setNone}
          labelKey=""
          labelFallback={say('One thousand members', 'Mille membres')}
          size="compact"
        />
      </Specimen>
      <Specimen name="AssigneeDropdown" from="people/AssigneeDropdown.tsx">
        <AssigneeDropdown
          members={people}
          selectedUserIds={ids}
          onToggle={(id) => setIds((now) => toggleAssignee(now, id))}
          onClear={() => setIds([])}
        />
      </Specimen>
    </>
  )
}

function Colours() {
  const say = useSay()
  // Shared by the first and the disabled picker, so the disabled one follows the choice. The small
  // picker stays at null, because its onChange drops the colour.
  const [colour, setColour] = useState<string | null>('#3b82f6')
  return (
    <Specimen
      name="ColorPicker"
      from="color/ColorPicker.tsx"
      keys={say(
        'Arrows move the point, with Shift ten times as far.',
        'Les flèches déplacent le point, dix fois plus loin avec Maj.',
      )}
    >
      <ColorPicker value={colour} onChange={setColour} />
      <ColorPicker value={null} onChange={() => {}} size="sm" clearable={false} />
      <ColorPicker value={colour} onChange={setColour} disabled />
    </Specimen>
  )
}

export default function Choices() {
  return (
    <>
      <Selects />
      <Cards />
      <Dates />
      <Buttons />
      <People />
      <Colours />
    </>
  )
}
