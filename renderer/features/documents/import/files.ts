/*
 * Sorts chosen or dropped files into those that can be imported and those that are skipped with a
 * reason. Each file passes sort, which checks kind and size before anything is read;
 * readImportFiles gathers the results in the order of the files. Nothing is sent from here: the
 * selection it returns is the input for the import itself.
 */
import type { Document } from '../../../api/documents.ts'
import { readText } from '../../../ui/preview/real-type.ts'

const TEXT_IMPORT_EXTENSIONS =
  '.txt .md .csv .json .xml .yaml .yml .html .htm .log .ini .cfg .conf .toml .js .ts .py .rb .go .rs .java .sh .sql .graphql .env .properties'.split(
    ' ',
  )
const SOURCE_IMPORT_EXTENSIONS = ['.pdf', '.doc', '.docx']
const IMAGE_FILE_EXTENSIONS = ['.png', '.jpg', '.jpeg', '.gif', '.webp', '.svg', '.bmp']
/**
 * Types that are text although they don't begin with text/, apart from text/xml, which the prefix
 * covers as well.
 */
const TEXT_TYPES = ['application/json', 'application/xml', 'text/xml']
const SOURCE_IMPORT_MIME_TYPES = [
  'application/pdf',
  'application/msword',
  'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
]

export const DOCUMENT_IMPORT_ACCEPT = [
  ...TEXT_IMPORT_EXTENSIONS,
  ...SOURCE_IMPORT_EXTENSIONS,
  ...IMAGE_FILE_EXTENSIONS,
].join(',')
export const MAX_IMPORT_FILES = 50
/**
 * The limits are inclusive: a file of exactly 10,485,760 bytes still passes, one byte more is too
 * large.
 */
const MAX_SOURCE_IMPORT_BYTES = 10 * 1024 * 1024
const MAX_TEXT_IMPORT_BYTES = 5 * 1024 * 1024
const LONGEST_TITLE = 200

type Draft = Pick<Document, 'title' | 'content' | 'contentFormat' | 'docType' | 'tags'>

/** A text becomes a document here; a PDF or a Word file is sent as it is. */
export type DocumentImportItem =
  | { kind: 'text'; fileName: string; draft: Draft }
  | { kind: 'source'; fileName: string; file: File }

export interface DocumentImportSkip {
  fileName: string
  reason: 'unsupported' | 'tooLarge' | 'readError'
}

export interface DocumentImportSelection {
  items: DocumentImportItem[]
  skipped: DocumentImportSkip[]
  /** There were more files than are taken at once. */
  truncated: boolean
}

/**
 * Only the name is put in lower case, so the endings in the lists must be written that way:
 * Contract.PDF matches .pdf.
 */
const endsWith = ({ name }: File, endings: string[]) => endings.some((ending) => name.toLowerCase().endsWith(ending))

export const isImageFile = (file: File) => file.type.startsWith('image/') || endsWith(file, IMAGE_FILE_EXTENSIONS)
const isSourceImportFile = (file: File) =>
  endsWith(file, SOURCE_IMPORT_EXTENSIONS) || SOURCE_IMPORT_MIME_TYPES.includes(file.type)
const isTextImportFile = (file: File) =>
  endsWith(file, TEXT_IMPORT_EXTENSIONS) || file.type.startsWith('text/') || TEXT_TYPES.includes(file.type)

/**
 * A name of nothing but blanks would leave an empty title, hence the fallback. The ending stays
 * part of the title.
 */
const importTitleFromFileName = (fileName: string) => fileName.trim().slice(0, LONGEST_TITLE) || 'Imported document'

async function sort(file: File): Promise<DocumentImportItem | DocumentImportSkip['reason']> {
  const fileName = file.name
  // Images go first, because an SVG may be reported as text/xml and would otherwise be imported as
  // text.
  if (isImageFile(file)) return 'unsupported'
  if (isSourceImportFile(file))
    return file.size > MAX_SOURCE_IMPORT_BYTES ? 'tooLarge' : { kind: 'source', fileName, file }
  if (!isTextImportFile(file)) return 'unsupported'
  // The size is checked before reading, so that a huge file never gets into memory as a string.
  if (file.size > MAX_TEXT_IMPORT_BYTES) return 'tooLarge'
  try {
    const content = await readText(file)
    const draft = { title: importTitleFromFileName(fileName), content, docType: 'reference', tags: ['imported-file'] }
    return { kind: 'text', fileName, draft: { ...draft, contentFormat: 'markdown' } }
  } catch {
    // A file that can't be read costs only itself; the loop goes on with the next one.
    return 'readError'
  }
}

/** Looks through chosen or dropped files, and reads those that are texts. */
export async function readImportFiles(files: readonly File[]): Promise<DocumentImportSelection> {
  // Files beyond the first fifty are not listed as skipped; truncated is the only trace of them.
  const selection: DocumentImportSelection = { items: [], skipped: [], truncated: files.length > MAX_IMPORT_FILES }
  for (const [at, file] of files.slice(0, MAX_IMPORT_FILES).entries()) {
    // oxlint-disable-next-line no-await-in-loop -- fifty large files at once would fill the memory
    const sorted = await sort(file)
    // A bare string is the reason for a refusal, an object is an item.
    if (typeof sorted === 'string') selection.skipped.push({ fileName: file.name, reason: sorted })
    else selection.items.push(sorted)
    // The page goes on in between.
    // oxlint-disable-next-line no-await-in-loop -- the same
    if (at % 5 === 4) await new Promise((resolve) => setTimeout(resolve))
  }
  return selection
}
