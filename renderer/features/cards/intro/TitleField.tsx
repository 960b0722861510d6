import { useRef, useState, type KeyboardEvent } from 'react'
import { useText } from '../../../core/i18n.ts'
import { useCompletion } from '../../../ui/autocomplete/useCompletion.ts'
import { isStillExpected } from '../../../ui/behaviour/expect-field.ts'
import { stopSpaceKeyPropagation, typeOver } from '../../../ui/behaviour/text-entry.ts'
import { keepUnsavedText, readUnsavedText, useKeptOnLeave } from '../../../ui/editor/unsaved-text.ts'
import { useLeave } from '../../../ui/fields/useLeave.ts'
import { useCardDetail } from '../data/card-context.ts'
import { useCloseGuard } from '../data/close-guards.ts'
import { titleDraft } from './title-draft.ts'

const MOST_SHOWN = 80
const TEXT = 'col-start-1 row-start-1 w-full text-xl leading-7 font-semibold wrap-anywhere whitespace-pre-wrap'

/** A card's title, changed where it stands. AI offers how it could go on. */
export function TitleField({ onEnter }: { onEnter(): void }) {
  const t = useText()
  const { card, project, can, saveText } = useCardDetail()
  const draftKey = titleDraft(card.id)
  /** What a reload or a failed save has left behind, unless somebody has named the card anew since. */
  const [left] = useState(() => {
    const unsaved = can.edit ? readUnsavedText(draftKey) : null
    return unsaved?.base === card.title ? unsaved.text : null
  })
  /** Made a moment ago by whoever has it open now. */
  const [isNew] = useState(() => left === card.title && isStillExpected())
  /** Null shows the stored title, also where somebody else has named a new card first. */
  const [typed, setTyped] = useState(left === card.title ? null : left)
  const value = typed ?? card.title
  /** On its way to the cloud, or there. */
  const sent = useRef<string>(undefined)
  /** What stands there could not be stored. */
  const [hasFailed, setFailed] = useState(typed !== null)

  /** False when it could not be stored: then it stays to be tried again. */
  const commit = async () => {
    const title = typed?.trim()
    if (title && title !== card.title) {
      sent.current = title
      try {
        await saveText({ title })
      } catch {
        sent.current = undefined
        setFailed(true)
        return false
      }
    }
    keepUnsavedText(draftKey, null)
    setFailed(false)
    setTyped((now) => (now === typed ? null : now))
    return true
  }
  useCloseGuard(commit)
  // An address that closes the panel asks nobody.
  useLeave(() => {
    if (typed !== null && typed.trim() !== sent.current) void commit()
  })
  const isChanged = typed !== null && typed.trim() !== card.title
  useKeptOnLeave(draftKey, () => (isChanged && typed.trim() ? { text: typed, base: card.title } : null))
  const completion = useCompletion({
    value,
    onChange: setTyped,
    autocomplete: { fieldName: 'card.title', projectId: project.projectId, debounceMs: 500, enabled: typed !== null },
    mostShown: MOST_SHOWN,
  })
  const onKeyDown = (event: KeyboardEvent<HTMLTextAreaElement>) => {
    stopSpaceKeyPropagation(event)
    if (event.nativeEvent.isComposing) return
    completion.onKeyDown(event)
    // The panel closes with this key; what was typed is not meant to be kept.
    if (event.key === 'Escape') setTyped(null)
    if (event.key !== 'Enter') return
    event.preventDefault()
    event.currentTarget.blur()
    onEnter()
  }

  const isUnsaved = hasFailed && isChanged
  if (!can.edit)
    return (
      <div className="grid">
        <h3 className={TEXT}>{card.title || t('common.untitled')}</h3>
      </div>
    )
  return (
    <div className="-mx-1.5 grid rounded-sm px-1.5 transition focus-within:bg-hover hover:bg-hover">
      <textarea
        ref={isNew ? typeOver : undefined}
        rows={1}
        data-voice-dictation-allow="true"
        aria-label={t('cardModal.title')}
        aria-invalid={isUnsaved || undefined}
        placeholder={t('card.titlePlaceholder')}
        value={value}
        onChange={(event) => setTyped(event.target.value.replaceAll(/[\r\n]+/g, ' '))}
        onBlur={() => {
          completion.onBlur()
          void commit()
        }}
        onKeyDown={onKeyDown}
        className={`${TEXT} field-sizing-content resize-none overflow-hidden bg-transparent outline-none`}
      />
      {completion.ghost && (
        <div aria-hidden className={`${TEXT} pointer-events-none text-faint`}>
          <span className="invisible">{value}</span>
          {completion.ghost}
        </div>
      )}
      {isUnsaved && <p className="pb-1 text-xs text-error">{t('cardModal.titleUnsaved')}</p>}
    </div>
  )
}
