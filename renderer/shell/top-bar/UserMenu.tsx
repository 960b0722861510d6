/*
 * Shows the initials of the person as a button, and under it a menu with the account, the settings
 * and the way out. `isOpen` is the only state: the menu is mounted while it is true, and each
 * entry goes through `pick`, which closes the menu before it acts. The button's ref is what the
 * menu is anchored to.
 */
import { ChevronDown, LogOut, Settings, ShieldCheck } from 'lucide-react'
import { useRef, useState } from 'react'
import { useNavigate } from 'react-router'
import { useAuth } from '../../contexts/auth.tsx'
import { useText } from '../../core/i18n.ts'
import { AnchoredMenu } from '../../ui/menu/AnchoredMenu.tsx'
import { AnchoredMenuItem } from '../../ui/menu/AnchoredMenuItem.tsx'
import { AccountHeading } from '../switcher/AccountHeading.tsx'
import { Initials } from '../switcher/Initials.tsx'

/**
 * Sets the menu 6 px under the button with their right edges in line. 192 px is the menu's `w-48`
 * at the usual root size, so the two must change together. A right edge at 1200 gives a left of
 * 1008; one at 150 would give -42, and the menu stays 8 px inside the window instead.
 */
const place = ({ bottom, right }: DOMRect) => ({ top: bottom + 6, left: Math.max(8, right - 192) })

export function UserMenu() {
  const t = useText()
  const navigate = useNavigate()
  const { user, logout } = useAuth()
  const trigger = useRef<HTMLButtonElement>(null)
  const [isOpen, setOpen] = useState(false)
  // Wraps an action for an entry. The menu has to be closed here, because going to another page
  // need not unmount the bar. What the action returns, a promise perhaps, is not waited for.
  const pick = (action: () => unknown) => () => {
    setOpen(false)
    void action()
  }
  return (
    <>
      <button
        ref={trigger}
        type="button"
        aria-label={t('sidebar.userMenu')}
        aria-haspopup="menu"
        aria-expanded={isOpen}
        className="flex h-8 shrink-0 items-center gap-1 rounded-md px-1 text-faint transition hover:bg-hover hover:text-ink"
        onClick={() => setOpen(!isOpen)}
      >
        <span
          aria-hidden
          className="grid size-6 place-items-center rounded-sm bg-accent/20 text-3xs font-semibold text-accent-text"
        >
          <Initials />
        </span>
        <ChevronDown size={14} aria-hidden className={`hidden transition sm:block ${isOpen ? 'rotate-180' : ''}`} />
      </button>
      {isOpen && (
        <AnchoredMenu
          data-user-menu-dropdown
          label={t('sidebar.userMenu')}
          anchorRef={trigger}
          place={place}
          onClose={() => setOpen(false)}
          className="w-48"
        >
          <AccountHeading />
          <hr className="quillon-menu-line" />
          {user?.isSuperAdmin && (
            <AnchoredMenuItem
              icon={<ShieldCheck />}
              label={t('sidebar.superAdmin')}
              onPick={pick(() => navigate('/super-admin'))}
            />
          )}
          <AnchoredMenuItem
            icon={<Settings />}
            label={t('sidebar.settings')}
            onPick={pick(() => navigate('/settings'))}
          />
          <hr className="quillon-menu-line" />
          <AnchoredMenuItem icon={<LogOut />} label={t('sidebar.logout')} onPick={pick(logout)} />
        </AnchoredMenu>
      )}
    </>
  )
}
