import { ArrowLeft, ChevronDown, LayoutGrid, Plus, Redo2, Undo2, Workflow } from 'lucide-react'
import { useRef, useState, type ReactNode } from 'react'
import type { PipelineStep } from '../../../api/pipeline-steps.ts'
import { useText } from '../../../core/i18n.ts'
import { useStore } from '../../../core/store.ts'
import { typeOver } from '../../../ui/behaviour/text-entry.ts'
import { Button } from '../../../ui/Button.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Tag } from '../../../ui/layout/Tag.tsx'
import { ContextMenu } from '../../../ui/menu/ContextMenu.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Tooltip } from '../../../ui/Tooltip.tsx'
import { PIPELINE_STEP_KIND_STYLES, STEP_KINDS } from '../catalogue/kinds.ts'
import type { Editing } from '../state/editing.ts'

type Kind = PipelineStep['type']

/** The kinds of steps as entries of a menu. */
export function useStepKindItems(onAdd: (kind: Kind) => void, isOffered: (kind: Kind) => boolean = () => true) {
  const t = useText()
  return STEP_KINDS.filter(isOffered).map((kind) => {
    const { icon: Icon, color } = PIPELINE_STEP_KIND_STYLES[kind]
    return {
      id: kind,
      label: t(`pipelines.stepTypes.${kind}`),
      icon: <Icon size={14} color={color} />,
      onSelect: () => onAdd(kind),
    }
  })
}

/** A button for each kind, or a menu of them where there is no room. */
function AddSteps({ onAdd }: { onAdd(kind: Kind): void }) {
  const t = useText()
  const button = useRef<HTMLButtonElement>(null)
  const [point, setPoint] = useState<{ x: number; y: number } | null>(null)
  const items = useStepKindItems(onAdd)
  const open = () => {
    const { left, bottom } = button.current!.getBoundingClientRect()
    setPoint((old) => (old ? null : { x: left, y: bottom + 6 }))
  }
  return (
    <>
      <div className="hidden items-center gap-1 @min-[1280px]:flex">
        {items.map(({ id, label, icon, onSelect }) => (
          <IconButton key={id} icon={icon} label={label} onClick={onSelect} />
        ))}
      </div>
      <Tooltip text={t('pipelines.editor.addStep')} disabled={point !== null} className="@min-[1280px]:hidden">
        <button
          ref={button}
          type="button"
          aria-label={t('pipelines.editor.addStep')}
          aria-haspopup="menu"
          aria-expanded={point !== null}
          className="flex h-8 cursor-pointer items-center gap-0.5 rounded-md px-2 text-muted hover:bg-hover hover:text-ink"
          onClick={open}
        >
          <Plus size={16} aria-hidden="true" />
          <ChevronDown size={12} aria-hidden="true" />
        </button>
      </Tooltip>
      <ContextMenu
        open={point !== null}
        point={point ?? { x: 0, y: 0 }}
        items={items}
        reference={false}
        triggerRef={button}
        toggleRef={button}
        ariaLabel={t('pipelines.editor.addStep')}
        onClose={() => setPoint(null)}
      />
    </>
  )
}

/** Whether all that stands here is published, and whether the draft is on its way. */
function DraftState({ isSaving, hasChanges }: { isSaving: boolean; hasChanges: boolean }) {
  const t = useText()
  const words = t(hasChanges ? 'pipelines.editor.unsavedDraft' : 'pipelines.editor.draftSaved')
  return (
    <Tooltip text={isSaving ? t('pipelines.editor.autosaving') : words}>
      <span role="status" className="grid size-8 place-items-center text-muted">
        {/* Not at every pause that the draft is saved. */}
        <span className="sr-only">{words}</span>
        {isSaving ? (
          <Spinner size={14} />
        ) : (
          <span className={`size-2 rounded-full ${hasChanges ? 'bg-warning' : 'bg-success'}`} />
        )}
      </span>
    </Tooltip>
  )
}

const WORDS = 'min-w-0 rounded-md px-2 py-1 text-ellipsis hover:bg-hover focus:bg-hover placeholder:text-faint'
const LINE = <hr className="mx-1.5 h-5 w-px border-0 bg-line-strong" />

interface Props {
  editing: Editing
  canEdit: boolean
  /** What keeps it from being published is told below. */
  isBlocked: boolean
  onAdd(kind: Kind): void
  onArrange(): void
  onSave(): void
  /** Where the workflow may be used, and whatever else its host offers. */
  availabilityControls?: ReactNode
  tools?: ReactNode
  /** What tries the workflow. */
  testTools?: ReactNode
  onCancel?: (() => void) | undefined
}

export function EditorHeader({ editing, canEdit, isBlocked, onAdd, onArrange, onSave, ...host }: Props) {
  const t = useText()
  const { content, pipeline, canUndo, canRedo, isPublishing, isDraftSaving, hasUnsavedChanges } = useStore(editing)
  const { name, description } = content
  /** A new one comes with a name that is there to be typed over. */
  const [isUnnamed] = useState(!pipeline && !hasUnsavedChanges)
  // Where room is short, the arrow alone leads back: the name needs it more.
  const close = host.onCancel && (
    <Button variant="ghost" className="@max-[1000px]:hidden" onClick={host.onCancel}>
      {t('common.close')}
    </Button>
  )
  const back = host.onCancel && <IconButton icon={<ArrowLeft />} label={t('common.back')} onClick={host.onCancel} />
  if (!canEdit)
    return (
      <header className="flex min-h-14 shrink-0 items-center gap-3 border-b border-line px-4">
        {back}
        <Workflow size={16} aria-hidden="true" className="shrink-0 text-muted" />
        <h2 className="truncate text-base font-semibold">{name}</h2>
        <p className="min-w-0 flex-1 truncate text-muted">{description}</p>
        {host.testTools}
        <Tag>{t('pipelines.editor.readOnly')}</Tag>
        {close}
      </header>
    )
  return (
    <header className="@container shrink-0 border-b border-line">
      {/* Beside a docked chat the tools take a line of their own: what publishes has to be in sight. */}
      <div className="flex min-h-14 items-center gap-1 px-4 @max-[640px]:flex-wrap @max-[640px]:py-2">
        {back}
        <Workflow size={16} aria-hidden="true" className="shrink-0 text-muted" />
        <input
          aria-label={t('pipelines.name')}
          placeholder={t('pipelines.name')}
          ref={isUnnamed ? typeOver : undefined}
          value={name}
          className={`field-sizing-content max-w-80 min-w-24 text-base font-semibold ${WORDS}`}
          onChange={({ target }) => editing.edit((old) => ({ ...old, name: target.value }), 'name')}
        />
        <input
          aria-label={t('pipelines.description')}
          placeholder={t('pipelines.description')}
          value={description}
          className={`hidden flex-1 text-muted ${host.availabilityControls ? '@5xl:block' : '@3xl:block'} ${WORDS}`}
          onChange={({ target }) => editing.edit((old) => ({ ...old, description: target.value }), 'description')}
        />
        {host.availabilityControls}
        <div className="ml-auto flex shrink-0 items-center gap-1">
          {host.tools}
          <AddSteps onAdd={onAdd} />
          {LINE}
          <IconButton icon={<LayoutGrid />} label={t('pipelines.editor.autoLayout')} onClick={onArrange} />
          <IconButton
            icon={<Undo2 />}
            label={t('pipelines.editor.undo')}
            tooltip={`${t('pipelines.editor.undo')} (Ctrl+Z)`}
            disabled={!canUndo}
            onClick={editing.undo}
          />
          <IconButton
            icon={<Redo2 />}
            label={t('pipelines.editor.redo')}
            tooltip={`${t('pipelines.editor.redo')} (Ctrl+Shift+Z)`}
            disabled={!canRedo}
            onClick={editing.redo}
          />
          {host.testTools}
          {!isPublishing && <DraftState isSaving={isDraftSaving} hasChanges={hasUnsavedChanges || !pipeline} />}
          {close}
          <Button
            disabled={isPublishing || isBlocked || !name.trim()}
            aria-busy={isPublishing}
            // Where the cloud answers at once, the second press of a double click would publish again.
            onClick={({ detail }) => {
              if (detail < 2) onSave()
            }}
          >
            {isPublishing && <Spinner />}
            {t('pipelines.editor.save')}
          </Button>
        </div>
      </div>
    </header>
  )
}
