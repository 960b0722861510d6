import type { ReactNode } from 'react'
import { ActionItem } from './MenuItem.tsx'

interface Props {
  label: string
  icon?: ReactNode
  /** One choice of several, and whether it is the one. */
  chosen?: boolean
  danger?: boolean
  /** A count or a key at the end of the line. */
  hint?: string | undefined
  onPick(): void
}

/** An entry of an `AnchoredMenu`. */
export const AnchoredMenuItem = ({ label, icon, chosen, danger = false, hint, onPick }: Props) => (
  <ActionItem
    entry={{
      id: label,
      label,
      icon,
      danger,
      onSelect: onPick,
      ...(chosen !== undefined && { radio: true, checked: chosen }),
      ...(hint && { shortcut: hint }),
    }}
    onPick={onPick}
    onPointerEnter={() => {}}
  />
)
