/** A node of the rich-text editor's document. */
export interface EditorNode {
  type: string
  attrs?: Record<string, unknown>
  content?: EditorNode[]
  marks?: { type: string; attrs?: Record<string, unknown> }[]
  text?: string
}

const childrenOf = ({ content }: EditorNode) => content ?? []

/** What markdown would read as a sign of its own; everything else stays as it was typed. */
const SIGNS = /\\(?=[!-/:-@[-`{-~])|`|\*(?=\S)|(?<=\S)\*|(?<!\w)_|_(?!\w)|~~|\[(?=[^\]]{0,999}\]\()|<(?=[a-z/!])/gi
const escaped = (text: string) =>
  text
    .replace(SIGNS, String.raw`\$&`)
    .replace(/^(#{1,6}|[>+-]|\d+\.)(?=\s)/, (sign) =>
      /^\d/.test(sign) ? sign.replace('.', String.raw`\.`) : `\\${sign}`,
    )

const AROUND: Record<string, string> = { bold: '**', italic: '*', strike: '~~' }

function textOf({ text = '', marks = [] }: EditorNode): string {
  const isCode = marks.some(({ type }) => type === 'code')
  const [, before = '', words = '', after = ''] = /^(\s*)(.*?)(\s*)$/s.exec(text) ?? []
  if (!words) return text
  // A mark that begins or ends with a space is none.
  let marked = isCode ? `\`${words}\`` : escaped(words)
  for (const { type } of marks) if (AROUND[type]) marked = AROUND[type] + marked + AROUND[type]
  const link = marks.find(({ type }) => type === 'link')?.attrs?.['href']
  return before + (typeof link === 'string' ? `[${marked}](${link})` : marked) + after
}

const inline = (node: EditorNode): string =>
  childrenOf(node)
    .map((child) => (child.type === 'text' ? textOf(child) : child.type === 'hardBreak' ? '\n' : inline(child)))
    .join('')

const plainText = (node: EditorNode): string => node.text ?? childrenOf(node).map(plainText).join('')

const blocks = (node: EditorNode, separator: string) =>
  childrenOf(node)
    .map((child) => serializeEditorNode(child))
    .filter(Boolean)
    .join(separator)

/** Further lines stand below the words of the first, or they would not belong to the item. */
function item(node: EditorNode, marker: string) {
  const indent = ' '.repeat(marker.startsWith('-') ? 2 : marker.length + 1)
  return `${marker} ${serializeEditorNode(node).replaceAll('\n', `\n${indent}`)}`.trimEnd()
}
const list = (node: EditorNode, marker: (child: EditorNode, at: number) => string) =>
  childrenOf(node)
    .map((child, at) => item(child, marker(child, at)))
    .join('\n')

export function serializeEditorNode(node: EditorNode): string {
  const { type, attrs = {} } = node
  switch (type) {
    case 'doc':
      return blocks(node, '\n\n')
    case 'heading': {
      const level = typeof attrs['level'] === 'number' ? Math.min(6, Math.max(1, attrs['level'])) : 1
      return `${'#'.repeat(level)} ${inline(node).trim()}`.trimEnd()
    }
    case 'bulletList':
      return list(node, () => '-')
    case 'orderedList': {
      const start = typeof attrs['start'] === 'number' ? attrs['start'] : 1
      return list(node, (_, at) => `${start + at}.`)
    }
    case 'taskList':
      return list(node, (child) => (child.attrs?.['checked'] === true ? '- [x]' : '- [ ]'))
    case 'listItem':
    case 'taskItem':
      return blocks(node, '\n')
    case 'blockquote':
      return blocks(node, '\n\n').replace(/^(.*)$/gm, (line) => (line ? `> ${line}` : '>'))
    case 'codeBlock': {
      const language = typeof attrs['language'] === 'string' ? attrs['language'] : ''
      return `\`\`\`${language}\n${plainText(node)}\n\`\`\``
    }
    case 'horizontalRule':
      return '---'
    default:
      return inline(node).trimEnd()
  }
}

/** The markdown of a document as the rich-text editor stores it; throws on a text that is none. */
export const editorJsonToMarkdown = (json: string) => serializeEditorNode(JSON.parse(json) as EditorNode)
