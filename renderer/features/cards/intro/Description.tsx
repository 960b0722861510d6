import { Pencil } from 'lucide-react'
import { lazy, Suspense, useEffect, useRef, type MouseEvent } from 'react'
import { useText } from '../../../core/i18n.ts'
import { IconButton } from '../../../ui/IconButton.tsx'
import { MarkdownRenderer } from '../../../ui/markdown/MarkdownRenderer.tsx'
import { Skeleton } from '../../../ui/Skeleton.tsx'
import { useCardDetail } from '../data/card-context.ts'
import { normalizeIfStructured } from '../logic/description.ts'

const DescriptionEditor = lazy(() => import('./DescriptionEditor.tsx'))

interface Props {
  isEditing: boolean
  /** Changes when the editor is to take the focus. */
  writes: number
  onEdit(): void
  onDone(): void
}

/** What a card is about, as people read it. A click into it begins to write. */
export function Description({ isEditing, writes, onEdit, onDone }: Props) {
  const t = useText()
  const { card, can } = useCardDetail()
  const button = useRef<HTMLButtonElement>(null)
  const wasEditing = useRef(false)
  useEffect(() => {
    // Who wrote goes on from here by keyboard.
    if (wasEditing.current && !isEditing) button.current?.focus({ preventScroll: true })
    wasEditing.current = isEditing
  }, [isEditing])

  if (isEditing)
    return (
      <Suspense fallback={<Skeleton className="h-32 w-full rounded-lg" />}>
        <DescriptionEditor writes={writes} onDone={onDone} />
      </Suspense>
    )
  if (!card.description?.trim())
    return (
      can.edit && (
        <button
          ref={button}
          type="button"
          onClick={onEdit}
          className="-mx-1.5 flex w-fit items-center gap-2 rounded-sm px-1.5 py-1 text-muted transition hover:bg-hover hover:text-ink"
        >
          <Pencil size={14} aria-hidden />
          {t('cardModal.addDescription')}
        </button>
      )
    )
  const onClick = ({ target }: MouseEvent) => {
    const isUsed = (target as Element).closest('a, button, [role="button"], input, summary') !== null
    // Whoever selects text wants to copy it.
    if (can.edit && !isUsed && (getSelection()?.isCollapsed ?? true)) onEdit()
  }
  return (
    // oxlint-disable-next-line jsx-a11y/click-events-have-key-events, jsx-a11y/no-static-element-interactions -- its button does the same
    <div
      onClick={onClick}
      className={`group relative -mx-1.5 rounded-sm px-1.5 py-1 ${can.edit ? 'cursor-text transition hover:bg-hover' : ''}`}
    >
      <MarkdownRenderer
        className="text-md leading-[1.7]"
        content={normalizeIfStructured(card.description)}
        // Who may write sees the title in a field, which is no heading.
        headingOffset={can.edit ? 2 : 3}
      />
      {can.edit && (
        <span className="absolute top-0.5 right-0.5 rounded-md bg-elevated opacity-0 transition-opacity group-focus-within:opacity-100 group-hover:opacity-100">
          <IconButton
            ref={button}
            size="sm"
            icon={<Pencil />}
            label={t('cardModal.editDescription')}
            // Escape would only close it, and not the card.
            tooltip={false}
            onClick={onEdit}
          />
        </span>
      )}
    </div>
  )
}
