/*
 * Cuts source text into lines of styled pieces with lowlight. The language is settled first, then
 * the highlighter's tree is flattened, with class names handed down from element to text. Where no
 * language is found, plain lines of the same shape come back, so a caller draws both results
 * alike.
 */
import { common, createLowlight } from 'lowlight'

export interface CodePiece {
  text: string
  /** Says what it is in its language: `hljs-string`. */
  look?: string
}

const lowlight = createLowlight(common)
/** Guessing the language of a whole file takes seconds. */
const GUESSED_CHARS = 4000

type Tree = ReturnType<typeof lowlight.highlight>
type Node = Tree['children'][number]

/**
 * A name that lowlight has not registered is treated like no name: the language is guessed from
 * the start of the text.
 */
const languageOf = (code: string, language: string | undefined) =>
  language && lowlight.registered(language)
    ? language
    : lowlight.highlightAuto(code.slice(0, GUESSED_CHARS)).data?.language

/** The lines of a file, in coloured pieces. */
export function highlightCode(code: string, language: string | undefined): CodePiece[][] {
  const lines: CodePiece[][] = [[]]
  const add = (nodes: readonly Node[], look: string | undefined) => {
    for (const node of nodes) {
      if (node.type === 'element') {
        const names = node.properties['className']
        // A nested element's own classes replace the outer look; without a class list it inherits
        // that look.
        add(node.children as Node[], Array.isArray(names) ? names.join(' ') : look)
      } else if (node.type === 'text')
        for (const [at, text] of node.value.split('\n').entries()) {
          // Lines open at newlines alone, so a block comment over two lines keeps its look on
          // both. `a\n\nb` gives three lines, the middle one an empty list.
          if (at > 0) lines.push([])
          if (text) lines.at(-1)!.push({ text, ...(look && { look }) })
        }
    }
  }
  const known = languageOf(code, language)
  if (known) add(lowlight.highlight(known, code).children, undefined)
  else return plainLines(code)
  return lines
}

export const plainLines = (code: string): CodePiece[][] => code.split('\n').map((text) => (text ? [{ text }] : []))
