/*
 * Draws one start input as a list item that folds: a header with a grip, a toggle and a delete
 * button, and the fields below it while it is open. It holds no state itself: whether it is open,
 * whether its deletion was refused and how often it is used come in as props, and clicks and drags
 * go out through callbacks. The delete button calls onDelete even while the input is in use, so
 * the refusal is up to the parent, which answers through isBlocked.
 */
import { GripVertical, OctagonAlert, Trash2 } from 'lucide-react'
import type { DragEvent } from 'react'
import { textFor, useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { FoldMark } from '../../../../ui/FoldMark.tsx'
import { IconButton } from '../../../../ui/IconButton.tsx'
import { Callout } from '../../../../ui/layout/Callout.tsx'
import { useCanEdit } from '../../fields/reading.tsx'
import { SOURCES } from './AgentInputFields.tsx'
import { StartInputFields, type StartInputFieldsProps } from './StartInputFields.tsx'

interface Props extends StartInputFieldsProps {
  isOpen: boolean
  /** Its deletion was just refused. */
  isBlocked: boolean
  /**
   * How many places use this input. Above zero, the delete button gets a tooltip and the open card
   * offers to go to the first of them.
   */
  references: number
  onToggle(): void
  onDelete(): void
  onOpenReference(): void
  /**
   * Comes from the grip alone, the one draggable element, while dragging over and dropping are
   * heard on the whole card.
   */
  onDragStart(event: DragEvent): void
  onDragEnd(): void
  /** Lets what is dragged be dropped. */
  onDragOver(event: DragEvent): void
  onDrop(): void
}

/** One thing that the workflow asks for at its start. */
export function StartInputCard({ isOpen, isBlocked, references, onOpenReference, ...props }: Props) {
  // These stay inside props as well, because StartInputFields gets all of props below and needs
  // them too.
  const { input, problems, onToggle } = props
  const t = useText()
  const canEdit = useCanEdit()
  const name = input.name || t('pipelines.start.unnamedInput')
  // The keys are there even when nothing is wrong, with undefined as their value, so the values
  // have to be tested and not the keys.
  const hasProblem = Object.values(problems).some(Boolean)
  // An agent input has a source where the other types have a mutability, so the type must be
  // checked before either is read.
  const mode =
    input.type === 'agent'
      ? // A newer cloud may propose agents in other ways.
        textFor(SOURCES[input.source], input.source)
      : t(`pipelines.start.${input.mutability === 'mutable' ? 'mutable' : 'readonly'}`)
  const isUsed = references > 0
  const used = isUsed ? t('pipelines.start.usedByReferences', { count: references }) : t('pipelines.start.unused')
  // Joined into one line under the name. A required input gives three parts, an optional one four.
  const details = [
    textFor(`pipelines.start.type.${input.type}`, input.type),
    mode,
    used,
    ...(input.required ? [] : [t('common.optional')]),
  ]
  // Stands in one place at a time: in the warning after a refused deletion, otherwise in the
  // footer. Once nothing uses the input any more, both the warning and the button are gone, even
  // if isBlocked is still set.
  const openFirst = (
    <Button size="sm" variant="secondary" onClick={onOpenReference}>
      {t('pipelines.start.openFirstReference')}
    </Button>
  )
  return (
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-element-interactions -- with the keyboard, buttons move it
    <li
      className={`rounded-lg border ${hasProblem ? 'border-error/50' : 'border-line'} ${isOpen ? 'bg-elevated' : ''}`}
      onDragOver={props.onDragOver}
      onDrop={props.onDrop}
    >
      <div className="flex items-center gap-1 px-2 py-1.5">
        {canEdit && (
          <span
            draggable
            aria-hidden
            className="cursor-grab text-faint"
            onDragStart={props.onDragStart}
            onDragEnd={props.onDragEnd}
          >
            <GripVertical size={14} />
          </span>
        )}
        <button
          type="button"
          aria-expanded={isOpen}
          className="flex min-w-0 flex-1 items-center gap-2 rounded-md px-1.5 py-1 text-left transition hover:bg-hover"
          onClick={onToggle}
        >
          <FoldMark isOpen={isOpen} />
          <span className="min-w-0 flex-1">
            <span className="block truncate leading-4.5 font-medium">{name}</span>
            <span className="block text-2xs leading-4 text-muted">{details.join(' · ')}</span>
          </span>
          {hasProblem && <OctagonAlert size={14} aria-hidden className="shrink-0 text-error" />}
        </button>
        {canEdit && (
          <IconButton
            size="sm"
            icon={<Trash2 />}
            label={t('pipelines.start.deleteInput', { name })}
            {...(isUsed && { tooltip: t('pipelines.start.deleteInputBlockedTooltip', { count: references }) })}
            onClick={props.onDelete}
          />
        )}
      </div>
      {isOpen && (
        <div className="grid gap-4 border-t border-line p-3">
          {isBlocked && isUsed && (
            <Callout tone="warning" role="alert" action={openFirst}>
              {t('pipelines.start.deleteInputBlocked', { name, count: references })}
            </Callout>
          )}
          <StartInputFields {...props} />
          <div className="flex items-center justify-between gap-3 text-xs text-muted">
            {used}
            {isUsed && !isBlocked && openFirst}
          </div>
        </div>
      )}
    </li>
  )
}
