/*
 * Edits the instructions shared by a workflow's agents, with buttons that insert tokens for card
 * values and questions, and a preview with sample values filled in. The text lives in the host's
 * start config, so an inserted token comes back through a render before the caret can be placed
 * behind it. Refs carry the caret position across that render. Readers get the preview without
 * textarea, token buttons or save state.
 */
import { useId, useLayoutEffect, useRef, useState } from 'react'
import { useText } from '../../../../core/i18n.ts'
import { Button } from '../../../../ui/Button.tsx'
import { errorIdOf, Field } from '../../../../ui/Field.tsx'
import { SectionHeading } from '../../../../ui/layout/SectionHeading.tsx'
import { useCanEdit } from '../../fields/reading.tsx'
import { fillInstructions, SHARED_INSTRUCTION_CARD_TOKENS } from '../../variables/start-config.ts'
import { toTemplateToken } from '../../model/tokens.ts'
import type { PanelHost } from '../host.ts'
import { instructionsProblem } from './start-edits.ts'

/** Whether what was typed here is safe. */
function SaveState({ host }: { host: PanelHost }) {
  const t = useText()
  // The order of the tests is the order of importance: a failed save hides the other states behind
  // a retry button.
  if (host.draftSaveError)
    return (
      <Button size="sm" variant="secondary" className="justify-self-start" onClick={host.onRetryDraftSave}>
        {t('pipelines.start.retrySave')}
      </Button>
    )
  // Used just while no save is running, so unsaved changes during a save are shown as "saving".
  const waiting = host.hasUnsavedChanges ? 'pipelines.start.notSaved' : 'pipelines.start.saved'
  return (
    <p role="status" className="text-2xs text-faint">
      {t(host.draftSaving ? 'pipelines.start.saving' : waiting)}
    </p>
  )
}

/** What every agent of the workflow is told first. */
export function InstructionsTab({ host, onShowInputs }: { host: PanelHost; onShowInputs(): void }) {
  const { startConfig, onStartConfigChange } = host
  const t = useText()
  const canEdit = useCanEdit()
  const id = useId()
  const field = useRef<HTMLTextAreaElement>(null)
  // Turns true at the first focus and stays so. Before that, the textarea's selection says nothing
  // about where the user wants a token.
  const wasFocused = useRef(false)
  const caret = useRef<number | null>(null)
  // Readers start with the preview open, as they have neither the textarea nor the button that
  // toggles it. This is just the initial value and doesn't follow a later change of `canEdit`.
  const [hasPreview, setPreview] = useState(!canEdit)
  const { sharedAgentInstructions: instructions, inputs } = startConfig
  const problem = instructionsProblem(startConfig, t)

  // Runs after each render, without a dependency list, and does nothing unless a token was just
  // inserted. By then React has written the new text, so the position exists, and a layout effect
  // moves the caret before the browser paints. Resetting the ref keeps later renders from pulling
  // the caret back.
  useLayoutEffect(() => {
    if (caret.current === null) return
    field.current?.focus()
    field.current?.setSelectionRange(caret.current, caret.current)
    caret.current = null
  })
  const insertSharedInstructionToken = (path: string) => {
    // The `!` holds because the token buttons and the textarea are both rendered under `canEdit`.
    // The buttons cancel `mousedown`, so a click doesn't take the focus, and the selection, away
    // from the textarea.
    const { selectionStart, selectionEnd } = field.current!
    // A field that was never focused gets the token at its end: for a text of five characters,
    // start and end are both 5.
    const [start, end] = wasFocused.current
      ? [selectionStart, selectionEnd]
      : [instructions.length, instructions.length]
    // The token replaces the selection. With `abc` and `b` selected, start is 1 and end is 2: the
    // result is `a`, the token, then `c`, and the caret lands at 1 plus the token's length.
    const before = instructions.slice(0, start) + toTemplateToken(path)
    caret.current = before.length
    onStartConfigChange((newest) => ({
      ...newest,
      schemaVersion: 2,
      sharedAgentInstructions: before + instructions.slice(end),
    }))
  }
  // The exact test for `card.title` must come before the prefix test, which would match it too. A
  // question is found by its `key`, not its id, and shows its name in place of an answer; an
  // unknown path leaves nothing.
  const preview = fillInstructions(instructions, (path) => {
    if (path === 'card.title') return t('pipelines.start.previewCardTitle')
    if (path.startsWith('card.')) return t('pipelines.start.previewCardValue')
    return inputs.find(({ key }) => path === `inputs.${key}`)?.name ?? ''
  })
  return (
    <>
      <section className="grid gap-2">
        <SectionHeading level={3} id={`${id}-title`} title={t('pipelines.start.sharedInstructions')}>
          {(canEdit || inputs.length > 0) && (
            <Button size="sm" variant="ghost" onClick={onShowInputs}>
              {inputs.length
                ? t('pipelines.start.manageInputs', { count: inputs.length })
                : t('pipelines.start.addInput')}
            </Button>
          )}
        </SectionHeading>
        <p className="-mt-1.5 text-xs leading-4 text-muted">{t('pipelines.start.sharedInstructionsHelp')}</p>
        {canEdit && (
          <Field id={id} error={problem}>
            <textarea
              ref={field}
              id={id}
              rows={7}
              aria-labelledby={`${id}-title`}
              aria-invalid={problem ? true : undefined}
              aria-describedby={errorIdOf(id, problem)}
              placeholder={t('pipelines.start.sharedInstructionsPlaceholder')}
              value={instructions}
              className="quillon-input resize-y"
              onFocus={() => void (wasFocused.current = true)}
              onChange={({ target: { value } }) =>
                onStartConfigChange((newest) => ({ ...newest, sharedAgentInstructions: value }), 'shared instructions')
              }
            />
          </Field>
        )}
      </section>
      {canEdit && (
        <div role="group" aria-label={t('pipelines.start.insertVariable')} className="flex flex-wrap gap-1.5">
          {[...SHARED_INSTRUCTION_CARD_TOKENS, ...inputs.map(({ key }) => `inputs.${key}`)].map((path) => (
            <button
              key={path}
              type="button"
              className="h-7 max-w-full truncate rounded-md border border-line px-2 font-mono text-2xs text-muted transition hover:bg-hover hover:text-ink"
              onMouseDown={(event) => event.preventDefault()}
              onClick={() => insertSharedInstructionToken(path)}
            >
              {toTemplateToken(path)}
            </button>
          ))}
        </div>
      )}
      <div className="grid gap-2">
        {canEdit && (
          <Button
            size="sm"
            variant="secondary"
            aria-expanded={hasPreview}
            className="justify-self-start"
            onClick={() => setPreview(!hasPreview)}
          >
            {t('pipelines.start.resolvedPreview')}
          </Button>
        )}
        {hasPreview && (
          <p className="rounded-lg border border-line bg-elevated px-3 py-2.5 whitespace-pre-wrap wrap-anywhere">
            {preview || <span className="text-faint">{t('pipelines.start.emptyInstructions')}</span>}
          </p>
        )}
      </div>
      {canEdit && <SaveState host={host} />}
    </>
  )
}
