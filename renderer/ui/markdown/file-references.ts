/** Recognizes paths of repository files in what people and agents write. */

const FILE_REFERENCE_EXTENSIONS =
  'ts tsx js jsx mts cts mjs cjs json md mdx css scss sass less htm html vue svelte astro py rs go java kt swift rb ' +
  'php sql yml yaml toml ini env prisma sh bash zsh fish svg txt csv xml lock dart cpp cxx cc h hpp cs proto ipynb ' +
  'graphql gql wasm zig nim lua r jl ex exs tf hcl nix cmake mk gradle properties conf cfg plist'

const KNOWN_EXTENSION = new RegExp(`\\.(?:${FILE_REFERENCE_EXTENSIONS.replaceAll(' ', '|')})$`, 'i')
const BUILD_FILES = new Set([
  'dockerfile',
  'makefile',
  'procfile',
  'gemfile',
  'rakefile',
  'cargo.toml',
  'go.mod',
  'go.sum',
])

const PREFIXES = String.raw`(?:\[authorized-repo\]\/+)?(?:\.\/)?(?:@\/)?`
const EXTENSION = String.raw`\.[a-zA-Z0-9]{1,12}`
const PLACE = String.raw`(?::\d+(?::\d+)?|#L?\d+(?:-L?\d+)?)?`
/** A path begins where no other one could have begun before it: trying every letter takes seconds on a long word. */
const PATH_START = String.raw`(?<![\w.@-])(?<![\w.@-]\/)`
const FILE_PATH_PATTERN = new RegExp(
  String.raw`${PATH_START}${PREFIXES}(?:[\w.-]+\/)+[\w.@-]+${EXTENSION}${PLACE}`,
  'g',
)
const FILE_NAME_PATTERN = new RegExp(String.raw`(?<![\w./@-])${PREFIXES}[\w.-]+${EXTENSION}${PLACE}(?![\w./@-])`, 'g')

/** No path is as long: what is are keys, pictures and other data. */
const LONG_WORD = /(?<!\S)\S{2000}/

const unquoted = (text: string) =>
  text
    .trim()
    .replace(/^['"`]+/, '')
    .replace(/['"`]+$/, '')

function decoded(text: string) {
  try {
    return decodeURIComponent(text)
  } catch {
    return text
  }
}

/** The bare path of a reference: without quotes, prefixes and the place in the file. */
export const normalizeFileReferencePath = (text: string) =>
  decoded(unquoted(text))
    .replace(/^\[authorized-repo\]\/*/, '')
    .replace(/^@\//, '')
    .replace(/#L?\d+(?:-L?\d+)?$/i, '')
    .replace(/:\d+(?::\d+)?$/, '')
    .replace(/^\.\//, '')

export const getPathBaseName = (path: string) => path.replace(/\/+$/, '').split('/').at(-1)!

export function isFileReference(text: string): boolean {
  const reference = unquoted(text)
  if (!reference || reference.length > 260 || /\s/.test(reference)) return false
  if (/^(?:https?|mailto|data):/i.test(reference) || reference.includes('://')) return false
  const path = normalizeFileReferencePath(reference)
  if (!path || path.includes('..')) return false
  if (KNOWN_EXTENSION.test(path)) return true
  const name = path.split(/[/\\]/).at(-1)!
  return BUILD_FILES.has(name.toLowerCase()) || (/[/\\]/.test(path) && /\.[a-zA-Z0-9]{1,12}$/.test(name))
}

export interface TextPiece {
  text: string
  isReference: boolean
}

function splitBy(text: string, pattern: RegExp, isWanted: (match: string) => boolean): TextPiece[] {
  const pieces: TextPiece[] = []
  let end = 0
  for (const { 0: match, index } of text.matchAll(pattern)) {
    if (!isWanted(match)) continue
    pieces.push({ text: text.slice(end, index), isReference: false }, { text: match, isReference: true })
    end = index + match.length
  }
  pieces.push({ text: text.slice(end), isReference: false })
  return pieces
}

const isBareName = (match: string) => isFileReference(match) && KNOWN_EXTENSION.test(normalizeFileReferencePath(match))

/** A text in pieces: paths first, then the names that stand alone between them. */
export function splitFileReferences(text: string): TextPiece[] {
  if (LONG_WORD.test(text)) return [{ text, isReference: false }]
  return splitBy(text, FILE_PATH_PATTERN, isFileReference)
    .flatMap((piece) => (piece.isReference ? piece : splitBy(piece.text, FILE_NAME_PATTERN, isBareName)))
    .filter((piece) => piece.text)
}
