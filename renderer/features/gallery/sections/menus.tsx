/*
 * Shows a context menu opened at a point, a menu anchored to its button beside the reaction
 * picker, and one toast row for each of five types. Each of the three parts keeps its own state,
 * so opening or dismissing in one leaves the others alone. Choosing a column or a sort order is
 * remembered while the section stays mounted; the other menu actions change no data.
 */
import { Archive, CircleCheck, CircleDashed, Copy, Trash2, Users } from 'lucide-react'
import { useRef, useState, type ReactNode } from 'react'
import type { Toast } from '../../../core/toasts.ts'
import { Button } from '../../../ui/Button.tsx'
import { AnchoredMenu } from '../../../ui/menu/AnchoredMenu.tsx'
import { AnchoredMenuItem } from '../../../ui/menu/AnchoredMenuItem.tsx'
import { ContextMenu } from '../../../ui/menu/ContextMenu.tsx'
import { ReactionTools } from '../../../ui/menu/EmojiMenu.tsx'
import type { MenuEntry } from '../../../ui/menu/entries.ts'
import { ToastRow } from '../../../ui/ToastRow.tsx'
import { useSay } from '../say.ts'
import { Row, Specimen } from '../Specimen.tsx'

/**
 * A fraction, so this has to be compared as a number and cannot serve as an index. It falls
 * between the overlays section at 4 and the panels section at 7.
 */
export const order = 4.5
export const title = ['Menus and messages', 'Menus et messages'] as const

function Menus() {
  const say = useSay()
  const trigger = useRef<HTMLButtonElement>(null)
  // Both the position and the open state: null means closed, and a point means open there. This
  // way the menu cannot be open without a position.
  const [point, setPoint] = useState<{ x: number; y: number } | null>(null)
  const [column, setColumn] = useState('progress')
  // Builds one radio entry of the column group. Since the entries are rebuilt on each render,
  // checked follows column: at the start 'progress' is checked, and picking 'done' moves the mark
  // there.
  const move = (id: string, label: string, icon: ReactNode): MenuEntry => ({
    id,
    label,
    icon,
    radio: true,
    checked: column === id,
    onSelect: () => setColumn(id),
  })
  // Entry ids are distinct, down to the two separators 'line' and 'line2'. The submenu passes
  // ready-made content instead of entries, so that button sets its own menuitem role and class.
  const items: MenuEntry[] = [
    { id: 'move', type: 'label', label: say('Move to', 'Déplacer vers') },
    move('progress', say('In progress', 'En cours'), <CircleDashed />),
    move('done', say('Done', 'Terminé'), <CircleCheck />),
    { id: 'line', type: 'separator' },
    { id: 'copy', label: say('Copy link', 'Copier le lien'), icon: <Copy />, shortcut: '⌘L', onSelect() {} },
    {
      id: 'people',
      type: 'submenu',
      label: say('Assign', 'Attribuer'),
      icon: <Users />,
      badge: '2',
      content: (
        <button type="button" role="menuitem" className="quillon-menu-item">
          Ada Lindqvist
        </button>
      ),
    },
    { id: 'archive', label: say('Archive', 'Archiver'), icon: <Archive />, disabled: true, onSelect() {} },
    { id: 'line2', type: 'separator' },
    { id: 'delete', label: say('Delete…', 'Supprimer…'), icon: <Trash2 />, danger: true, onSelect() {} },
  ]
  return (
    <Specimen
      name="ContextMenu"
      from="menu/ContextMenu.tsx"
      keys={say(
        'Arrows move, the right one opens, Escape and Tab close.',
        'Les flèches déplacent, celle de droite ouvre, Échap et Tab ferment.',
      )}
    >
      <Row>
        <Button
          ref={trigger}
          variant="secondary"
          size="sm"
          aria-haspopup="menu"
          onClick={(event) => {
            // getBoundingClientRect measures from the viewport, not the page, so the point is in
            // viewport coordinates. The menu starts 4 px below the button: a bottom edge at 100
            // gives y 104. The button is measured on each click, so scrolling in between does no
            // harm.
            const { left, bottom } = event.currentTarget.getBoundingClientRect()
            setPoint({ x: left, y: bottom + 4 })
          }}
        >
          {say('Open menu', 'Ouvrir le menu')}
        </Button>
      </Row>
      <ContextMenu
        open={point !== null}
        point={point ?? { x: 0, y: 0 }}
        items={items}
        onClose={() => setPoint(null)}
        ariaLabel={say('Card actions', 'Actions de la carte')}
        triggerRef={trigger}
      />
    </Specimen>
  )
}

const EMOJIS = ['👍', '❤️', '👀', '🎉', '✅', '🔥', '🙏', '💡']

/**
 * The menu is mounted only while isOpen is true, and the button stays mounted throughout, so its
 * ref is filled by the time the menu needs its anchor.
 */
function MenuOfButton() {
  const say = useSay()
  const button = useRef<HTMLButtonElement>(null)
  const [isOpen, setOpen] = useState(false)
  // Shadows the module's exported order inside this component; here it is the id of the chosen
  // sorting.
  const [order, setOrder] = useState('change')
  const close = () => setOpen(false)
  // Makes an entry whose id is compared with the current sorting, so exactly one of 'change' and
  // 'title' is marked as chosen.
  const choice = (id: string, label: string) => (
    <AnchoredMenuItem
      label={label}
      chosen={order === id}
      onPick={() => {
        // Stores the choice and closes in the same handler, so the new mark shows the next time
        // the menu opens.
        setOrder(id)
        close()
      }}
    />
  )
  return (
    <Specimen
      name="AnchoredMenu, EmojiMenu"
      from="menu"
      keys={say('As a context menu; it follows its button.', 'Comme un menu contextuel ; il suit son bouton.')}
    >
      <Row>
        <Button
          ref={button}
          variant="secondary"
          size="sm"
          aria-haspopup="menu"
          aria-expanded={isOpen}
          onClick={() => setOpen(!isOpen)}
        >
          {say('Order and more', 'Tri et autres')}
        </Button>
        <ReactionTools
          emojis={EMOJIS}
          label={say('More reactions', 'Plus de réactions')}
          nameOf={(emoji) => say(`React with ${emoji}`, `Réagir avec ${emoji}`)}
          onPick={() => {}}
        />
      </Row>
      {isOpen && (
        <AnchoredMenu
          label={say('Order and more', 'Tri et autres')}
          anchorRef={button}
          onClose={close}
          className="w-56"
        >
          <p className="quillon-menu-label">{say('Sorted by', 'Trié par')}</p>
          {choice('change', say('Last change', 'Dernier changement'))}
          {choice('title', say('Title', 'Titre'))}
          <hr className="quillon-menu-line" />
          <AnchoredMenuItem icon={<Copy />} label={say('Copy link', 'Copier le lien')} hint="⌘L" onPick={close} />
          <AnchoredMenuItem danger icon={<Trash2 />} label={say('Delete…', 'Supprimer…')} onPick={close} />
        </AnchoredMenu>
      )}
    </Specimen>
  )
}

function Toasts() {
  const say = useSay()
  // Holds the types of dismissed toasts. Nothing removes a type again, so a dismissed toast
  // returns only when the component is mounted anew.
  const [dismissed, setDismissed] = useState<string[]>([])
  // Each type may appear only once, because the type also serves as React key and as toast id
  // below. Dismissing 'info' passes 'info' to onDismiss, and the filter then drops that row; a
  // second 'info' would vanish with it.
  const toasts: Omit<Toast, 'id' | 'createdAt'>[] = [
    { type: 'success', message: say('The card moved to Done.', 'La carte est terminée.') },
    {
      type: 'info',
      message: say('Quill finished its mission.', 'Quill a terminé sa mission.'),
      action: { label: say('Look', 'Voir'), onAction() {} },
    },
    {
      type: 'warning',
      message: say('Two tools can’t run on this computer.', 'Deux outils ne fonctionnent pas sur cet ordinateur.'),
    },
    {
      type: 'error',
      message: say(
        'The picture was not sent: it is larger than 20 MB.',
        'L’image n’a pas été envoyée : elle dépasse 20 Mo.',
      ),
    },
    {
      type: 'critical',
      message: say('The disk is full. Nothing more is saved.', 'Le disque est plein. Plus rien n’est enregistré.'),
    },
  ]
  return (
    <Specimen name="ToastRow" from="ToastRow.tsx">
      {toasts
        .filter(({ type }) => !dismissed.includes(type))
        .map((toast) => (
          <ToastRow
            key={toast.type}
            toast={{ ...toast, id: toast.type, createdAt: 0 }}
            onDismiss={(id) => setDismissed([...dismissed, id])}
          />
        ))}
    </Specimen>
  )
}

export default function MenusAndMessages() {
  return (
    <>
      <Menus />
      <MenuOfButton />
      <Toasts />
    </>
  )
}
