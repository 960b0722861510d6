import type { LucideIcon } from 'lucide-react'
import { hueStyle, type Hue } from '../../../ui/format/hues.ts'

/** Tells at the head of a panel what kind of thing it shows. */
export const PanelMark = ({ icon: Icon, hue }: { icon: LucideIcon; hue: Hue }) => (
  <span
    style={hueStyle(hue)}
    className="grid size-10 shrink-0 place-items-center rounded-lg bg-(--hue)/12 text-(--hue)"
  >
    <Icon size={20} aria-hidden />
  </span>
)
