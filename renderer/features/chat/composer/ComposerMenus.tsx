/*
 * Provides the buttons that open a menu and pass the chosen sign or emoji on as a word. MenuButton
 * holds whether the menu is open and gives its render function a pick callback; AddMenu and
 * EmojiMenu supply only the entries. A choice runs from the entry through pick, which closes the
 * menu, to the onPick of the caller.
 */
import { AtSign, Hash, Plus, Slash, Smile } from 'lucide-react'
import { useRef, useState, type ReactElement, type ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { AnchoredMenu } from '../../../ui/menu/AnchoredMenu.tsx'
import { AnchoredMenuItem } from '../../../ui/menu/AnchoredMenuItem.tsx'
import { CHAT_REACTION_EMOJI } from '../messages/reactions.ts'

interface OpenerProps {
  icon: ReactElement
  label: string
  disabled: boolean
  /**
   * Handed on only where it is set, so the menu never receives an undefined className.
   */
  className?: string
  /** Gets what to call when something was chosen: the word goes into the box, which takes the focus. */
  children(pick: (word: string) => void): ReactNode
  onPick(word: string): void
}

/**
 * The span around the button is the anchor the menu is placed by. The entries are created only
 * while the menu is open.
 */
function MenuButton({ icon, label, disabled, className, children, onPick }: OpenerProps) {
  const anchor = useRef<HTMLSpanElement>(null)
  const [isOpen, setOpen] = useState(false)
  // Setting state while rendering makes React render again at once, so a disabled box doesn't show
  // an open menu. The check of isOpen ends the repetition, and the menu stays closed when the box
  // is enabled again.
  if (disabled && isOpen) setOpen(false)
  const pick = (word: string) => {
    setOpen(false)
    onPick(word)
  }
  return (
    <span ref={anchor}>
      <IconButton
        icon={icon}
        label={label}
        disabled={disabled}
        aria-haspopup="menu"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      />
      {isOpen && (
        <AnchoredMenu
          label={label}
          anchorRef={anchor}
          onClose={() => setOpen(false)}
          data-app-chat-popover
          {...(className && { className })}
        >
          {children(pick)}
        </AnchoredMenu>
      )}
    </span>
  )
}

type Props = Pick<OpenerProps, 'disabled' | 'onPick'>

/** Begins a mention, a reference or a command without knowing its sign. */
export function AddMenu(props: Props) {
  const t = useText()
  // These are the three triggers that readTyped knows. Each sign serves as key, as hint and as the
  // word inserted, so a new one needs a reading there too.
  const signs = [
    { sign: '@', label: t('appChat.addMenuMentionMember'), icon: <AtSign /> },
    { sign: '#', label: t('appChat.addMenuReference'), icon: <Hash /> },
    { sign: '/', label: t('appChat.addMenuCommand'), icon: <Slash /> },
  ]
  return (
    <MenuButton {...props} icon={<Plus />} label={t('appChat.addMenuOpen')}>
      {(pick) =>
        signs.map(({ sign, label, icon }) => (
          <AnchoredMenuItem key={sign} icon={icon} label={label} hint={sign} onPick={() => pick(sign)} />
        ))
      }
    </MenuButton>
  )
}

/**
 * The emoji is its own key, so the list must not hold one twice. In rows of six, the seventh
 * begins the second row.
 */
export function EmojiMenu(props: Props) {
  const t = useText()
  return (
    <MenuButton {...props} icon={<Smile />} label={t('appChat.emojiPicker')} className="grid grid-cols-6 gap-0.5">
      {(pick) =>
        CHAT_REACTION_EMOJI.map((emoji) => (
          <button
            key={emoji}
            type="button"
            role="menuitem"
            aria-label={t('appChat.insertEmoji', { emoji })}
            className="grid size-7 place-items-center rounded-md transition hover:bg-hover focus:bg-press active:bg-press"
            onClick={() => pick(emoji)}
          >
            {emoji}
          </button>
        ))
      }
    </MenuButton>
  )
}
