/*
 * Renders one section of a component gallery: samples of tabs, chips, tags, badges, figures,
 * callouts, settings rows, property lists and folds, filled with fixed example data. Parts stacks
 * seven components, and each of them wraps its samples in one Specimen that carries the name and
 * source of what is shown. The samples that respond to input keep their state in the component
 * that draws them, so the specimens do not affect one another. Visible wording mostly goes through
 * say, which takes the English text first and the French second; order and title are exported
 * beside the component to describe the section.
 */
import { Bot, Check, Clock, Hand, ListChecks, Paperclip, Plus, X } from 'lucide-react'
import { useState } from 'react'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { Checkbox } from '../../../ui/Checkbox.tsx'
import { HUES } from '../../../ui/format/hues.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Input } from '../../../ui/Input.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { FigureTile } from '../../../ui/layout/FigureTile.tsx'
import { FilterChip } from '../../../ui/layout/FilterChip.tsx'
import { Fold } from '../../../ui/layout/Fold.tsx'
import { Property, PropertyList } from '../../../ui/layout/PropertyList.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Segments } from '../../../ui/layout/Segments.tsx'
import { SettingsRow } from '../../../ui/layout/SettingsRow.tsx'
import { TabPanel } from '../../../ui/layout/TabList.tsx'
import { Tabs } from '../../../ui/layout/Tabs.tsx'
import { Tag } from '../../../ui/layout/Tag.tsx'
import { UserAvatar } from '../../../ui/people/UserAvatar.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { Toggle } from '../../../ui/Toggle.tsx'
import { useSay } from '../say.ts'
import { Row, Specimen } from '../Specimen.tsx'

/**
 * Lies between the 0 of screens.tsx and the 0.7 of rows.tsx. A fraction lets a section take a
 * place between two others without renumbering them.
 */
export const order = 0.5
/**
 * English first, French second, the same order as the arguments of say. It is a plain pair because
 * say comes from a hook, which cannot be called at module level; as const keeps it a tuple of
 * exactly two strings instead of a string array.
 */
export const title = ['What screens are made of', 'Ce dont un écran est fait'] as const

/**
 * Holds three independent pieces of state: view for the two Segments, tab for Tabs with its panel,
 * and labels for the chips. Segments and Tabs allow one current id at a time, while the chips can
 * be on in any combination, which is why labels is an array and the other two are single ids.
 */
function TabKinds() {
  const say = useSay()
  const [view, setView] = useState<'decide' | 'deliveries' | 'archived'>('decide')
  const [tab, setTab] = useState<'overview' | 'memory' | 'configuration' | 'history'>('overview')
  const [labels, setLabels] = useState(['design'])
  // Builds the two props that tie a chip to labels, ready to be spread into a FilterChip.
  // Switching on appends the id and switching off filters it out, both into a new array so that
  // React sees a changed state. From ['design'], switching 'files' on gives ['design', 'files'],
  // and then switching 'design' off gives ['files']. An empty array is valid and leaves the three
  // chips off.
  const chip = (id: string) => ({
    isOn: labels.includes(id),
    onChange: (isOn: boolean) => setLabels(isOn ? [...labels, id] : labels.filter((label) => label !== id)),
  })
  // The ids must match the union in the view state. Without as const they would widen to string,
  // and setView could no longer be passed as the handler for these tabs. The count is left out
  // where a tab has no number to show.
  const views = [
    { id: 'decide', label: say('To decide', 'À décider'), count: 16 },
    { id: 'deliveries', label: say('Deliveries', 'Livraisons') },
    { id: 'archived', label: say('Archived', 'Archivés') },
  ] as const
  const tabs = [
    { id: 'overview', label: say('Overview', 'Vue d’ensemble') },
    { id: 'memory', label: say('Memory', 'Mémoire') },
    { id: 'configuration', label: say('Configuration', 'Configuration') },
    { id: 'history', label: say('History', 'Historique'), count: 24 },
  ] as const
  // Both Segments read and set the same view, so choosing a tab in the large one also moves the
  // small one. Tabs and TabPanel are paired by the string "agent", given once as panelId and once
  // as id; change both together. The panel prints the label of the current tab, so a switch is
  // visible in the text below.
  return (
    <Specimen
      name="Segments, Tabs, FilterChip"
      from="layout"
      keys={say('Arrows, Home and End change the tab.', 'Les flèches, Début et Fin changent d’onglet.')}
    >
      <Segments label={say('Inbox', 'Boîte de réception')} tabs={views} current={view} onChange={setView} />
      <Segments
        size="sm"
        isWide
        label={say('In a pane', 'Dans un volet')}
        tabs={views}
        current={view}
        onChange={setView}
      />
      <div>
        <Tabs panelId="agent" label="Quill" tabs={tabs} current={tab} onChange={setTab} className="" />
        <TabPanel id="agent" current={tab} className="pt-3 text-muted">
          {tabs.find(({ id }) => id === tab)?.label}
        </TabPanel>
      </div>
      <Row>
        <FilterChip hue="blue" {...chip('design')}>
          {say('Design', 'Conception')}
        </FilterChip>
        <FilterChip hue="amber" {...chip('engineering')}>
          {say('Engineering', 'Technique')}
        </FilterChip>
        <FilterChip icon={<Paperclip aria-hidden />} {...chip('files')}>
          {say('With files', 'Avec fichiers')}
        </FilterChip>
      </Row>
    </Specimen>
  )
}

/**
 * Maps over HUES, so a hue added to that list gets its Tag here without an edit; the hue doubles
 * as the React key and therefore has to be unique in the list. Hue names are printed as they are
 * in both languages, merely capitalized by CSS. The extra Tag with a hex value shows that hue also
 * takes a colour outside the list. Icons are aria-hidden because the words next to them already
 * carry the meaning.
 */
function Marks() {
  const say = useSay()
  return (
    <Specimen name="Tag, Badge" from="layout/Tag.tsx, Badge.tsx">
      <Row>
        {HUES.map((hue) => (
          <Tag key={hue} hue={hue}>
            <span className="capitalize">{hue}</span>
          </Tag>
        ))}
        <Tag hue="#4c1d95">{say('A dark colour of one’s own', 'Une couleur foncée à soi')}</Tag>
        <Tag hue="violet" icon={<Bot aria-hidden />}>
          {say('With an icon', 'Avec une icône')}
        </Tag>
      </Row>
      <Row>
        <Badge>{say('To do', 'À faire')}</Badge>
        <Badge variant="accent">{say('In progress', 'En cours')}</Badge>
        <Badge variant="success">
          <Check aria-hidden />
          {say('Done', 'Terminé')}
        </Badge>
        <Badge variant="warning">
          <Clock aria-hidden />
          {say('Due soon', 'Bientôt dû')}
        </Badge>
        <Badge variant="error">
          <X aria-hidden />
          {say('Failed', 'Échoué')}
        </Badge>
        <Badge variant="ai">
          <Bot aria-hidden />
          {say('Agent at work', 'Agent au travail')}
        </Badge>
      </Row>
    </Specimen>
  )
}

/**
 * Shows FigureTile from its fullest form down to a bare label and value. Direction and judgement
 * are separate flags: missions rose by 12.0 %, which is good, whereas agent costs rose by 8 %, so
 * isUp is true and isGood false. Amounts with decimals arrive as finished text because the decimal
 * mark differs between the languages. The grid fits as many columns of at least 160px as it can:
 * with a 12px gap, four tiles share a row from 4 × 160 + 3 × 12 = 676px.
 */
function Figures() {
  const say = useSay()
  return (
    <Specimen name="FigureTile" from="layout/FigureTile.tsx">
      <div className="grid grid-cols-[repeat(auto-fit,minmax(160px,1fr))] gap-3">
        <FigureTile
          label={say('Missions this month', 'Missions ce mois-ci')}
          value={184}
          change={{ by: say('12.0 %', '12,0 %'), isUp: true, isGood: true }}
          detail={say('since November', 'depuis novembre')}
          trend={[4, 7, 6, 12, 10, 18, 24]}
        />
        <FigureTile
          label={say('Waiting for you', 'Ce qui t’attend')}
          value={16}
          icon={<Hand aria-hidden />}
          hue="amber"
          detail={say('3 since yesterday', '3 depuis hier')}
        />
        <FigureTile
          label={say('Cost of the agents', 'Coût des agents')}
          value={say('€41.60', '41,60 €')}
          change={{ by: '8 %', isUp: true, isGood: false }}
        />
        <FigureTile label={say('Members', 'Membres')} value={6} />
      </div>
    </Specimen>
  )
}

/**
 * Starts with a Callout without a tone to show the default, then goes through success, warning,
 * error and ai. An action is passed as a prop, apart from the message, so the callout can place
 * the button itself. RetryCallout takes a handler instead of a button; the empty function here
 * means that pressing retry leaves the message as it is.
 */
function Callouts() {
  const say = useSay()
  return (
    <Specimen name="Callout" from="layout/Callout.tsx">
      <Callout>
        {say(
          'The workspace uses the organization’s statuses.',
          'L’espace de travail utilise les statuts de l’organisation.',
        )}
      </Callout>
      <Callout tone="success">
        {say('Version 3 is approved. The card moved to Done.', 'La version 3 est approuvée. La carte est terminée.')}
      </Callout>
      <Callout
        tone="warning"
        action={
          <Button variant="secondary" size="sm">
            {say('Change tools', 'Changer d’outils')}
          </Button>
        }
      >
        {say('Two tools can’t run on this computer.', 'Deux outils ne fonctionnent pas sur cet ordinateur.')}
      </Callout>
      <Callout tone="error">
        {say('The picture was not sent: it is larger than 20 MB.', 'L’image n’a pas été envoyée : elle dépasse 20 Mo.')}
      </Callout>
      <Callout
        tone="ai"
        action={
          <Button variant="secondary" size="sm">
            {say('Answer', 'Répondre')}
          </Button>
        }
      >
        {say('Quill waits for your answer.', 'Quill attend ta réponse.')}
      </Callout>
      <RetryCallout onRetry={() => {}}>
        {say('The comments could not be loaded.', 'Impossible de charger les commentaires.')}
      </RetryCallout>
    </Specimen>
  )
}

/**
 * Pairs settings rows with different controls. Where controlId is given, it repeats the id of the
 * control inside the row, so the two strings must change together and stay unique on the page. The
 * Toggle row has no controlId, and the switch carries the row's wording as its own ariaLabel
 * instead. The last row has a hint and an error at once.
 */
function Settings() {
  const say = useSay()
  const [marks, setMarks] = useState(true)
  // Has to equal the value of one of the options below. It moves this select alone: say does not
  // read it, so choosing French here leaves the language of the gallery unchanged.
  const [language, setLanguage] = useState('en')
  // The name input is uncontrolled: defaultValue fills it once and the browser keeps what is
  // typed, so no state is needed for it. The Toggle and the SelectField are controlled and would
  // not move without their state setters.
  return (
    <Specimen name="SettingsRow" from="layout/SettingsRow.tsx">
      <div>
        <SectionHeading level={4} title={say('Preferences', 'Préférences')}>
          <Badge variant="success">
            <Check aria-hidden />
            {say('Saved', 'Enregistré')}
          </Badge>
        </SectionHeading>
        <SettingsRow
          label={say('Name', 'Nom')}
          hint={say('Everybody sees it.', 'Tout le monde le voit.')}
          controlId="gallery-name"
        >
          <Input id="gallery-name" className="quillon-input-compact" defaultValue="Ada Lindqvist" />
        </SettingsRow>
        <SettingsRow
          label={say('Mark as read when opened', 'Marquer comme lu à l’ouverture')}
          hint={say('The bell counts only what you haven’t seen.', 'La cloche ne compte que ce que tu n’as pas vu.')}
        >
          <Toggle
            checked={marks}
            onChange={setMarks}
            ariaLabel={say('Mark as read when opened', 'Marquer comme lu à l’ouverture')}
          />
        </SettingsRow>
        <SettingsRow
          label={say('Language', 'Langue')}
          hint={say('Menus, texts and e-mails.', 'Menus, textes et e-mails.')}
          controlId="gallery-language"
        >
          <SelectField
            id="gallery-language"
            ariaLabel={say('Language', 'Langue')}
            triggerClassName="quillon-input quillon-input-compact"
            value={language}
            onChange={setLanguage}
            options={[
              { value: 'en', label: say('In English', 'En anglais') },
              { value: 'fr', label: say('In French', 'En français') },
            ]}
          />
        </SettingsRow>
        <SettingsRow
          label={say('Layout on this computer', 'Disposition sur cet ordinateur')}
          hint={say('7 widths and positions are remembered.', '7 largeurs et positions sont retenues.')}
          error={say('The layout could not be reset.', 'La disposition n’a pas pu être rétablie.')}
        >
          <Button variant="secondary" size="sm">
            {say('Reset', 'Rétablir')}
          </Button>
        </SettingsRow>
      </div>
    </Specimen>
  )
}

/**
 * Values are passed as children, so a Property can hold a badge, an avatar followed by text, code
 * or coloured words. The last one has no children on purpose of the sample: it shows how a
 * property without a value looks.
 */
function Properties() {
  const say = useSay()
  return (
    <Specimen name="PropertyList, Property" from="layout/PropertyList.tsx">
      <PropertyList>
        <Property label={say('State', 'État')}>
          <Badge variant="accent">{say('In progress', 'En cours')}</Badge>
        </Property>
        <Property label={say('Assignees', 'Responsables')}>
          <UserAvatar name="Marc Besson" size="sm" />
          Marc Besson, Quill
        </Property>
        <Property label={say('Due', 'Échéance')}>
          <span className="text-warning">{say('Jan 1', '1er janv.')}</span>
        </Property>
        <Property label={say('Repository', 'Dépôt')}>
          <code className="rounded-xs bg-press px-1.5 font-mono text-2xs leading-4.5 select-text">acme/website</code>
        </Property>
        <Property label={say('Created', 'Création')}>
          <span className="text-muted">{say('Nov 20 by Ada Lindqvist', '20 nov. par Ada Lindqvist')}</span>
        </Property>
        <Property label={say('Deadline', 'Date limite')} />
      </PropertyList>
    </Specimen>
  )
}

function Folds() {
  const say = useSay()
  // Feeds both the checkbox and the count in the heading above it. The total of 2 is fixed text,
  // so the count reads 1/2 at first and 0/2 once the box is cleared.
  const [done, setDone] = useState(true)
  // The folds receive no open state from here, merely startsOpen on the first, so they manage
  // opening and closing themselves. Count and state are separate props: the first fold uses both,
  // the second just a count, and the third just a state.
  return (
    <Specimen
      name="SectionHeading, Fold"
      from="layout"
      keys={say('Enter or Space opens and closes.', 'Entrée ou Espace ouvre et ferme.')}
    >
      <div>
        <SectionHeading
          hasLine
          level={4}
          icon={<ListChecks aria-hidden />}
          title={say('Checklist', 'Liste à cocher')}
          count={done ? '1/2' : '0/2'}
        >
          <IconButton size="sm" icon={<Plus />} label={say('Add an item', 'Ajouter un élément')} />
        </SectionHeading>
        <div className="mb-2 flex h-7 items-center gap-2.5">
          <Checkbox checked={done} onChange={setDone} ariaLabel={say('Guest checkout', 'Commander sans compte')} />
          {say('Guest checkout', 'Commander sans compte')}
        </div>
        <Fold
          startsOpen
          title={say('Checks', 'Vérifications')}
          count={4}
          state={
            <span className="inline-flex items-center gap-1 text-error">
              <X size={12} aria-hidden />
              {say('1 failed', '1 échouée')}
            </span>
          }
        >
          <p className="text-xs leading-6">{say('Checkout tests: 211 of 212', 'Tests du paiement : 211 sur 212')}</p>
        </Fold>
        <Fold title={say('Files', 'Fichiers')} count={3}>
          <Input aria-label={say('Filter the files', 'Filtrer les fichiers')} />
        </Fold>
        <Fold
          level={4}
          title={say('Technical details', 'Détails techniques')}
          state={say('14 commands, 9 files read', '14 commandes, 9 fichiers lus')}
        >
          <code className="font-mono text-2xs">npm test</code>
        </Fold>
      </div>
    </Specimen>
  )
}

/**
 * The order of the elements is the order on the page. Since state sits in the children, a click in
 * one specimen does not render the others again.
 */
export default function Parts() {
  return (
    <>
      <TabKinds />
      <Marks />
      <Figures />
      <Callouts />
      <Settings />
      <Properties />
      <Folds />
    </>
  )
}
