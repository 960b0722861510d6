/*
 * Shows a set of two-factor backup codes for copying or saving, and offers the form that replaces
 * them. The generator trades a code from the second factor for a new set and hands that set to its
 * parent through `onCodes`; it doesn't display it. The parent then passes the set to the panel,
 * which stays until `onDone`. Focus is steered at each switch, because the element that had it
 * leaves the page.
 */
import { Check, Copy, Download } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { regenerate2faBackupCodes } from '../../../api/account.ts'
import { useNotifications } from '../../../contexts/notifications.tsx'
import { useText } from '../../../core/i18n.ts'
import { copyToClipboard } from '../../../ui/behaviour/clipboard.ts'
import { focusHeirOf } from '../../../ui/behaviour/focus-heir.ts'
import { Button } from '../../../ui/Button.tsx'
import { saveFile } from '../../../ui/preview/file.ts'
import { useFocusBack } from '../frame/useFocusBack.ts'
import { CodeField, DIGITS } from './CodeField.tsx'
import { FormActions } from './FormActions.tsx'
import { useAttempt } from './use-attempt.ts'

interface PanelProps {
  codes: readonly string[]
  email: string
  onDone(): void
}

/** The text of the file in which somebody keeps their codes. */
export const backupCodesFile = (header: string, codes: readonly string[]) => [header, '', ...codes, ''].join('\n')

/** New codes show only here: each replaces the second factor once. */
export function TwoFactorBackupCodesPanel({ codes, email, onDone }: PanelProps) {
  const t = useText()
  const { addNotification } = useNotifications()
  const [isCopied, setCopied] = useState(false)
  const panel = useRef<HTMLElement>(null)
  // It takes the place of the form that asked for them.
  useEffect(() => {
    // Focus falls back to the body when the focused element is removed. Only then does the panel
    // take it, so focus that already sits elsewhere isn't stolen. The section can take focus from
    // script because of its `tabIndex` of -1.
    if (document.activeElement === document.body) panel.current?.focus()
  }, [])
  // Both outcomes are handled here, so the click handler can drop the promise. Once set,
  // `isCopied` stays true for as long as the panel is shown.
  const copy = () =>
    copyToClipboard(codes.join('\n')).then(
      () => setCopied(true),
      () => addNotification({ type: 'error', message: t('common.copyFailed') }),
    )
  const save = () => {
    // The header names the account by its email, so that a file found later can be matched to it.
    const file = backupCodesFile(t('settings.twoFaBackupFileHeader', { email }), codes)
    saveFile(new Blob([file], { type: 'text/plain' }), 'quillon-recovery-codes.txt')
  }
  return (
    <section
      ref={panel}
      tabIndex={-1}
      className="grid gap-3 rounded-lg border border-warning/40 bg-warning/6 p-4 outline-none"
    >
      <div>
        <h3 className="font-semibold">{t('settings.twoFaBackupTitle')}</h3>
        <p className="mt-0.5 max-w-prose text-xs leading-4.5 text-muted">{t('settings.twoFaBackupDescription')}</p>
      </div>
      <ul className="grid gap-x-6 gap-y-1 font-mono select-text sm:max-w-90 sm:grid-cols-2">
        {codes.map((code) => (
          <li key={code}>{code}</li>
        ))}
      </ul>
      <div className="flex flex-wrap gap-2">
        <Button variant="secondary" size="sm" onClick={() => void copy()}>
          {isCopied ? <Check size={14} aria-hidden className="text-success" /> : <Copy size={14} aria-hidden />}
          {t(isCopied ? 'settings.twoFaBackupCopied' : 'common.copy')}
        </Button>
        <Button variant="secondary" size="sm" onClick={save}>
          <Download size={14} aria-hidden />
          {t('settings.twoFaBackupDownload')}
        </Button>
        <Button
          size="sm"
          onClick={() => {
            // Has to run before `onDone`, which takes the panel off the page and with it the
            // button that has focus now.
            focusHeirOf(document.activeElement).watch()
            onDone()
          }}
        >
          {t('settings.twoFaBackupDone')}
        </Button>
      </div>
    </section>
  )
}

/** Makes new backup codes; the ones before stop working. */
export function TwoFactorBackupCodesGenerator({ onCodes }: { onCodes(codes: readonly string[]): void }) {
  const t = useText()
  const [isOpen, setOpen] = useState(false)
  const [code, setCode] = useState('')
  const { isBusy, error, attempt, forget } = useAttempt('api.auth.regenerateBackupCodesFailed')
  const button = useFocusBack(isOpen)
  // The component stays mounted when the form closes, so its state would outlive it: without these
  // resets, the old code and the old error would be back at the next opening.
  const close = () => {
    setOpen(false)
    setCode('')
    forget()
  }
  // Every hook is called above this return, as React needs the same hooks in the same order
  // whether the form is open or not.
  if (!isOpen)
    return (
      <div>
        <Button ref={button} variant="ghost" size="sm" className="-ml-3" onClick={() => setOpen(true)}>
          {t('settings.twoFaBackupRegenerate')}
        </Button>
      </div>
    )
  return (
    <form
      className="grid gap-3 rounded-lg border border-line-strong bg-elevated p-4"
      onSubmit={(event) => {
        // Without this the browser would submit the form itself and load a new page.
        event.preventDefault()
        void attempt(
          () => regenerate2faBackupCodes(code),
          ({ backupCodes }) => {
            // Resets the form first, since `onCodes` leads the parent to show the panel and drop
            // this generator.
            close()
            onCodes(backupCodes)
          },
        )
      }}
    >
      <p className="text-xs leading-4.5 text-muted">{t('settings.twoFaBackupRegenerateHint')}</p>
      <CodeField label={t('settings.twoFaCodeLabel')} value={code} onChange={setCode} />
      <FormActions
        error={error}
        isBusy={isBusy}
        label={t('settings.twoFaBackupGenerate')}
        busyLabel={t('settings.twoFaBackupGenerating')}
        canSubmit={code.length === DIGITS}
        onCancel={close}
      />
    </form>
  )
}
