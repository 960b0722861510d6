import { SquareKanban, X } from 'lucide-react'
import type { MouseEvent, ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'
import { ViewIcon } from '../../../shell/views/icons.tsx'
import type { ContextReference } from '../../../ui/menu/reference-menu.ts'
import { isContextMenuKey } from '../../../ui/menu/keyboard.ts'
import { isNativeMenuTarget, referenceAttributes } from '../../../ui/references/references.ts'

export interface MenuPlace {
  point: { x: number; y: number }
  /** Gets the focus back. */
  trigger: HTMLElement
}

interface Props {
  /** By which the list of tabs names it as its own. */
  id: string
  name: string
  icon: ReactNode
  isCurrent: boolean
  /** The one tab stop of the line. */
  isStop: boolean
  reference: ContextReference
  closeLabel: string
  /** Takes the place of the name. */
  nameField?: ReactNode
  onSelect(): void
  onClose(): void
  onMenu?(place: MenuPlace): void
}

/** An open view or file: joined to what it shows while it is in front. */
export function ViewTab({ id, name, icon, isCurrent, isStop, reference, closeLabel, nameField, ...on }: Props) {
  const openMenu = (event: MouseEvent<HTMLElement>) => {
    if (!on.onMenu || isNativeMenuTarget(event.target as Element)) return
    event.preventDefault()
    const trigger = event.currentTarget.querySelector<HTMLElement>('[role="tab"]')!
    on.onMenu({ point: { x: event.clientX, y: event.clientY }, trigger })
  }
  return (
    <div
      role="presentation"
      className={`group -mb-px flex h-8 shrink-0 items-center rounded-t-md border border-b-0 ${isCurrent ? 'border-line bg-floor text-ink' : 'border-transparent text-muted hover:text-ink'}`}
      onContextMenu={openMenu}
      onKeyDown={(event) => {
        if (nameField || !on.onMenu || !isContextMenuKey(event)) return
        event.preventDefault()
        const { left, bottom } = event.currentTarget.getBoundingClientRect()
        on.onMenu({ point: { x: left, y: bottom }, trigger: event.target as HTMLElement })
      }}
      {...referenceAttributes(reference)}
    >
      {nameField ? (
        <div className="flex items-center gap-2 px-3 [&>svg]:size-3.5">
          {icon}
          <div className="w-20">{nameField}</div>
        </div>
      ) : (
        <>
          <button
            id={id}
            type="button"
            role="tab"
            aria-selected={isCurrent}
            tabIndex={isStop ? 0 : -1}
            className={`flex h-full items-center gap-2 pr-1 pl-3 whitespace-nowrap -outline-offset-2 [&>svg]:size-3.5 [&>svg]:shrink-0 ${isCurrent ? 'font-medium' : ''}`}
            onClick={on.onSelect}
            onKeyDown={(event) => {
              if (event.key === 'Delete') on.onClose()
            }}
          >
            {icon}
            <span className="max-w-48 truncate">{name}</span>
          </button>
          <button
            type="button"
            aria-label={closeLabel}
            tabIndex={isStop ? 0 : -1}
            className={`mr-1.5 grid size-5 place-items-center rounded-sm text-faint -outline-offset-2 hover:bg-press hover:text-ink focus-visible:opacity-100 pointer-coarse:opacity-100 ${isCurrent ? '' : 'opacity-0 group-hover:opacity-100'}`}
            onClick={on.onClose}
          >
            <X size={12} aria-hidden />
          </button>
        </>
      )}
    </div>
  )
}

export const viewTabIcon = (type: string) => <ViewIcon type={type} other={SquareKanban} aria-hidden />

export const useCloseLabel = () => {
  const t = useText()
  return (name: string) => t('toolbar.closeTabNamed', { name })
}
