/*
 * Opens a menu when `/`, `@` or `#` is typed, follows the text up to the cursor as its query, and
 * replaces sign and query by the choice. A plugin hears the sign before it enters the document;
 * editor events then update the query or end the menu. One state holds the open menu, so there is
 * at most one, and Escape or the loss of focus clears it.
 */
import type { Editor } from '@tiptap/core'
import { Plugin, PluginKey } from '@tiptap/pm/state'
import { useEffect, useEffectEvent, useState } from 'react'
import type { MentionSource } from '../../../contexts/mention-data.ts'
import { getMentionCandidates } from '../mentions/candidates.ts'
import type { MentionItem } from '../mentions/item.ts'
import MentionMenu from '../mentions/MentionMenu.tsx'
import { buildReferenceHref, getMentionInsertLabel } from '../mentions/reference-text.ts'
import { imageCommand, SLASH_COMMANDS, type SlashCommand } from './blocks.ts'
import { SlashMenu } from './SlashMenu.tsx'
import { follow, menuFor, type TypedMenu } from './typed.ts'

const TYPED = new PluginKey('typedMenus')

interface Props {
  editor: Editor
  mentions: MentionSource | undefined
  onOpenMediaLibrary: (() => void) | undefined
  /** False as soon as the focus is neither in the text nor in one of its menus. */
  isFocused: boolean
}

/** The menus that open while one types: blocks after `/`, people after `@`, everything else after `#`. */
export function TypedMenus({ editor, mentions, onOpenMediaLibrary, isFocused }: Props) {
  const [menu, setMenu] = useState<TypedMenu | null>(null)
  // Set while rendering, so that the menu is not shown once more after the focus has left; the
  // check on `menu` keeps this from repeating.
  if (menu && !isFocused) setMenu(null)
  const close = () => setMenu(null)

  const onType = useEffectEvent((typed: string, at: number) => {
    // A sign typed while a menu is open does not open another.
    if (menu) return
    const opened = menuFor(editor, typed, at)
    if (!opened) return
    setMenu(opened)
    if (opened.trigger !== '/') void mentions?.load(opened.trigger)
  })
  useEffect(() => {
    const plugin = new Plugin({
      key: TYPED,
      // Hears of every sign, whatever puts it into the text: a key, a composed text, a keyboard on the screen.
      props: {
        handleTextInput(_view, from, _to, text) {
          onType(text, from)
          // False lets the editor insert the text as usual.
          return false
        },
      },
    })
    const update = () => setMenu((now) => now && follow(now, editor))
    // Put first, as another plugin that handles the text would keep this one from hearing it.
    editor.registerPlugin(plugin, (own, others) => [own, ...others])
    editor.on('update', update)
    editor.on('selectionUpdate', update)
    return () => {
      if (!editor.isDestroyed) editor.unregisterPlugin(TYPED)
      editor.off('update', update)
      editor.off('selectionUpdate', update)
    }
  }, [editor])

  const isOpen = menu !== null
  useEffect(() => {
    if (!isOpen) return
    const listener = (event: KeyboardEvent) => {
      if (event.key === 'Escape' && !event.isComposing) setMenu(null)
    }
    document.addEventListener('keydown', listener, { capture: true })
    return () => document.removeEventListener('keydown', listener, { capture: true })
  }, [isOpen])

  if (!menu) return null
  // Begins one before `start` to take the sign along: a sign at 10 gives start 11, and with `ta`
  // behind it the cursor is at 13, so 10 to 13 is removed.
  const typed = () => ({ from: menu.start - 1, to: editor.state.selection.from })
  if (menu.trigger === '/') {
    const choose = ({ command }: SlashCommand) => {
      // The typed text goes first, so that the command meets the block without it.
      editor.chain().focus().deleteRange(typed()).run()
      command(editor)
      close()
    }
    const commands = onOpenMediaLibrary ? [...SLASH_COMMANDS, imageCommand(onOpenMediaLibrary)] : SLASH_COMMANDS
    return <SlashMenu commands={commands} query={menu.query} anchor={menu.anchor} onSelect={choose} onClose={close} />
  }
  const choose = (item: MentionItem) => {
    const link = { type: 'link', attrs: { href: buildReferenceHref(item) } }
    editor
      .chain()
      .focus()
      .deleteRange(typed())
      .insertContent([
        { type: 'text', text: getMentionInsertLabel(item), marks: [link] },
        { type: 'text', text: ' ' },
      ])
      .run()
    close()
  }
  // Without candidates nothing is drawn, but the menu stays open, so deleting a letter can bring
  // it back.
  const items = getMentionCandidates(mentions?.data, menu.trigger, menu.query)
  return (
    items.length > 0 && (
      <MentionMenu
        items={items}
        position={menu.anchor}
        trigger={menu.trigger}
        query={menu.query}
        onSelect={choose}
        onClose={close}
      />
    )
  )
}
