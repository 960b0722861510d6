/*
 * Draws the editor's small buttons and turns format names into such buttons. `FormatButtons` looks
 * each name up in `FORMATS` and renders it with the component it is given, so that the toolbar and
 * the floating menus share one set of formats.
 */
import type { Editor } from '@tiptap/core'
import type { LucideIcon } from 'lucide-react'
import type { ComponentProps } from 'react'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../IconButton.tsx'
import { FORMATS, type FormatName } from './formats.ts'

interface Props extends Omit<ComponentProps<typeof IconButton>, 'icon' | 'selected' | 'size'> {
  icon: LucideIcon
  active?: boolean
  /** As high as other small buttons; in the toolbar they are lower, so that it stays one line. */
  isLarge?: boolean
}

/**
 * Without `active`, no `selected` is passed at all: a plain action such as undo is then different
 * from a switch that is off.
 */
export const ToolbarButton = ({ icon: Icon, active, isLarge = false, className = '', ...props }: Props) => (
  <IconButton
    {...props}
    size="sm"
    icon={<Icon aria-hidden />}
    className={`${isLarge ? '' : 'size-6!'} ${className}`}
    {...(active !== undefined && { selected: active })}
  />
)

/** In the menus that float over the text. */
export const BubbleMenuButton = (props: Props) => <ToolbarButton {...props} isLarge />

export const Separator = () => <i aria-hidden className="mx-1 h-4 w-px shrink-0 bg-line-strong" />

interface FormatProps {
  editor: Editor
  /**
   * Their order is the order of the buttons.
   */
  names: FormatName[]
  /**
   * Worked out by the caller, which also has to render again when it changes; nothing here
   * subscribes to the editor.
   */
  on: Record<FormatName, boolean>
  as: typeof ToolbarButton
}

export function FormatButtons({ editor, names, on, as: Button }: FormatProps) {
  const t = useText()
  return names.map((name) => (
    <Button
      key={name}
      icon={FORMATS[name].icon}
      label={t(FORMATS[name].label)}
      active={on[name]}
      onClick={() => FORMATS[name].toggle(editor.chain().focus()).run()}
    />
  ))
}
