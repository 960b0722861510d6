/** The rich text of a mail as it is stored: the editor's own document as JSON. */
interface Node {
  type: string
  text?: string
  content?: Node[]
}

const documentOf = (content: Node[]): Node => ({ type: 'doc', content })
export const EMPTY_MAIL_BODY_JSON = JSON.stringify(documentOf([{ type: 'paragraph' }]))

const paragraphOf = (text: string): Node => ({ type: 'paragraph', ...(text && { content: [{ type: 'text', text }] }) })

/** A paragraph a line. */
export const textToMailBodyJson = (text: string) => JSON.stringify(documentOf(text.split('\n').map(paragraphOf)))

function parse(json: string): unknown {
  try {
    return JSON.parse(json)
  } catch {
    return undefined
  }
}

/** A stored body as a document. What is no document is shown as the text that it is. */
export function parseMailBodyDocument(text: string): Node {
  if (!text.trim()) return documentOf([{ type: 'paragraph' }])
  const document = parse(text) as Partial<Node> | null | undefined
  return document?.type === 'doc' ? (document as Node) : documentOf([paragraphOf(text)])
}

/** What the editor opens with: a draft or template that has only a text shows it. */
export const shownBodyOf = ({ bodyJson, bodyText }: { bodyJson?: string | null; bodyText: string }) =>
  bodyJson?.trim() ? bodyJson : bodyText ? textToMailBodyJson(bodyText) : EMPTY_MAIL_BODY_JSON
