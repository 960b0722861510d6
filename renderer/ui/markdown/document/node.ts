/** A node of the rich-text editor's document, as it is stored. */
export interface EditorNode {
  type: string
  attrs?: Record<string, unknown>
  content?: EditorNode[]
  marks?: EditorMark[]
  text?: string
}

export interface EditorMark {
  type: string
  attrs?: Record<string, unknown>
}

/** A text that the editor has no nodes for stands in one of these, to the letter. */
export const SOURCE_BLOCK = 'sourceBlock'
export const SOURCE_INLINE = 'sourceInline'

export const textNodes = (text: string, marks: EditorMark[] = []): EditorNode[] =>
  text ? [{ type: 'text', text, ...(marks.length > 0 && { marks }) }] : []

export const stringOr = <Other>(value: unknown, other: Other) => (typeof value === 'string' ? value : other)
