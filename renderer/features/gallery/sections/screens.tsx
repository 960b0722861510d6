/*
 * Renders the gallery section on whole-screen layouts: a working documents screen, two headers, a
 * toolbar and the loading, empty and failed states of a pane. useDocuments supplies the sample
 * rows to both the screen and the standalone toolbar. Filters is controlled from outside for the
 * chosen ids, while the documents screen and the Screens component each keep their own Set, so
 * choosing rows in one leaves the other alone. In the documents screen, opening a row sets an id
 * from which the detail pane is derived.
 */
import { Archive, ArrowRightLeft, FileClock, FileText, Plus, RefreshCw, Search, Settings2, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { Button } from '../../../ui/Button.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { PaneEmpty, PaneFailed, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { ScreenHeader } from '../../../ui/layout/ScreenHeader.tsx'
import { ScrollArea } from '../../../ui/layout/ScrollArea.tsx'
import { SearchField } from '../../../ui/layout/SearchField.tsx'
import { Segments } from '../../../ui/layout/Segments.tsx'
import { SplitView } from '../../../ui/layout/SplitView.tsx'
import { Toolbar } from '../../../ui/layout/Toolbar.tsx'
import { Entry } from '../../../ui/rows/Entry.tsx'
import { List } from '../../../ui/rows/List.tsx'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { useSay } from '../say.ts'
import { Pane, Specimen } from '../Specimen.tsx'

export const order = 0
export const title = ['Laying out screens', 'Composer un écran'] as const

/**
 * A typed empty start value: a bare new Set() in useState would be inferred as Set<unknown>. The
 * object is shared at module level, so it must not be changed in place; ReadonlySet prevents that,
 * and the handlers put new Sets into state.
 */
const NOTHING: ReadonlySet<string> = new Set()

/**
 * A hook because it calls useSay, so it must be called at the top level of a component. It builds
 * a new array on each call. The ids do not depend on the language, so an open or chosen document
 * stays so when the wording changes. Just 'prices' has isNew; for the others it reads as
 * undefined. Times are finished text, not dates, and cannot be sorted as such.
 */
function useDocuments() {
  const say = useSay()
  return [
    {
      id: 'checkout',
      title: say('What people say about the checkout', 'Ce qu’on dit du paiement'),
      detail: say('Website relaunch · Research', 'Refonte du site · Recherche'),
      time: '09:12',
    },
    {
      id: 'prices',
      title: say('Prices of five competitors', 'Les prix de cinq concurrents'),
      detail: say('Website relaunch · To review', 'Refonte du site · À relire'),
      time: '08:40',
      isNew: true,
    },
    {
      id: 'meeting',
      title: say('Weekly meeting', 'Réunion hebdomadaire'),
      detail: say('Website relaunch · Meeting', 'Refonte du site · Réunion'),
      time: say('Dec 29', '29 déc.'),
    },
    {
      id: 'voice',
      title: say('Tone of voice', 'Le ton que nous employons'),
      detail: say('Studio · Guide', 'Studio · Guide'),
      time: say('Dec 22', '22 déc.'),
    },
    {
      id: 'contract',
      title: say('Contract of delivery', 'Contrat de livraison'),
      detail: say('Northwind contract dispute', 'Litige du contrat Northwind'),
      time: say('Dec 18', '18 déc.'),
    },
  ]
}

/**
 * Derived from the hook, so a field added to the sample documents reaches Filters without a second
 * declaration.
 */
type Documents = ReturnType<typeof useDocuments>

/**
 * Hands the choice to the Toolbar as a count and a total together with the actions for chosen
 * rows. The chosen ids belong to the caller, and changes go out through onChoose as a new Set.
 * Search text, type and sort order stay in this component, so two instances keep separate values.
 */
function Filters({
  chosen,
  onChoose,
  all,
}: {
  chosen: ReadonlySet<string>
  onChoose(ids: Set<string>): void
  /**
   * Needed for the total and for the ids that choosing everything puts into the Set.
   */
  all: Documents
}) {
  const say = useSay()
  const [search, setSearch] = useState('')
  const [kind, setKind] = useState('all')
  // Inside this component order means the sort field and hides the exported section number of the
  // same name.
  const [order, setOrder] = useState('change')
  return (
    <Toolbar
      end={
        <>
          {say('Sorted by', 'Trié par')}
          <SelectField
            ariaLabel={say('Sorted by', 'Trié par')}
            triggerClassName="quillon-input quillon-input-compact"
            value={order}
            onChange={setOrder}
            options={[
              { value: 'change', label: say('Last change', 'Dernier changement') },
              { value: 'title', label: say('Title', 'Titre') },
            ]}
          />
        </>
      }
      choice={{
        count: chosen.size,
        total: all.length,
        // Replaces the choice instead of adding to it. With the five sample documents the count
        // becomes 5 of 5, which relies on their ids being unique, as a Set drops duplicates.
        onChooseAll: () => onChoose(new Set(all.map(({ id }) => id))),
        onClear: () => onChoose(new Set()),
        actions: (
          <>
            <Button variant="ghost" size="sm">
              <ArrowRightLeft size={14} aria-hidden />
              {say('Move', 'Déplacer')}
            </Button>
            <Button variant="ghost" size="sm">
              <Archive size={14} aria-hidden />
              {say('Archive', 'Archiver')}
            </Button>
            <Button variant="ghost" size="sm" className="text-error!">
              <Trash2 size={14} aria-hidden />
              {say('Delete', 'Supprimer')}
            </Button>
          </>
        ),
      }}
    >
      <SearchField
        label={say('Search titles and tags', 'Chercher un titre, une étiquette')}
        value={search}
        onChange={setSearch}
      />
      <SelectField
        ariaLabel={say('Type', 'Type')}
        triggerClassName="quillon-input quillon-input-compact"
        value={kind}
        onChange={setKind}
        options={[
          { value: 'all', label: say('Every type', 'Tous les types') },
          { value: 'guide', label: say('Guides', 'Guides') },
        ]}
      />
    </Toolbar>
  )
}

/**
 * Ties header, filters, list and detail together through three separate states. view selects the
 * tab, openId the document in the detail pane, and chosen the ticked rows. Filters and List get
 * the same chosen Set and setter, so both follow a change made in either. The tab counts 48 and 3
 * are fixed and do not come from the five documents.
 */
function DocumentsScreen() {
  const say = useSay()
  const documents = useDocuments()
  const [view, setView] = useState<'all' | 'review' | 'archived'>('all')
  const [openId, setOpenId] = useState<string | undefined>('checkout')
  const [chosen, setChosen] = useState(NOTHING)
  // Looked up on each render instead of being stored, so the detail shows the title in the current
  // language. It is undefined when openId is undefined or matches no document.
  const open = documents.find(({ id }) => id === openId)
  // open steers two things that must agree: isDetailOpen on the SplitView and the choice between
  // the text and PaneEmpty. The place strings of the list and the detail share the prefix
  // "gallery", as in "gallery review" and "gallery checkout", so a document id should not equal a
  // view id. isNew picks the icon, tint and unread mark together, with ?? false turning a missing
  // value into a boolean. The paragraphs may use their index as key because their number and order
  // are fixed.
  return (
    <Pane className="h-107">
      <ScreenHeader
        level={4}
        title={say('Documents', 'Documents')}
        tabs={
          <Segments
            label={say('Documents', 'Documents')}
            current={view}
            onChange={setView}
            tabs={[
              { id: 'all', label: say('All', 'Tous'), count: 48 },
              { id: 'review', label: say('To review', 'À relire'), count: 3 },
              { id: 'archived', label: say('Archived', 'Archivés') },
            ]}
          />
        }
      >
        <IconButton icon={<RefreshCw />} label={say('Refresh', 'Actualiser')} />
        <IconButton icon={<Settings2 />} label={say('Preferences', 'Préférences')} />
        <Button>
          <Plus size={16} aria-hidden />
          {say('New document', 'Nouveau document')}
        </Button>
      </ScreenHeader>
      <Filters chosen={chosen} onChoose={setChosen} all={documents} />
      <SplitView
        width={320}
        isDetailOpen={open !== undefined}
        listLabel={say('Documents', 'Documents')}
        detailLabel={say('Open document', 'Document ouvert')}
        list={
          <List
            label={say('Documents', 'Documents')}
            rows={documents}
            nameOf={(row) => row.title}
            rowHeight={52}
            place={`gallery ${view}`}
            currentId={openId}
            onOpen={({ id }) => setOpenId(id)}
            chosenIds={chosen}
            onChoose={setChosen}
          >
            {(row) => (
              <Entry
                icon={row.isNew ? <FileClock size={14} aria-hidden /> : <FileText size={14} aria-hidden />}
                tint={row.isNew ? 'bg-amber/12 text-amber' : 'bg-blue/12 text-blue'}
                title={row.title}
                detail={row.detail}
                time={row.time}
                isUnread={row.isNew ?? false}
              />
            )}
          </List>
        }
      >
        {open ? (
          <ScrollArea place={`gallery ${open.id}`} label={open.title} className="px-6 py-5">
            <p className="text-xs leading-4 text-muted">{open.detail}</p>
            <h5 className="mt-0.5 mb-3 text-lg leading-6 font-semibold">{open.title}</h5>
            {Array.from({ length: 8 }, (_, paragraph) => (
              <p key={paragraph} className="mb-3 max-w-130 text-md leading-5.5">
                {say(
                  'Eleven of twenty people stopped at the address. Most of them wanted to see the price of the delivery first.',
                  'Onze personnes sur vingt se sont arrêtées à l’adresse. La plupart voulaient d’abord voir le prix de la livraison.',
                )}
              </p>
            ))}
          </ScrollArea>
        ) : (
          <PaneEmpty title={say('No document is open', 'Aucun document ouvert')} />
        )}
      </SplitView>
    </Pane>
  )
}

/**
 * Contrasts two forms of ScreenHeader without tabs: one with an icon, a short detail and a button
 * as child, the other with a title and a longer detail alone. Each sits in its own Pane.
 */
function Headers() {
  const say = useSay()
  return (
    <>
      <Pane className="">
        <ScreenHeader
          level={4}
          icon={<Settings2 />}
          title={say('Workspace settings', 'Réglages de l’espace de travail')}
          detail="Studio"
        >
          <Button variant="secondary">{say('Run set-up again', 'Relancer la configuration')}</Button>
        </ScreenHeader>
      </Pane>
      <Pane className="">
        <ScreenHeader
          level={4}
          title={say('Team', 'Équipe')}
          detail={say('People and agents who work in Studio', 'Les personnes et agents qui travaillent dans Studio')}
        />
      </Pane>
    </>
  )
}

export default function Screens() {
  const say = useSay()
  // Starts with two ids so that the standalone toolbar shows its actions at once, with a count of
  // 2 of 5. Clearing the choice empties this Set; the button below the toolbar then puts
  // 'checkout' back, giving 1 of 5.
  const [chosen, setChosen] = useState(new Set(['checkout', 'prices']))
  const documents = useDocuments()
  // The empty pane appears in two forms: with a description when there is nothing to do, and with
  // an icon and an action when a search has no result. PaneFailed needs a retry handler; the empty
  // function keeps the failed state on display when it is pressed.
  return (
    <>
      <Specimen
        isWide
        name="ScreenHeader, Toolbar, SplitView, ScrollArea"
        from="layout"
        keys={say(
          'Arrows change the tab and the row. Space chooses rows: what can be done with them replaces the filters.',
          'Les flèches changent d’onglet et de ligne. Espace choisit des lignes : leurs actions remplacent les filtres.',
        )}
      >
        <DocumentsScreen />
      </Specimen>
      <Specimen name="ScreenHeader" from="layout/ScreenHeader.tsx">
        <Headers />
      </Specimen>
      <Specimen name="Toolbar" from="layout/Toolbar.tsx">
        <Pane className="">
          <Filters chosen={chosen} onChoose={setChosen} all={documents} />
        </Pane>
        <Button variant="secondary" size="sm" className="self-start" onClick={() => setChosen(new Set(['checkout']))}>
          {say('Choose a row', 'Choisir une ligne')}
        </Button>
      </Specimen>
      <Specimen name="PaneLoading, PaneEmpty, PaneFailed" from="layout/PaneState.tsx">
        <Pane className="">
          <PaneLoading rows={2} />
        </Pane>
        <Pane className="">
          <PaneEmpty
            title={say('No one waits for you', 'Personne ne t’attend')}
            description={say(
              'Questions and reviews from agents arrive here.',
              'Les questions et relectures des agents arrivent ici.',
            )}
          />
        </Pane>
        <Pane className="">
          <PaneEmpty
            icon={<Search aria-hidden />}
            title={say('Nothing is called that', 'Rien ne porte ce nom')}
            action={
              <Button variant="secondary" size="sm">
                {say('Clear the search', 'Effacer la recherche')}
              </Button>
            }
          />
        </Pane>
        <Pane className="">
          <PaneFailed
            title={say('The list didn’t load', 'La liste n’a pas été chargée')}
            description={say('The cloud did not answer.', 'Le cloud n’a pas répondu.')}
            onRetry={() => {}}
          />
        </Pane>
      </Specimen>
    </>
  )
}
