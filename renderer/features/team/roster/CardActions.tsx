/*
 * Turns a press on the button of a card into the point at which its menu should open. It draws no
 * menu itself; the parent does that.
 */
import { Ellipsis } from 'lucide-react'
import type { MouseEvent } from 'react'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'

export interface MenuPoint {
  x: number
  y: number
}

/**
 * In pixels, and has to agree with the width at which the menu is drawn, or the right edges don't
 * meet.
 */
const MENU_WIDTH = 224

/** Opens the menu of a card, below its own right edge. */
export function CardActions({ name, onOpen }: { name: string; onOpen(point: MenuPoint): void }) {
  const t = useText()
  return (
    <IconButton
      size="sm"
      icon={<Ellipsis />}
      label={t('team.context.actionsOf', { name })}
      tooltip={t('team.context.actions')}
      aria-haspopup="menu"
      className="-mt-1 -mr-1.5"
      onClick={(event: MouseEvent<HTMLButtonElement>) => {
        // The card around it opens the agent on a click, which this press must not set off.
        event.stopPropagation()
        const { right, bottom } = event.currentTarget.getBoundingClientRect()
        // For a button ending at 1000 across and 300 down, the menu starts at 776 and 306.
        onOpen({ x: right - MENU_WIDTH, y: bottom + 6 })
      }}
    />
  )
}
