/*
 * Turns the sorted files into documents through handlers that the caller supplies, and words the
 * outcome. The two functions are used in turn: the failures of the run, together with what the
 * selection skipped or cut off, make up the report for the summary.
 */
import type { Document } from '../../../api/documents.ts'
import type { Translate } from '../../../core/i18n.ts'
import { MAX_IMPORT_FILES, type DocumentImportItem, type DocumentImportSelection } from './files.ts'

export interface DocumentImportFailure {
  fileName: string
  /** Ready to be shown. */
  message: string
}

interface Handlers {
  text(draft: Extract<DocumentImportItem, { kind: 'text' }>['draft']): Promise<Document>
  source(file: File): Promise<Document>
}

/** Creates one document after the other. A failure does not stop the rest. */
export async function runDocumentImport(
  items: readonly DocumentImportItem[],
  handlers: Handlers,
  describeError: (error: unknown) => string,
) {
  const created: Document[] = []
  const failures: DocumentImportFailure[] = []
  for (const item of items)
    try {
      // oxlint-disable-next-line no-await-in-loop -- in the order of the files
      created.push(await (item.kind === 'text' ? handlers.text(item.draft) : handlers.source(item.file)))
    } catch (error) {
      // The error is worded at once, so the summary needs to know nothing about errors.
      failures.push({ fileName: item.fileName, message: describeError(error) })
    }
  return { created, failures }
}

/**
 * More failures than this are only counted, which keeps the message short.
 */
const IMPORT_FAILURES_SHOWN = 3

interface Report extends Pick<DocumentImportSelection, 'skipped' | 'truncated'> {
  failures: readonly DocumentImportFailure[]
}

/** What was left out and why, in one line; null when everything arrived. */
export function importSummaryMessage(t: Translate, { skipped, failures, truncated }: Report): string | null {
  const count = (reason: Report['skipped'][number]['reason']) => skipped.filter((one) => one.reason === reason).length
  const [unsupported, tooLarge, readError] = [count('unsupported'), count('tooLarge'), count('readError')]
  // Zero or negative when all failures are named: five failures give 2, two give -1 and no extra
  // sentence.
  const more = failures.length - IMPORT_FAILURES_SHOWN
  // A count of zero or a false condition leaves a falsy entry, which the filter below drops before
  // joining.
  const parts = [
    unsupported && t('documents.importUnsupportedCount', { count: unsupported }),
    tooLarge && t('documents.importTooLargeCount', { count: tooLarge }),
    readError && t('documents.importReadErrorCount', { count: readError }),
    ...failures
      .slice(0, IMPORT_FAILURES_SHOWN)
      .map(({ fileName, message }) => t('documents.importFileFailed', { name: fileName, reason: message })),
    more > 0 && t('documents.importMoreFailures', { count: more }),
    truncated && t('documents.importTruncated', { max: MAX_IMPORT_FILES }),
  ]
  // With nothing to report the joined text is empty and becomes null, so callers can tell that
  // there is nothing to show.
  return parts.filter(Boolean).join(' ') || null
}
