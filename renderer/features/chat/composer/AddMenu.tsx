/*
 * Offers a button with a small menu of signs that begin a mention, a reference or a command. The
 * component keeps only whether the menu is open; the picked sign goes to the caller, which puts it
 * into the box.
 */
import { AtSign, Hash, Plus, Slash } from 'lucide-react'
import { useRef, useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { AnchoredMenu } from '../../../ui/menu/AnchoredMenu.tsx'
import { AnchoredMenuItem } from '../../../ui/menu/AnchoredMenuItem.tsx'

interface Props {
  disabled: boolean
  /** The sign goes into the box, which takes the focus. */
  onPick(sign: string): void
}

/** Begins a mention, a reference or a command without knowing its sign. */
export function AddMenu({ disabled, onPick }: Props) {
  const t = useText()
  const anchor = useRef<HTMLButtonElement>(null)
  const [isOpen, setOpen] = useState(false)
  // Closes the menu during the render in which the button becomes disabled, so that it does not
  // reopen by itself when the button is enabled again. The second condition is false after that,
  // so the rendering does not loop.
  if (disabled && isOpen) setOpen(false)
  // Each sign is at once the entry's key, its visible hint and what the caller receives, so the
  // signs must differ.
  const signs = [
    { sign: '@', label: t('appChat.addMenuMentionMember'), icon: <AtSign /> },
    { sign: '#', label: t('appChat.addMenuReference'), icon: <Hash /> },
    { sign: '/', label: t('appChat.addMenuCommand'), icon: <Slash /> },
  ]
  return (
    <>
      <IconButton
        ref={anchor}
        icon={<Plus />}
        label={t('appChat.addMenuOpen')}
        disabled={disabled}
        aria-haspopup="menu"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      />
      {isOpen && (
        <AnchoredMenu label={t('appChat.addMenuOpen')} anchorRef={anchor} onClose={() => setOpen(false)}>
          {signs.map(({ sign, label, icon }) => (
            <AnchoredMenuItem
              key={sign}
              icon={icon}
              label={label}
              hint={sign}
              onPick={() => {
                // Closes the menu with the pick; for the reference entry the caller then gets '#',
                // not its label.
                setOpen(false)
                onPick(sign)
              }}
            />
          ))}
        </AnchoredMenu>
      )}
    </>
  )
}
