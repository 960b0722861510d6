import { Lexer, Marked, type Token, type Tokens, type TokensList } from 'marked'

/** Each sign of emphasis is compared with all that follows in its paragraph: in one as long, that takes seconds. */
const LONGEST_EMPHASIZED = 5000
/** In a word, each sign may begin an address of mail, for which the parser reads to the word's end. Keys are as long. */
const ENDLESS_WORD = /^[^\s\u3000-\uffff]{1000}/
/** A signed address can be as long, and stays a link. */
const UP_TO_ADDRESS = /^.[^\s\u3000-\uffff]*?(?=https?:\/\/|[\s\u3000-\uffff]|$)/

const skipIfLong = (rest: string, paragraph: string) =>
  paragraph.length > LONGEST_EMPHASIZED || ENDLESS_WORD.test(rest) ? undefined : false

function inlineText(rest: string): Tokens.Text | false {
  const raw = ENDLESS_WORD.test(rest) && UP_TO_ADDRESS.exec(rest)?.[0]
  return raw ? { type: 'text', raw, text: raw, escaped: false } : false
}

/** Reads markdown for everything that shows it or lets people change it. */
export const parser = new Marked({
  gfm: true,
  breaks: true,
  async: false,
  tokenizer: { emStrong: skipIfLong, del: skipIfLong, inlineText },
})

/** The addresses that a text defines apart from where it uses them. */
export type Definitions = TokensList['links']

/** The parts of a text, in which the given definitions hold beside its own. */
export function partsOf(
  markdown: string,
  definitions: Definitions = {},
): { tokens: Token[]; definitions: Definitions } {
  const lexer = new Lexer(parser.defaults)
  Object.assign(lexer.tokens.links, definitions)
  const tokens = lexer.lex(markdown)
  return { tokens, definitions: tokens.links }
}
