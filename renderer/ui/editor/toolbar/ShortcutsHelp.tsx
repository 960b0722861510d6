/*
 * Lists the editor's keyboard shortcuts in a small panel with a close button. A fixed table pairs
 * each key combination with the key of its translated description, and the panel renders one row
 * for each pair.
 */
import { X } from 'lucide-react'
import { useLanguage, useText } from '../../../core/i18n.ts'
import type { TextKey } from '../../../core/texts.ts'
import { keyNames } from '../../format/key-names.ts'
import { ToolbarButton } from './ToolbarButton.tsx'

/**
 * This only describes shortcuts and binds none, so it has to be changed along with the bindings.
 * The first part also serves as React's `key` for the row and must therefore be unique. It is
 * written in one neutral form; `keyNames` turns it into what is shown for the language.
 */
const SHORTCUTS: [keys: string, label: TextKey][] = [
  ['Ctrl+B', 'editorToolbar.shortcut.bold'],
  ['Ctrl+I', 'editorToolbar.shortcut.italic'],
  ['Ctrl+E', 'editorToolbar.shortcut.inlineCode'],
  ['Ctrl+Shift+X', 'editorToolbar.shortcut.strikethrough'],
  ['Ctrl+Z', 'editorToolbar.shortcut.undo'],
  ['Ctrl+Y', 'editorToolbar.shortcut.redo'],
  ['/', 'editorToolbar.shortcut.blockCommands'],
  ['@', 'editorToolbar.shortcut.mention'],
  ['#', 'editorToolbar.shortcut.linkTaskProject'],
  ['Alt+F10', 'editorToolbar.shortcut.floatingTools'],
  ['Enter ×2', 'editorToolbar.shortcut.exitBlock'],
  ['Backspace', 'editorToolbar.shortcut.deleteEmptyBlock'],
]

/**
 * Whether it is open is the caller's state: the button only reports the wish to close.
 */
export function ShortcutsHelp({ onClose }: { onClose(): void }) {
  const t = useText()
  const language = useLanguage()
  return (
    <div className="flex w-64 flex-col gap-1.5">
      <div className="flex items-center justify-between">
        <h3 className="text-xs font-semibold">{t('editorToolbar.shortcuts')}</h3>
        <ToolbarButton icon={X} label={t('common.close')} onClick={onClose} />
      </div>
      <dl className="flex flex-col gap-1.5 text-xs">
        {SHORTCUTS.map(([keys, label]) => (
          <div key={keys} className="flex items-center justify-between gap-3">
            <dt className="text-muted">{t(label)}</dt>
            <dd>
              <kbd className="rounded-xs border border-line-strong bg-hover px-1.5 font-mono text-2xs whitespace-nowrap">
                {keyNames(keys, language)}
              </kbd>
            </dd>
          </div>
        ))}
      </dl>
    </div>
  )
}
