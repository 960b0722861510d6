/*
 * Frames one file for reading: a header with its path, language and buttons, and below it the body
 * that `file.is` asks for. That is a loading notice, a message with a button that copies the path,
 * or the code itself, with a note at the end if the text was cut. `useCopy` serves the button for
 * the text and the one for the path with one state, which works because the two are never drawn at
 * the same time.
 */
import { Check, Copy, FileCode, X } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { copyToClipboard } from '../../../ui/behaviour/clipboard.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { PaneEmpty, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { Tag } from '../../../ui/layout/Tag.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { CodeLines } from './CodeLines.tsx'
import { languageDisplayName, languageForPath } from './languages.ts'

/** What is known of a file: that it is being read, its text, or why there is none. */
export type FileText =
  | { is: 'loading' | 'unavailable' | 'failed' }
  /** Of a very long file only the beginning is read. */
  | { is: 'read'; text: string; isCut?: boolean }

const COPY_FEEDBACK_MS = 1400

/** Copies, and says so for a moment. */
function useCopy() {
  const [isCopied, setCopied] = useState(false)
  // The clean-up stops the timer when the viewer goes away. Copying again while the mark is shown
  // changes no state and so starts no new timer: after copies at 0 and 1000 ms the mark still goes
  // at 1400 ms.
  useEffect(() => {
    if (!isCopied) return
    const timer = setTimeout(() => setCopied(false), COPY_FEEDBACK_MS)
    return () => clearTimeout(timer)
  }, [isCopied])
  // A refused copy is swallowed here. The check mark then simply does not appear, and callers can
  // drop the promise without an unhandled rejection.
  const copy = (text: string) =>
    copyToClipboard(text).then(
      () => setCopied(true),
      () => {},
    )
  return { isCopied, copy }
}

interface Props {
  path: string
  file: FileText
  /**
   * Without it the header has no close button, for places where the viewer is not something to be
   * closed.
   */
  onClose?(): void
  className?: string
}

/** A file of a repository, to be read. */
export default function CodeFileViewer({ path, file, onClose, className = '' }: Props) {
  const t = useText()
  const { isCopied, copy } = useCopy()
  // `undefined` for a path that tells no language: the tag is left out, and the lines are told so
  // as well.
  const language = languageForPath(path)
  // Where the file name begins, to set it in bold: `src/ui/a.ts` gives 7, so `src/ui/` and `a.ts`.
  // Without a slash, -1 + 1 makes 0 and the whole path is the name.
  const nameAt = path.lastIndexOf('/') + 1
  const mark = isCopied ? <Check aria-hidden className="text-success" /> : <Copy aria-hidden />
  return (
    <div className={`flex min-h-0 flex-1 flex-col bg-surface ${className}`}>
      <header className="flex h-10 shrink-0 items-center gap-2 border-b border-line px-4">
        <FileCode size={14} aria-hidden className="shrink-0 text-faint" />
        <Tooltip text={path} position="bottom" onlyWhenTruncated className="flex min-w-0 flex-1">
          <span className="truncate font-mono text-xs text-muted select-text">
            {path.slice(0, nameAt)}
            <b className="font-semibold text-ink">{path.slice(nameAt)}</b>
          </span>
        </Tooltip>
        {language && <Tag>{languageDisplayName(language)}</Tag>}
        {file.is === 'read' && (
          <IconButton
            icon={mark}
            label={isCopied ? t('common.copied') : t('codeViewer.copyAll')}
            size="sm"
            tooltipPosition="bottom"
            onClick={() => void copy(file.text)}
          />
        )}
        {onClose && (
          <IconButton icon={<X />} label={t('common.close')} size="sm" tooltipPosition="bottom" onClick={onClose} />
        )}
      </header>
      {file.is === 'loading' && <PaneLoading label={t('codeViewer.loading')} />}
      {(file.is === 'failed' || file.is === 'unavailable') && (
        <div role="alert" className="flex min-h-60 flex-1">
          <PaneEmpty
            icon={<FileCode aria-hidden />}
            title={t(file.is === 'failed' ? 'codeViewer.loadError' : 'codeViewer.unavailable')}
            action={
              <Button variant="secondary" size="sm" onClick={() => void copy(path)}>
                {mark}
                {isCopied ? t('common.copied') : t('codeViewer.copyPath')}
              </Button>
            }
          />
        </div>
      )}
      {file.is === 'read' && <CodeLines path={path} code={file.text} language={language} />}
      {file.is === 'read' && file.isCut && (
        <p className="shrink-0 border-t border-line px-4 py-2 text-xs text-muted">{t('codeViewer.cut')}</p>
      )}
    </div>
  )
}
