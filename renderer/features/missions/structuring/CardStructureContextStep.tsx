/*
 * Lets a person check and complete what AI is told about the card: title, description, sources,
 * checklist, subtasks and depth. Edits live in a local context and reach the flow through `take`,
 * by autosave, by a change of sources or by one of the two buttons that go on. Each of these
 * passes through `withNewest`, which merges the local context with the newest stored one, so that
 * a colleague's changes are not overwritten. The history in `own` is the base of that merge and
 * also tells whether anything is still untold.
 */
import { X } from 'lucide-react'
import { useId, useState } from 'react'
import {
  isContextWhole,
  type CardStructureContext,
  type StructureDocumentSelection,
} from '../../../api/card-structure.ts'
import { fillParts } from '../../../api/plain-parts.ts'
import { useText } from '../../../core/i18n.ts'
import { isSame } from '../../../core/is-same.ts'
import { Button } from '../../../ui/Button.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Input } from '../../../ui/Input.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import { mergeRecord } from '../../../ui/forms/shared-record.ts'
import { useFormAutosave } from '../../../ui/forms/useFormAutosave.ts'
import type { CardStructureFlow } from './flow.ts'
import { MAX_STRUCTURE_SOURCE_DOCUMENTS, normalizeStructureDocumentSelection } from './sources.ts'
import { StepFrame } from './StepFrame.tsx'
import { StructureSourcesPicker } from './StructureSourcesPicker.tsx'
import { useSourcesPreview } from './use-sources-preview.ts'

const SAVE_AFTER_MS = 800
/**
 * Has to run from 1 without gaps: `Depth` finds the button of a value at the index value minus 1.
 */
const DEPTHS = [1, 2, 3, 4, 5] as const
/**
 * Arrow keys of a radio group, right and up for more, left and down for less. Other keys give
 * undefined and are left to the browser.
 */
const STEPS: Partial<Record<string, number>> = { ArrowRight: 1, ArrowUp: 1, ArrowLeft: -1, ArrowDown: -1 }

interface EntriesProps {
  title: string
  /** What its field asks for. */
  asks: string
  entries: readonly string[]
  /**
   * Gets the whole new list. The given one is not changed in place.
   */
  onChange(entries: string[]): void
}

/**
 * Keeps only the unfinished text. The list itself belongs to the caller, who passes it back in
 * after each change.
 */
function Entries({ title, asks, entries, onChange }: EntriesProps) {
  const t = useText()
  const [typed, setTyped] = useState('')
  // Runs on Enter and on leaving the field, so text that was never confirmed still joins the list.
  // Clearing the field keeps the blur that follows an Enter from adding the entry twice, and
  // blanks alone add nothing.
  const add = () => {
    if (typed.trim()) onChange([...entries, typed.trim()])
    setTyped('')
  }
  return (
    <section>
      <SectionHeading level={3} title={title} count={entries.length || undefined} />
      <ul>
        {entries.map((entry, at) => (
          // oxlint-disable-next-line react/no-array-index-key -- two may read alike
          <li key={`${at} ${entry}`} className="group flex min-h-8 items-center gap-2">
            <span className="min-w-0 flex-1 wrap-anywhere">{entry}</span>
            <IconButton
              size="sm"
              icon={<X />}
              label={t('cardModal.structureRemoveEntry', { title: entry })}
              className="opacity-0 group-hover:opacity-100 focus-visible:opacity-100 pointer-coarse:opacity-100"
              onClick={() => onChange(entries.toSpliced(at, 1))}
            />
          </li>
        ))}
      </ul>
      <Input
        aria-label={`${title}: ${asks}`}
        placeholder={asks}
        value={typed}
        onChange={({ target }) => setTyped(target.value)}
        onBlur={add}
        onKeyDown={(event) => {
          // While an input method is composing, Enter confirms the suggested characters and must
          // not add a half-written entry.
          if (event.key !== 'Enter' || event.nativeEvent.isComposing) return
          event.preventDefault()
          add()
        }}
      />
    </section>
  )
}

/**
 * A radio group built from buttons. Only the chosen one can be reached with Tab; the arrow keys
 * move choice and focus together.
 */
function Depth({ depth, onChange }: { depth: number; onChange(depth: number): void }) {
  const t = useText()
  const label = (value: number) => t(`cardModal.structureDepth${value as (typeof DEPTHS)[number]}`)
  return (
    <section>
      <SectionHeading level={3} title={t('cardModal.structureDepthLabel')}>
        <span className="text-muted">{label(depth)}</span>
      </SectionHeading>
      {/* oxlint-disable-next-line jsx-a11y/interactive-supports-focus -- the chosen one has the focus */}
      <div
        role="radiogroup"
        aria-label={t('cardModal.structureDepthLabel')}
        className="flex gap-1"
        onKeyDown={(event) => {
          const step = STEPS[event.key]
          // From depth 2, ArrowRight finds 3. From 5 it looks for 6, finds nothing and stays, so
          // the ends do not wrap around. For any other key this finds the present depth, which the
          // missing `step` then turns down.
          const next = DEPTHS.find((value) => value === depth + (step ?? 0))
          if (!step || !next) return
          event.preventDefault()
          onChange(next)
          // The buttons stand in the order of `DEPTHS`, so depth 3 is at index 2. Without this the
          // focus would stay on a button that has just left the Tab order.
          event.currentTarget.querySelectorAll('button')[next - 1]?.focus()
        }}
      >
        {DEPTHS.map((value) => (
          <button
            key={value}
            type="button"
            role="radio"
            aria-checked={value === depth}
            tabIndex={value === depth ? 0 : -1}
            aria-label={label(value)}
            onClick={() => onChange(value)}
            className="group flex-1 rounded-sm py-2"
          >
            <span
              className={`block h-1.5 rounded-full transition ${value <= depth ? 'bg-accent-fill' : 'bg-press group-hover:bg-line-strong'}`}
            />
          </button>
        ))}
      </div>
      <div className="flex justify-between text-xs text-muted">
        <span>{t('cardModal.structureDepthConcise')}</span>
        <span>{t('cardModal.structureDepthDetailed')}</span>
      </div>
    </section>
  )
}

const NOTHING_TOLD = { title: '', checklist: [], subtasks: [] }

/** What AI is told about the card before it structures it. */
export function CardStructureContextStep({ flow }: { flow: CardStructureFlow }) {
  const t = useText()
  const { structure, take, back } = flow
  const descriptionId = useId()
  const newest: CardStructureContext = fillParts({ ...structure.context }, NOTHING_TOLD)
  // Takes the stored context only as its start. Later versions come in through the comparison with
  // `seen` below.
  const [context, setContext] = useState(newest)
  /** As this person has known and told it, the last first. */
  const [own, setOwn] = useState([context])
  /** What is told, with what a colleague has told meanwhile. */
  const withNewest = () => {
    // Puts the present context first in `own`, which marks it as told, while the merge still uses
    // the history from before this call. It sets state, so it belongs in event handlers and in
    // saving, not in rendering.
    setOwn([context, ...own])
    return mergeRecord(context, own, newest, true)
  }
  const [seen, setSeen] = useState(newest)
  // Compared by content, because a change elsewhere in the structure can bring a new object that
  // says the same. Setting `seen` while rendering ends the comparison on the next pass.
  if (!isSame(newest, seen)) {
    setSeen(newest)
    // Nothing that was typed here is left to be told: AI hears what shows.
    if (isSame(context, own[0])) {
      setContext(newest)
      setOwn([newest, ...own])
    }
  }
  const selection = normalizeStructureDocumentSelection(structure.documentSelection)
  // Kept as it was on mount, so the autosave sees no change from the server. Such changes are
  // handled by `seen` and `withNewest`, which is why `onServerChange` has nothing to do.
  const [serverKey] = useState(() => JSON.stringify(structure.context))
  useFormAutosave({
    draftKey: JSON.stringify(context),
    serverKey,
    delay: SAVE_AFTER_MS,
    // It is stored as a whole.
    canSave: isContextWhole(structure.context),
    save: async () => {
      // Compares identity, not content: `own[0]` is the very object last told or taken over, and
      // every edit makes a new one.
      if (context !== own[0]) take({ type: 'saved', context: withNewest(), selection })
    },
    onServerChange: () => {},
  })
  const sources = useSourcesPreview({
    context,
    documentSelection: selection,
    refinementRounds: structure.refinementRounds,
  })
  // Returns a new object even for an equal value. The check in `save` depends on that.
  const change = (changes: Partial<CardStructureContext>) => setContext((before) => ({ ...before, ...changes }))
  // A choice of documents is handed on at once, without the autosave delay, and takes the typed
  // text along. Documents beyond the maximum are cut off at the end of the list.
  const select = ({ mode, documentIds }: StructureDocumentSelection) =>
    take({
      type: 'saved',
      context: withNewest(),
      selection: { mode, documentIds: documentIds.slice(0, MAX_STRUCTURE_SOURCE_DOCUMENTS) },
    })
  // Both ways on need a title that is more than blanks, and a sources preview that has loaded
  // without an error.
  const isBlocked = !context.title.trim() || sources.isLoading || sources.error !== null
  return (
    <StepFrame
      footer={
        <div className="flex flex-wrap items-center gap-2">
          <Button variant="ghost" size="sm" className="mr-auto" onClick={back}>
            {t('common.back')}
          </Button>
          <Button
            variant="secondary"
            size="sm"
            disabled={isBlocked}
            onClick={() => take({ type: 'refine', context: withNewest(), selection })}
          >
            {t('cardModal.structureRefineFirst')}
          </Button>
          <Button
            size="sm"
            disabled={isBlocked}
            onClick={() => take({ type: 'generate', context: withNewest(), selection })}
          >
            {t('cardModal.structureGenerate')}
          </Button>
        </div>
      }
    >
      <div>
        <h3 className="text-md font-semibold">{t('cardModal.structureContextTitle')}</h3>
        <p className="text-muted">{t('cardModal.structureTooltip')}</p>
      </div>
      <Input
        label={t('cardModal.title')}
        placeholder={t('card.titlePlaceholder')}
        value={context.title}
        onChange={({ target }) => change({ title: target.value })}
      />
      <Textarea
        id={descriptionId}
        label={t('cardModal.description')}
        rows={4}
        placeholder={t('cardModal.addDescription')}
        value={context.description}
        onChange={({ target }) => change({ description: target.value })}
        className="field-sizing-content max-h-80 min-h-24"
      />
      <StructureSourcesPicker variant="context" selection={selection} sources={sources} onSelectionChange={select} />
      <Entries
        title={t('cardTemplate.item.checklist')}
        asks={t('card.checklist.newItem')}
        entries={context.checklist}
        onChange={(checklist) => change({ checklist })}
      />
      <Entries
        title={t('card.subtasks')}
        asks={t('subtask.addPlaceholder')}
        entries={context.subtasks}
        onChange={(subtasks) => change({ subtasks })}
      />
      <Depth depth={context.depth} onChange={(depth) => change({ depth })} />
    </StepFrame>
  )
}
