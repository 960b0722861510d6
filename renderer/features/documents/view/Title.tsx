import { useState, type KeyboardEvent } from 'react'
import type { Document } from '../../../api/documents.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { stopSpaceKeyPropagation } from '../../../ui/behaviour/text-entry.ts'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { useFormAutosave } from '../../../ui/forms/useFormAutosave.ts'

const PAUSE_MS = 1000
const LONGEST = 200
const LOOK = 'text-xl leading-7 font-semibold wrap-anywhere whitespace-pre-wrap'
const BOX = '-mx-1.5 rounded-sm px-1.5 transition'

interface Props {
  document: Document
  canEdit: boolean
  save(title: string): Promise<unknown>
}

/** The title of a document. A click changes it where it stands. */
export function Title({ document, canEdit, save }: Props) {
  const t = useText()
  const untitled = t('documents.untitled')
  const [isOpen, setOpen] = useState(false)
  /** Null shows the stored title. */
  const [typed, setTyped] = useState<string | null>(null)
  const next = typed === null ? document.title : typed.trim() || untitled
  const { error, retry } = useFormAutosave({
    draftKey: next,
    serverKey: document.title,
    canSave: canEdit,
    save: () => save(next),
    onServerChange: () => setTyped(null),
    delay: PAUSE_MS,
    keep: { name: `document-title:${document.id}`, draft: next, restore: setTyped },
  })
  const leave = () => {
    setOpen(false)
    if (next !== document.title) retry()
  }
  const onKeyDown = (event: KeyboardEvent) => {
    stopSpaceKeyPropagation(event)
    if (event.nativeEvent.isComposing || (event.key !== 'Enter' && event.key !== 'Escape')) return
    event.preventDefault()
    if (event.key === 'Enter') return leave()
    setTyped(null)
    setOpen(false)
  }
  const title = typed ?? document.title
  return (
    <div>
      {isOpen && canEdit ? (
        <textarea
          rows={1}
          // It opens because somebody asked to write in it.
          autoFocus
          maxLength={LONGEST}
          aria-label={t('docView.documentTitle')}
          placeholder={untitled}
          value={title}
          onFocus={({ target }) => target.setSelectionRange(target.value.length, target.value.length)}
          onChange={({ target }) => setTyped(target.value.replaceAll(/[\r\n]+/g, ' '))}
          onBlur={leave}
          onKeyDown={onKeyDown}
          className={`field-sizing-content block w-full resize-none overflow-hidden bg-hover outline-none ${LOOK} ${BOX}`}
        />
      ) : (
        <h2 className={title ? LOOK : `${LOOK} text-muted`}>
          {canEdit ? (
            <Tooltip text={t('docView.clickToEditTitle')} className="flex">
              <button type="button" className={`text-left hover:bg-hover ${BOX}`} onClick={() => setOpen(true)}>
                {title || untitled}
              </button>
            </Tooltip>
          ) : (
            title || untitled
          )}
        </h2>
      )}
      {error !== null && (
        <p role="alert" className="mt-1 text-xs text-error">
          {safeErrorMessage(error, t('documents.updateFailed'))}
        </p>
      )}
    </div>
  )
}
