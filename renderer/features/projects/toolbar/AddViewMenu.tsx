/*
 * Draws the plus button beside the tabs and, while it is open, a menu anchored to it. The menu
 * offers the views without a tab and, where the caller gives `onCreate`, a new one. Each pick runs
 * through one wrapper that puts the menu away before the caller's action starts.
 */
import { Plus } from 'lucide-react'
import { useRef, useState } from 'react'
import type { ScopeView } from '../../../api/scopes.ts'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { AnchoredMenu } from '../../../ui/menu/AnchoredMenu.tsx'
import { AnchoredMenuItem } from '../../../ui/menu/AnchoredMenuItem.tsx'
import { viewTabIcon } from './ViewTab.tsx'

interface Props {
  closed: readonly ScopeView[]
  onOpen(viewId: string): void
  onCreate: (() => void) | undefined
}

/** Opens a view that has no tab, or makes a new one. */
export function AddViewMenu({ closed, onOpen, onCreate }: Props) {
  const t = useText()
  const button = useRef<HTMLButtonElement>(null)
  const [isOpen, setOpen] = useState(false)
  // With nothing to open and nothing to create there is no button at all. This has to stay below
  // the hooks, which React needs in the same order on every render.
  if (!closed.length && !onCreate) return null
  // Returns a handler and runs nothing yet. The button outlives the menu, so it takes the focus
  // before the menu goes, and the action comes last.
  const pick = (action: () => void) => () => {
    // Where the focus is when a dialog opens, it returns to.
    button.current?.focus()
    setOpen(false)
    action()
  }
  return (
    <>
      <IconButton
        ref={button}
        icon={<Plus className={`transition-transform ${isOpen ? 'rotate-45' : ''}`} />}
        label={t('toolbar.addView')}
        size="sm"
        tooltipPosition="bottom"
        className="mb-0.5 ml-1"
        aria-haspopup="menu"
        aria-expanded={isOpen}
        onClick={() => setOpen(!isOpen)}
      />
      {isOpen && (
        <AnchoredMenu
          label={t('toolbar.addView')}
          anchorRef={button}
          className="max-w-80 min-w-45"
          onClose={() => setOpen(false)}
        >
          {closed.length > 0 && (
            <div role="presentation" className="quillon-menu-label">
              {t('toolbar.openView')}
            </div>
          )}
          {closed.map(({ id, name, type }) => (
            <AnchoredMenuItem key={id} label={name} icon={viewTabIcon(type)} onPick={pick(() => onOpen(id))} />
          ))}
          {closed.length > 0 && onCreate && <hr className="quillon-menu-line" />}
          {onCreate && <AnchoredMenuItem label={t('toolbar.newView')} icon={<Plus />} onPick={pick(onCreate)} />}
        </AnchoredMenu>
      )}
    </>
  )
}
