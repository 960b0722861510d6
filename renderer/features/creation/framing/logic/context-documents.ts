/**
 * Turns files a person picks into the plain strings a brief keeps as its context documents, and
 * reads such strings back for display. Each file passes checks of format, own size and total size
 * before it is read; text is kept as shortened text, everything else as a data URL. Both get a
 * header line with the file name, which describeEntry later takes apart, so writer and reader of
 * that line have to change together.
 */
const TEXT_EXTENSIONS = [
  '.txt',
  '.md',
  '.csv',
  '.json',
  '.xml',
  '.yaml',
  '.yml',
  '.html',
  '.htm',
  '.log',
  '.ini',
  '.cfg',
  '.conf',
  '.toml',
  '.js',
  '.ts',
  '.py',
  '.rb',
  '.go',
  '.rs',
  '.java',
  '.sh',
  '.sql',
  '.graphql',
  '.env',
  '.properties',
]
const DOCUMENT_EXTENSIONS = ['.pdf', '.doc', '.docx']
/**
 * An .svg stands here and not among the texts, so it is kept as a data URL and can be shown as a
 * picture.
 */
const IMAGE_EXTENSIONS = ['.png', '.jpg', '.jpeg', '.gif', '.webp', '.svg', '.bmp']

export const CONTEXT_ACCEPTED_EXTENSIONS = [...TEXT_EXTENSIONS, ...DOCUMENT_EXTENSIONS, ...IMAGE_EXTENSIONS]
export const CONTEXT_MAX_DOCUMENTS = 100
export const CONTEXT_FILE_MAX_BYTES = 2 * 1024 * 1024
const CONTEXT_TOTAL_MAX_BYTES = 10 * 1024 * 1024
/**
 * Counts string length, not bytes, and the mark comes on top: a text of 8001 characters keeps 8000
 * and then gets the mark.
 */
const CONTEXT_TEXT_MAX_CHARS = 8000

const ACCEPTED_TYPES = new Set([
  'application/json',
  'application/pdf',
  'application/msword',
  'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
])
const TEXT_TYPES = new Set(['application/json', 'application/xml', 'text/xml'])

type Named = Pick<File, 'name' | 'type'>
/**
 * Only the name is lowered, so the endings have to be written in lower case.
 */
const endsWithAny = (name: string, endings: readonly string[]) =>
  endings.some((ending) => name.toLowerCase().endsWith(ending))

/**
 * Ending or type is enough: NOTES with the type text/plain passes, and so does a.md without any
 * type.
 */
const isAcceptedContextFile = ({ name, type }: Named) =>
  endsWithAny(name, CONTEXT_ACCEPTED_EXTENSIONS) || /^(?:text|image)\//.test(type) || ACCEPTED_TYPES.has(type)

const isTextContextFile = ({ name, type }: Named) =>
  endsWithAny(name, TEXT_EXTENSIONS) || type.startsWith('text/') || TEXT_TYPES.has(type)

/** The mark is for the model that reads it, whatever language the person speaks. */
export const truncateContextText = (text: string, limit = CONTEXT_TEXT_MAX_CHARS) =>
  text.length <= limit ? text : `${text.slice(0, limit)}\n\n[… contenu tronqué]`

const readFileAsDataUrl = (file: Blob) =>
  new Promise<string>((done, fail) => {
    // Wraps the callbacks of FileReader in a promise, so a failed read rejects and
    // readContextFiles can report it as readError.
    const reader = new FileReader()
    reader.onload = () => done(reader.result as string)
    reader.onerror = () => fail(reader.error ?? new Error('The file could not be read.'))
    reader.readAsDataURL(file)
  })

async function entryOfFile(file: File) {
  const content = isTextContextFile(file) ? truncateContextText(await file.text()) : await readFileAsDataUrl(file)
  return `── ${file.name} ──\n${content}`
}

/**
 * Counts UTF-8 bytes, which can be more than the length: 'é' has length 1 but takes 2 bytes.
 */
export const bytesOf = (text: string) => new Blob([text]).size

/** What an entry of the brief's documents is. */
export function describeEntry(entry: string) {
  // Without a line break end is -1; Math.max then makes the slice empty, so no label is found and
  // the whole entry counts as content.
  const end = entry.indexOf('\n')
  const label = /^── (.+) ──$/.exec(entry.slice(0, Math.max(0, end)))?.[1]
  // Content starts after the header's line break, or at 0 if there is no header, so a bare image
  // data URL is recognised too.
  const isImage = entry.startsWith('data:image/', label === undefined ? 0 : end + 1)
  return { label, size: bytesOf(entry), image: isImage ? entry.slice(label === undefined ? 0 : end + 1) : undefined }
}

const KINDS: Record<string, string> = {
  pdf: 'PDF',
  doc: 'Word',
  docx: 'Word',
  json: 'JSON',
  md: 'Markdown',
  csv: 'CSV',
  ...Object.fromEntries(IMAGE_EXTENSIONS.map((extension) => [extension.slice(1), 'Image'])),
  ...Object.fromEntries(['xml', 'html', 'htm'].map((extension) => [extension, 'HTML'])),
  ...Object.fromEntries(
    ['yaml', 'yml', 'toml', 'ini', 'cfg', 'conf', 'env', 'properties'].map((extension) => [extension, 'Config']),
  ),
  ...Object.fromEntries(
    ['js', 'ts', 'py', 'rb', 'go', 'rs', 'java', 'sh', 'sql', 'graphql'].map((extension) => [extension, 'Code']),
  ),
}

export function contextDocumentTypeLabel(label = '') {
  // A name without a dot is its own extension: 'NOTES' gives 'notes' and ends as 'Text'.
  // Object.hasOwn keeps a name such as 'a.constructor' from finding an inherited property.
  const extension = label.toLowerCase().split('.').at(-1) ?? ''
  return Object.hasOwn(KINDS, extension) ? KINDS[extension]! : 'Text'
}

export type Refusal = 'unsupportedFormat' | 'tooLarge' | 'totalLimitReached' | 'readError'

/** Reads as many files as there is room for, in their order, and says why others were left out. */
export async function readContextFiles(files: readonly File[], known: readonly string[]) {
  const entries: string[] = []
  const skipped: { name: string; reason: Refusal }[] = []
  // Documents already in the brief use up the same total as the new ones.
  let total = known.reduce((sum, entry) => sum + bytesOf(entry), 0)
  const read = async (file: File): Promise<Refusal | undefined> => {
    if (!isAcceptedContextFile(file)) return 'unsupportedFormat'
    if (file.size > CONTEXT_FILE_MAX_BYTES) return 'tooLarge'
    // Refuses this file alone: a smaller one after it may still fit.
    if (total + file.size > CONTEXT_TOTAL_MAX_BYTES) return 'totalLimitReached'
    try {
      const entry = await entryOfFile(file)
      entries.push(entry)
      // Adds what is really kept, header included, so a long text counts with its shortened form.
      // A failed read never gets here and takes no room.
      total += bytesOf(entry)
    } catch {
      return 'readError'
    }
    return undefined
  }
  // One file after the other, because each check needs the total left by those before it; reading
  // them at once would test them all against the same total.
  for (const file of files) {
    const reason = await read(file)
    if (reason) skipped.push({ name: file.name, reason })
  }
  return { entries, skipped }
}
