/*
 * Lists failed uploads in an error callout and offers to retry them. A retry hands on the files
 * whose message is not the one for blocked uploads; if none remain, the button goes, but the list
 * still shows every failure.
 */
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'

export interface FailedUpload {
  file: File
  /**
   * Shown as it is, and also compared with the translated blocked text: it must match exactly for
   * the file to be left out of a retry.
   */
  message: string
}

interface Props {
  failed: readonly FailedUpload[]
  isUploading: boolean
  onRetry(files: readonly File[]): void
  onClose(): void
}

/** The files that did not arrive, each with its reason. */
export function UploadFailures({ failed, isUploading, onRetry, onClose }: Props) {
  const t = useText()
  // Stays below `useText`, since hooks must run on every render.
  if (!failed.length) return null
  /** What was blocked once is blocked again. */
  const others = failed.filter(({ message }) => message !== t('api.error.uploadFileBlocked'))
  return (
    <Callout
      tone="error"
      role="alert"
      onClose={onClose}
      action={
        others.length > 0 && (
          <Button
            variant="secondary"
            size="sm"
            disabled={isUploading}
            onClick={() => onRetry(others.map(({ file }) => file))}
          >
            {t('common.retry')}
          </Button>
        )
      }
    >
      <p className="font-medium">{t('mediaLibrary.uploadFailed', { count: failed.length })}</p>
      <ul className="text-muted">
        {failed.map(({ file, message }, at) => (
          // oxlint-disable-next-line react/no-array-index-key -- two files may have one name
          <li key={at}>{`${file.name}: ${message}`}</li>
        ))}
      </ul>
    </Callout>
  )
}
