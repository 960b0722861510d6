/*
 * Turns the words before the caret into a suggestion menu. `follow` keeps their possible readings
 * and a place on the screen, and `draw` looks up the items anew at each render, so mentions that
 * load later can still fill an open menu. A choice closes the menu and hands `typed.length` to the
 * insertion, along with the word or token.
 */
import type { Editor } from '@tiptap/core'
import { useState } from 'react'
import type { MentionSource } from '../../../contexts/mention-data.ts'
import { useText } from '../../../core/i18n.ts'
import type { MentionItem } from '../../../ui/editor/mentions/item.ts'
import MentionMenu from '../../../ui/editor/mentions/MentionMenu.tsx'
import { toPlainReferenceText } from '../../../ui/editor/mentions/reference-text.ts'
import { insertToken, insertWord, textBeforeCaret } from './document.ts'
import { itemsFor, readTyped, type Typed } from './typed.ts'

interface Open {
  readings: Typed[]
  /** Below the whole box, so that the menu never covers what is written. */
  position: { top: number; left: number; lineHeight: number }
}

/** What can be named where the caret is: people after "@", everything else after "#", one kind after "/". */
export function useMenu(mentions: MentionSource) {
  const t = useText()
  const [open, setOpen] = useState<Open | null>(null)
  const close = () => setOpen(null)

  /** After each change of the text; a step of the caret alone opens nothing. */
  const follow = (editor: Editor, isTyping: boolean) => {
    if (!isTyping && !open) return
    // Without focus there are no readings, so the menu closes.
    const before = editor.view.hasFocus() ? textBeforeCaret(editor) : null
    const readings = before === null ? [] : readTyped(before)
    if (!readings.length) return close()
    if (readings.some(({ trigger, command }) => trigger === '#' || (command && command !== 'member')))
      void mentions.load('#')
    const { top, left, height } = editor.view.dom.getBoundingClientRect()
    // A box at top 600 with height 80 puts the menu at 684.
    setOpen({ readings, position: { top: top + height + 4, left, lineHeight: height } })
  }

  const draw = (editor: Editor) => {
    const found = (open?.readings ?? []).map((typed) => ({ typed, items: itemsFor(typed, mentions.data, t) }))
    // The first reading with items wins, so their order is their rank. With no items nothing is
    // drawn, yet `open` stays set.
    const shown = found.find(({ items }) => items.length > 0)
    if (!open || !shown) return null
    const { typed, items } = shown
    const choose = (item: MentionItem) => {
      // Closing comes first: if the insertion calls `follow`, the menu that it opens is not closed
      // again.
      close()
      if (item.category === 'command') insertWord(editor, `/${item.command} `, typed.length)
      else insertToken(editor, toPlainReferenceText(item), typed.length)
    }
    return (
      <MentionMenu
        key={typed.trigger + (typed.command ?? '')}
        items={items}
        position={open.position}
        trigger={typed.trigger}
        query={typed.query}
        onSelect={choose}
        onClose={close}
        {...(typed.command && { onRootBack: () => insertWord(editor, '/', typed.length) })}
      />
    )
  }
  return { follow, close, draw }
}
