import { useRef, type FormEvent, type ReactNode } from 'react'
import { useText } from '../../core/i18n.ts'
import type { TextKey } from '../../core/texts.ts'
import { Button } from '../../ui/Button.tsx'
import { useSubmission } from '../../ui/forms/useSubmission.ts'
import { Input } from '../../ui/Input.tsx'
import { Modal } from '../../ui/Modal.tsx'
import { useNameAndSlug } from './name-and-slug.ts'

interface Props {
  /** Under which what is typed outlives a reload. */
  draftName: string
  isOpen: boolean
  title: string
  size: 'sm' | 'md'
  namePlaceholder: string
  slugPlaceholder: string
  slugHint: string
  /** Stands above the fields. */
  warning?: ReactNode
  /** Stands below the fields. */
  children?: ReactNode
  /** Something else keeps the place from being created. */
  isBlocked?: boolean
  /** Creates the place, and may go on to it. */
  create(place: { name: string; slug: string }): Promise<() => unknown>
  errorFallback: TextKey
  onClose(): void
}

/** The dialog that asks for the name and the address of something new, and stays open until it exists. */
export function NewPlaceForm({
  draftName,
  isOpen,
  title,
  size,
  isBlocked = false,
  create,
  errorFallback,
  onClose,
  ...look
}: Props) {
  const t = useText()
  const place = useNameAndSlug(draftName)
  const slugField = useRef<HTMLInputElement>(null)
  const { isBusy, error, submit } = useSubmission(isOpen, errorFallback, title)
  /** It was closed while it was on its way: what was typed waits until the place exists. */
  const isLeft = useRef(false)
  const leave = () => {
    isLeft.current = isBusy
    onClose()
  }
  const onSubmit = (event: FormEvent) => {
    event.preventDefault()
    if (!place.isComplete || isBlocked || isBusy) return
    const finished = place.finish()
    if (!finished) return slugField.current?.focus()
    void submit(
      async () => {
        const goOn = await create(finished)
        place.reset()
        return goOn
      },
      (goOn) => void goOn(),
    )
  }

  return (
    <Modal
      isOpen={isOpen}
      onClose={leave}
      onAfterClose={() => {
        if (!isLeft.current) place.reset()
      }}
      title={title}
      size={size}
    >
      <form className="grid gap-4" onSubmit={onSubmit}>
        {look.warning}
        <Input
          autoFocus
          label={t('common.name')}
          placeholder={look.namePlaceholder}
          value={place.name}
          onChange={(event) => place.setName(event.target.value)}
        />
        <div className="grid gap-1.5">
          <Input
            ref={slugField}
            label={t('common.slug')}
            placeholder={look.slugPlaceholder}
            value={place.slug}
            {...(place.slugError && { error: place.slugError })}
            maxLength={60}
            autoComplete="off"
            autoCapitalize="none"
            autoCorrect="off"
            spellCheck={false}
            data-voice-dictation-exclude="true"
            onChange={(event) => place.setSlug(event.target.value)}
            onBlur={place.tidySlug}
          />
          <p className="text-xs text-faint">{look.slugHint}</p>
        </div>
        {look.children}
        {error && (
          <p role="alert" className="text-xs text-error">
            {error}
          </p>
        )}
        {/* In a low window the form scrolls, but not its buttons. */}
        <div className="sticky -bottom-5 -mx-5 -mb-5 flex justify-end gap-2 rounded-b-xl bg-elevated px-5 pt-1 pb-5">
          <Button variant="ghost" onClick={leave}>
            {t(isBusy ? 'common.close' : 'common.cancel')}
          </Button>
          <Button type="submit" disabled={isBlocked || !place.isComplete} aria-busy={isBusy}>
            {t(isBusy ? 'common.creating' : 'common.create')}
          </Button>
        </div>
      </form>
    </Modal>
  )
}
