/*
 * Renders the gallery section for lists, trees and tables, with one small component for each
 * variant: two-line rows, grouped one-line rows, rows of free height, a tree, a table with choice
 * and a table with foldable groups. The row components report what the user did through callbacks,
 * and the samples hold the resulting ids in state and pass them back as props. Open, chosen and
 * folded rows are tracked by id, so ids must be unique within a sample. RowsSection puts the
 * samples into Specimens together with their keyboard hints.
 */
import {
  Archive,
  FileText,
  Kanban,
  Lightbulb,
  MessageCircleQuestion,
  Plus,
  Sparkles,
  TriangleAlert,
} from 'lucide-react'
import { useState } from 'react'
import { Button } from '../../../ui/Button.tsx'
import { formatShortDate } from '../../../ui/format/date-format.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Toolbar } from '../../../ui/layout/Toolbar.tsx'
import type { Ids } from '../../../ui/rows/choice.ts'
import { Entry } from '../../../ui/rows/Entry.tsx'
import type { Group } from '../../../ui/rows/lines.ts'
import { List } from '../../../ui/rows/List.tsx'
import { Tree } from '../../../ui/rows/Tree.tsx'
import { SampleTable, RowTools } from '../SampleTable.tsx'
import { STATES, useSampleCards, useStateNames } from '../sample-rows.ts'
import { useSay } from '../say.ts'
import { Pane, Specimen } from '../Specimen.tsx'

export const order = 0.7
export const title = ['Lists, tables and trees', 'Listes, tableaux et arbres'] as const

/**
 * Returns a copy of ids with id added or removed. The copy matters: React compares state by
 * identity, so changing the existing Set and setting it again would not render. From {shop},
 * adding 'app' gives {shop, app}, and removing 'shop' gives an empty Set. Adding an id that is
 * present or removing one that is absent leaves the same members.
 */
const change = (ids: Ids, id: string, isIn: boolean) => {
  const next = new Set(ids)
  if (isIn) next.add(id)
  else next.delete(id)
  return next
}

/**
 * Gives each row id the name of the condition it demonstrates, and the starting state matches:
 * 'current' is open and 'chosen' is selected. Being open and being chosen are independent, so one
 * row can be both. The unread mark is tied to the id 'unread' alone and stays after that row is
 * opened.
 */
function TwoLines() {
  const say = useSay()
  const [openId, setOpenId] = useState('current')
  const [chosen, setChosen] = useState<Ids>(new Set(['chosen']))
  const question = say('Question', 'Question')
  // as const keeps hue as one of three literal names, which lets tints[hue] type-check below. A
  // new hue here needs an entry in tints as well.
  const rows = [
    {
      id: 'plain',
      kind: say('Proposal', 'Proposition'),
      title: say('Plain', 'Ordinaire'),
      Icon: Sparkles,
      hue: 'violet',
    },
    { id: 'unread', kind: question, title: say('Unread', 'Non lue'), Icon: MessageCircleQuestion, hue: 'blue' },
    {
      id: 'current',
      kind: say('Blocker', 'Blocage'),
      title: say('Current', 'Ouverte'),
      Icon: TriangleAlert,
      hue: 'amber',
    },
    { id: 'chosen', kind: question, title: say('Chosen', 'Choisie'), Icon: MessageCircleQuestion, hue: 'blue' },
    {
      id: 'long',
      kind: question,
      title: say('A title that is far too long for its row', 'Un titre bien trop long pour tenir sur sa ligne'),
      Icon: MessageCircleQuestion,
      hue: 'blue',
    },
  ] as const
  // The class names are written out in full because Tailwind finds classes by scanning the source
  // text; a name assembled from hue at run time would get no CSS.
  const tints = { violet: 'bg-violet/12 text-violet', blue: 'bg-blue/12 text-blue', amber: 'bg-amber/12 text-amber' }
  return (
    <Pane className="h-72">
      <List
        label={say('Rows with two lines', 'Lignes sur deux lignes')}
        rows={rows}
        nameOf={(row) => row.title}
        rowHeight={52}
        place="gallery two lines"
        currentId={openId}
        onOpen={({ id }) => setOpenId(id)}
        chosenIds={chosen}
        onChoose={setChosen}
        actionsOf={() => <RowTools />}
      >
        {({ id, title: name, kind, Icon, hue }) => (
          <Entry
            icon={<Icon size={14} aria-hidden />}
            tint={tints[hue]}
            title={name}
            detail={`${kind} · ${say('Website relaunch', 'Refonte du site')}`}
            time="09:31"
            isUnread={id === 'unread'}
          />
        )}
      </List>
    </Pane>
  )
}

/**
 * Uses flatMap over STATES to bring cards of the same state next to each other before the list
 * groups them. With states a, b and cards b1, a1, b2, the rows become a1, b1, b2: states in the
 * order of STATES, cards within a state in their original order. A card whose state is not in
 * STATES would not appear. groupOf returns the readable name here, and end adds a line about
 * further rows.
 */
function OneLine() {
  const say = useSay()
  const cards = useSampleCards(7)
  const names = useStateNames()
  return (
    <Pane className="h-72">
      <List
        label={say('Rows with one line, in groups', 'Lignes simples, en groupes')}
        rows={STATES.flatMap((state) => cards.filter((card) => card.state === state))}
        nameOf={(card) => card.title}
        rowHeight={32}
        place="gallery one line"
        groupOf={(card) => names[card.state]}
        onOpen={() => {}}
        end={
          <p className="pb-3 text-center text-xs text-muted">
            {say('More rows are loading…', 'D’autres lignes arrivent…')}
          </p>
        }
      >
        {(card) => (
          <Entry icon={<FileText size={16} aria-hidden />} title={card.title} time={formatShortDate(card.due)} />
        )}
      </List>
    </Pane>
  )
}

/** Rows as high as their words need. */
function Unequal() {
  const say = useSay()
  const cards = useSampleCards(60)
  const words = say(
    'It can wait until the new prices are known.',
    'Cela peut attendre que les nouveaux prix soient connus.',
  )
  // The text is repeated 1 to 4 times depending on the card's hours, so heights differ but stay
  // the same on every render: 8 hours give 1 + 0 = 1 sentence, 7 hours give 1 + 3 = 4. Hours
  // should not be negative, since repeat throws on a count below zero.
  return (
    <Pane className="h-72">
      <List
        label={say('Rows of unequal height', 'Lignes de hauteur inégale')}
        rows={cards}
        nameOf={(card) => card.person}
        rowHeight="auto"
        place="gallery unequal"
      >
        {(card) => (
          <div className="py-2">
            <p className="font-semibold">{card.person}</p>
            <p className="text-muted">{`${words} `.repeat(1 + (card.hours % 4))}</p>
          </div>
        )}
      </List>
    </Pane>
  )
}

/**
 * Keeps two things apart: openIds for the unfolded places and currentId for the opened row. The
 * start values belong together, because 'shop ideas' is visible only while its parent 'shop' is
 * unfolded.
 */
function Boards() {
  const say = useSay()
  const [openIds, setOpenIds] = useState<Ids>(new Set(['shop']))
  const [currentId, setCurrentId] = useState('shop ideas')
  // Prefixes each board with its parent's id, giving 'shop sprint' and 'app sprint'. Without the
  // prefix both places would hold the same ids, and opening a board in one would mark its namesake
  // in the other.
  const boards = (id: string) => [
    { id: `${id} sprint`, name: say('Sprint', 'Sprint'), Icon: Kanban },
    { id: `${id} ideas`, name: say('Ideas', 'Idées'), Icon: Lightbulb },
  ]
  const places = [
    { id: 'shop', name: say('Website relaunch', 'Refonte du site'), boards: boards('shop') },
    { id: 'app', name: say('Mobile app', 'Application mobile'), boards: boards('app') },
  ]
  // Recursive, so one type serves both levels. A missing boards marks a leaf: childrenOf returns
  // undefined for it and it gets no button for a new board. A missing Icon makes the row fall back
  // to a blue square.
  type Place = { id: string; name: string; Icon?: typeof Kanban; boards?: Place[] }
  return (
    <Pane className="h-56">
      <Tree<Place>
        label={say('Projects', 'Projets')}
        rows={places}
        childrenOf={(place) => place.boards}
        openIds={openIds}
        onFold={({ id }, isOpen) => setOpenIds(change(openIds, id, isOpen))}
        nameOf={(place) => place.name}
        rowHeight={32}
        place="gallery tree"
        currentId={currentId}
        onOpen={({ id }) => setCurrentId(id)}
        actionsOf={(place) =>
          place.boards && <IconButton icon={<Plus />} label={say('New board', 'Nouveau tableau')} size="sm" />
        }
      >
        {({ name, Icon }) => (
          <Entry
            icon={Icon ? <Icon size={16} aria-hidden /> : <span className="size-2 rounded-xs bg-blue" />}
            title={name}
          />
        )}
      </Tree>
    </Pane>
  )
}

/**
 * Toolbar and table share the same chosen Set, so ticking a row changes the count in the toolbar
 * and clearing there unticks the rows. It starts at 2 of 40. The label "40 cards" is fixed text
 * and has to follow the number passed to useSampleCards. The table's wrapper has min-h-0 because a
 * flex item otherwise does not shrink below its content.
 */
function Chosen() {
  const say = useSay()
  const cards = useSampleCards(40)
  const [chosen, setChosen] = useState<Ids>(new Set(['card-0', 'card-3']))
  return (
    <Pane className="h-80">
      <Toolbar
        choice={{
          count: chosen.size,
          total: cards.length,
          onChooseAll: () => setChosen(new Set(cards.map(({ id }) => id))),
          onClear: () => setChosen(new Set()),
          actions: (
            <Button variant="ghost" size="sm">
              <Archive size={14} aria-hidden />
              {say('Archive', 'Archiver')}
            </Button>
          ),
        }}
      >
        <span className="font-medium">{say('40 cards', '40 cartes')}</span>
      </Toolbar>
      <div className="min-h-0 flex-1">
        <SampleTable rows={cards} place="gallery table" chosenIds={chosen} onChoose={setChosen} />
      </div>
    </Pane>
  )
}

function Groups() {
  const say = useSay()
  const names = useStateNames()
  const cards = useSampleCards(9)
  // Stores the folded groups rather than the open ones, so a group is open unless it is listed
  // here. That is why onFoldGroup passes !isOpen to change: opening 'progress' reports true, and
  // change then removes it from the Set.
  const [folded, setFolded] = useState<Ids>(new Set(['progress']))
  // Adds 'later' after the regular states. Its heading is worded here because names covers just
  // the states.
  const groups = [...STATES, 'later' as const].map((id): Group => {
    const count = cards.filter((card) => card.state === id).length
    // The foot is spread in conditionally: a count of 0 adds the line about an empty group, while
    // with 3 cards the spread receives false and adds no property.
    return {
      id,
      isOpen: !folded.has(id),
      head: (
        <>
          <span className="font-semibold">{id === 'later' ? say('Later', 'Plus tard') : names[id]}</span>
          <span className="flex-1 text-faint tabular-nums">{count}</span>
          <IconButton icon={<Plus />} label={say('New card', 'Nouvelle carte')} size="sm" />
        </>
      ),
      ...(!count && { foot: <span className="text-faint">{say('No card stands here.', 'Aucune carte ici.')}</span> }),
    }
  })
  return (
    <Pane className="h-96">
      <SampleTable
        rows={cards}
        place="gallery groups"
        groupOf={(card) => card.state}
        groups={groups}
        onFoldGroup={(id, isOpen) => setFolded(change(folded, id, !isOpen))}
      />
    </Pane>
  )
}

/**
 * The long key hint is given to the first List; the Tree and the first Table add just the keys
 * that differ for them.
 */
export default function RowsSection() {
  const say = useSay()
  const keys = say(
    'Arrows, Home, End and letters move, Enter opens, Space and Shift choose, Right leads to the buttons of a row.',
    'Flèches, Début, Fin et lettres déplacent, Entrée ouvre, Espace et Maj choisissent, Droite mène aux boutons de la ligne.',
  )
  return (
    <>
      <Specimen name="List" from="rows/List.tsx" keys={keys}>
        <TwoLines />
      </Specimen>
      <Specimen name="List, groupOf" from="rows/List.tsx">
        <OneLine />
      </Specimen>
      <Specimen name="List, rowHeight auto" from="rows/List.tsx">
        <Unequal />
      </Specimen>
      <Specimen
        name="Tree"
        from="rows/Tree.tsx"
        keys={say('Right unfolds, Left folds and goes up.', 'Droite déplie, Gauche replie et remonte.')}
      >
        <Boards />
      </Specimen>
      <Specimen
        isWide
        name="Table"
        from="rows/Table.tsx"
        keys={say('Up from the first row leads to the header.', 'Haut depuis la première ligne mène à l’en-tête.')}
      >
        <Chosen />
      </Specimen>
      <Specimen isWide name="Table, groups" from="rows/Table.tsx">
        <Groups />
      </Specimen>
    </>
  )
}
