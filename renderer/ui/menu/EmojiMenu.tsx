/*
 * Draws emoji buttons, either in a grid menu behind an icon button or as a short row followed by
 * that same menu. EmojiMenu owns the open state and gives the menu its button as anchor. A press
 * in the grid goes through `pick`, which closes the menu and passes the emoji to the caller's
 * `onPick`; a press in the row of ReactionTools calls `onPick` directly.
 */
import { useRef, useState, type ReactElement } from 'react'
import { SmilePlus } from 'lucide-react'
import { IconButton } from '../IconButton.tsx'
import { AnchoredMenu } from './AnchoredMenu.tsx'

interface ButtonProps {
  emoji: string
  role?: 'menuitem'
  /** What a press does. */
  nameOf(emoji: string): string
  onPick(emoji: string): void
}

const EmojiButton = ({ emoji, role, nameOf, onPick }: ButtonProps) => (
  <button
    type="button"
    role={role}
    aria-label={nameOf(emoji)}
    onClick={() => onPick(emoji)}
    className="grid size-7 place-items-center rounded-md text-base leading-none transition hover:bg-hover focus:bg-press active:bg-press"
  >
    {emoji}
  </button>
)

/**
 * The emoji and the role are left out because they are set for each button where the list is
 * drawn.
 */
interface Props extends Omit<ButtonProps, 'emoji' | 'role'> {
  emojis: readonly string[]
  /** Of the button and its menu. */
  label: string
}
interface MenuProps extends Props {
  icon: ReactElement
  size?: 'sm' | 'md'
  disabled?: boolean
}

/** A button that opens a grid of emojis. */
export function EmojiMenu({ emojis, label, icon, size = 'md', disabled = false, nameOf, onPick }: MenuProps) {
  const anchor = useRef<HTMLButtonElement>(null)
  const [isOpen, setOpen] = useState(false)
  // Closes during rendering, so a menu disabled while open is not drawn once more, and does not
  // come back by itself when it is enabled again.
  if (disabled && isOpen) setOpen(false)
  // Asks for the closing first, so the menu goes away even when `onPick` throws.
  const pick = (emoji: string) => {
    setOpen(false)
    onPick(emoji)
  }
  return (
    <>
      <IconButton
        ref={anchor}
        icon={icon}
        size={size}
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
          className="grid grid-cols-6 gap-0.5"
        >
          {emojis.map((emoji) => (
            <EmojiButton key={emoji} role="menuitem" emoji={emoji} nameOf={nameOf} onPick={pick} />
          ))}
        </AnchoredMenu>
      )}
    </>
  )
}

/** Reactions in the toolbar of what somebody said: the first few at hand, all of them in a menu. */
export const ReactionTools = (props: Props) => (
  <>
    {props.emojis.slice(0, 6).map((emoji) => (
      <EmojiButton key={emoji} emoji={emoji} nameOf={props.nameOf} onPick={props.onPick} />
    ))}
    <EmojiMenu {...props} icon={<SmilePlus />} size="sm" />
  </>
)
