import { useRef, useState, type FocusEvent, type KeyboardEvent } from 'react'
import type { Document } from '../../../api/documents.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { isNobodyWriting } from '../../../ui/behaviour/expect-field.ts'
import { stopSpaceKeyPropagation } from '../../../ui/behaviour/text-entry.ts'
import { useFailureNews } from '../../../ui/behaviour/useFailureNews.ts'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { keepUnsavedText, readUnsavedText, useKeptOnLeave } from '../../../ui/editor/unsaved-text.ts'
import { useLeave } from '../../../ui/fields/useLeave.ts'
import { titleDraft } from './title-draft.ts'

const LONGEST = 200
const LOOK = 'text-xl leading-7 font-semibold wrap-anywhere whitespace-pre-wrap'
const BOX = '-mx-1.5 rounded-sm px-1.5 transition'

interface Props {
  document: Document
  canEdit: boolean
  save(title: string): Promise<unknown>
  /** Where Enter leads; without it, the focus stays on the title. */
  onDone: (() => void) | undefined
}

/** The title of a document. A click changes it where it stands; it is saved when its field is left. */
export function Title({ document, canEdit, save, onDone }: Props) {
  const t = useText()
  const untitled = t('documents.untitled')
  const draftKey = titleDraft(document.id)
  /** What a reload or a failed save has left behind, unless somebody has named the document anew since. */
  const [left] = useState(() => {
    const unsaved = canEdit ? readUnsavedText(draftKey) : null
    return unsaved?.base === document.title ? unsaved : null
  })
  const [isOpen, setOpen] = useState(left !== null)
  /** A key has closed the field: the focus belongs to what takes its place. */
  const [takesFocus, setTakesFocus] = useState(false)
  /** Null shows the stored title, also where somebody else has named a new document first. */
  const [typed, setTyped] = useState(left && left.text !== left.base ? left.text : null)
  const [failure, setFailure] = useState<string | null>(null)
  const tell = useFailureNews(setFailure, document.title || untitled)
  const sending = useRef<string>(null)
  const next = typed === null ? document.title : typed.trim() || untitled

  const send = async () => {
    // Enter closes the field, which is then left once more.
    if (!canEdit || next === document.title || next === sending.current) return
    sending.current = next
    setFailure(null)
    try {
      await save(next)
      setTyped((now) => (now === typed ? null : now))
      keepUnsavedText(draftKey, null)
    } catch (error) {
      tell(safeErrorMessage(error, t('documents.updateFailed')))
    }
    sending.current = null
  }
  const leave = () => {
    setOpen(false)
    if (next === document.title) setTyped(null)
    void send()
  }
  // Whoever opens something else has left it too.
  useLeave(() => {
    if (isOpen) void send()
  })
  useKeptOnLeave(draftKey, () =>
    typed === null || typed === document.title ? null : { text: typed, base: document.title },
  )
  const onFocus = ({ target }: FocusEvent<HTMLTextAreaElement>) => {
    // Nobody keeps the words that stand for a missing title, nor those with which a new document begins.
    const begun = left?.text === left?.base ? left?.base : undefined
    if (target.value === untitled || target.value === begun) target.select()
    else target.setSelectionRange(target.value.length, target.value.length)
  }
  const onKeyDown = (event: KeyboardEvent) => {
    stopSpaceKeyPropagation(event)
    if (event.nativeEvent.isComposing || (event.key !== 'Enter' && event.key !== 'Escape')) return
    event.preventDefault()
    setTakesFocus(true)
    if (event.key === 'Enter') {
      leave()
      return onDone?.()
    }
    setTyped(null)
    setFailure(null)
    setOpen(false)
  }
  const title = typed ?? document.title
  return (
    <div>
      {isOpen && canEdit ? (
        <textarea
          rows={1}
          // It opens because somebody asked to write in it, maybe a while ago.
          autoFocus={isNobodyWriting()}
          maxLength={LONGEST}
          aria-label={t('docView.documentTitle')}
          placeholder={untitled}
          value={title}
          onFocus={onFocus}
          onChange={({ target }) => setTyped(target.value.replaceAll(/[\r\n]+/g, ' '))}
          onBlur={leave}
          onKeyDown={onKeyDown}
          className={`field-sizing-content block w-full resize-none overflow-hidden bg-hover outline-none ${LOOK} ${BOX}`}
        />
      ) : (
        <h2 className={title ? LOOK : `${LOOK} text-muted`}>
          {canEdit ? (
            <Tooltip text={t('docView.clickToEditTitle')} className="flex">
              <button
                type="button"
                autoFocus={takesFocus}
                className={`text-left hover:bg-hover ${BOX}`}
                onClick={() => {
                  setTakesFocus(false)
                  setOpen(true)
                }}
              >
                {title || untitled}
              </button>
            </Tooltip>
          ) : (
            title || untitled
          )}
        </h2>
      )}
      {failure && (
        <p role="alert" className="mt-1 text-xs text-error">
          {failure}
        </p>
      )}
    </div>
  )
}
