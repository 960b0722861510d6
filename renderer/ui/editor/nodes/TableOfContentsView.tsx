/*
 * Draws a list of the document's headings within the document and scrolls to one when it is
 * pressed. The list is not stored: it is read from the editor's state, and only the depth is an
 * attribute of the node. Choosing a depth writes that attribute, which comes back through `node`
 * and narrows or widens the list.
 */
import type { Editor } from '@tiptap/core'
import { NodeViewWrapper, useEditorState, type NodeViewProps } from '@tiptap/react'
import { useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { scrollToHeading } from './scroll-to-heading.ts'

interface Entry {
  level: number
  text: string
  /**
   * Position just before the heading; no two headings share it, so it also serves as key in the
   * list.
   */
  at: number
}

/**
 * Walks the document in reading order. With `maxLevel` 2, headings of level 1 and 2 are taken and
 * level 3 is left out. A heading without words stays in, with an empty text that the view replaces
 * by a label.
 */
function headingsIn({ state }: Editor, maxLevel: number) {
  const entries: Entry[] = []
  state.doc.descendants((node, at) => {
    const level = Number(node.attrs['level'])
    if (node.type.name === 'heading' && level <= maxLevel) entries.push({ level, text: node.textContent.trim(), at })
    // A text block holds no further headings and need not be entered; containers such as quotes
    // are entered, so a heading inside them is found too.
    return !node.isTextblock
  })
  return entries
}

/**
 * 1 gives `H1`, 3 gives `H1–H3`.
 */
const rangeOf = (maxLevel: number) => (maxLevel === 1 ? 'H1' : `H1–H${maxLevel}`)

export function TableOfContentsView({ editor, node, updateAttributes }: NodeViewProps) {
  const t = useText()
  const [isChoosing, setChoosing] = useState(false)
  const maxLevel = Number(node.attrs['maxLevel'])
  const entries = useEditorState({ editor, selector: ({ editor: at }) => headingsIn(at, maxLevel) })
  const BUTTON = 'rounded-sm px-1.5 py-0.5 text-2xs text-muted hover:bg-hover hover:text-ink'
  return (
    <NodeViewWrapper
      contentEditable={false}
      className="my-3 rounded-lg border border-line bg-surface p-3 text-sm select-none"
    >
      <div className="flex items-center justify-between gap-2">
        <span className="font-semibold">{t('documents.toc.title')}</span>
        {editor.isEditable && (
          <button type="button" aria-expanded={isChoosing} className={BUTTON} onClick={() => setChoosing(!isChoosing)}>
            H1–H{maxLevel}
          </button>
        )}
      </div>
      {isChoosing && (
        <div className="mt-1 flex items-center gap-1 text-xs text-muted">
          {t('documents.toc.depth')}
          {[1, 2, 3].map((level) => (
            <button
              key={level}
              type="button"
              aria-pressed={level === maxLevel}
              className={`${BUTTON} ${level === maxLevel ? 'bg-press text-ink' : ''}`}
              onClick={() => {
                // Goes into the document as a change, so the depth is kept with the text.
                updateAttributes({ maxLevel: level })
                setChoosing(false)
              }}
            >
              {rangeOf(level)}
            </button>
          ))}
        </div>
      )}
      {entries.length === 0 && <p className="mt-1 text-xs text-muted">{t('documents.toc.empty')}</p>}
      {entries.length > 0 && (
        <ul className="m-0! mt-1! list-none! p-0!">
          {entries.map(({ level, text, at }) => (
            <li key={at} className="m-0!">
              <button
                type="button"
                className="w-full truncate rounded-sm py-1 pr-2 text-left text-muted hover:bg-hover hover:text-ink"
                style={{ paddingLeft: (level - 1) * 16 + 8 }}
                onClick={() => scrollToHeading(editor, at)}
              >
                {text || t('documents.toc.untitled')}
              </button>
            </li>
          ))}
        </ul>
      )}
    </NodeViewWrapper>
  )
}
