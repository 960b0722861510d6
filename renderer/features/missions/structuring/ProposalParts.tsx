/*
 * Lists the parts of a proposal with a box for each, and offers an editor for a single subtask.
 * Neither component holds the choices or the texts: each click or keystroke reports the change to
 * the caller, and the new props bring it back. Choices are kept as what is left out, except for
 * the card's own steps, where the person marks those to keep. The caller decides whether the list
 * or the editor shows, from the subtask id reported by `onEdit`.
 */
import { ArrowLeft, ChevronRight } from 'lucide-react'
import { useId } from 'react'
import type { CardStructureProposal } from '../../../api/card-structure.ts'
import type { ChecklistItem } from '../../../api/cards.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { Checkbox } from '../../../ui/Checkbox.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Input } from '../../../ui/Input.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { MarkdownRenderer } from '../../../ui/markdown/MarkdownRenderer.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import type { LeftOut } from './proposal.ts'

interface Props {
  proposal: CardStructureProposal
  leftOut: LeftOut
  /**
   * Gets the complete choice, not just the change. Each handler therefore spreads `leftOut` first,
   * or the other choices would be lost.
   */
  onLeaveOut(leftOut: LeftOut): void
  onEdit(subtaskId: string): void
  /** Steps of the card that the new checklist replaces. */
  replaced: readonly ChecklistItem[]
}

/** The parts of a proposal, each to be taken or left. */
export function ProposalParts({ proposal, leftOut, onLeaveOut, onEdit, replaced }: Props) {
  const t = useText()
  const { description, checklist, subtasks } = proposal
  // Checklist items and subtasks share the one list of ids, so this works for both, as long as no
  // id appears in both.
  const isIn = (id: string) => !leftOut.ids.includes(id)
  // Adds the id or takes it out, in a new array each time. With a left out, toggling b gives a and
  // b, and toggling a then leaves b.
  const toggle = (id: string) =>
    onLeaveOut({ ...leftOut, ids: isIn(id) ? [...leftOut.ids, id] : leftOut.ids.filter((other) => other !== id) })
  // The description has no id and therefore a flag of its own. Both the box and a click on the
  // text end up here.
  const toggleDescription = () => onLeaveOut({ ...leftOut, description: !leftOut.description })
  return (
    <>
      <section>
        <div className="flex items-center gap-2.5">
          <Checkbox
            checked={!leftOut.description}
            ariaLabel={t('cardModal.structureDescription')}
            onChange={toggleDescription}
          />
          <SectionHeading level={3} title={t('cardModal.structureDescription')} />
        </div>
        {/* oxlint-disable-next-line jsx-a11y/click-events-have-key-events, jsx-a11y/no-static-element-interactions -- the box above does the same */}
        <div
          onClick={(event) => {
            // Links and buttons inside the rendered text keep their own effect and do not toggle
            // the description. `closest` also catches a click on something nested within them,
            // such as bold words in a link.
            if (!(event.target as Element).closest('a, button')) toggleDescription()
          }}
          className={`rounded-lg border border-line px-3 py-2.5 transition ${leftOut.description ? 'opacity-45' : ''}`}
        >
          <MarkdownRenderer content={description} headingOffset={3} />
        </div>
      </section>
      {checklist.length > 0 && (
        <section>
          <SectionHeading level={3} title={t('cardModal.structureChecklist')} count={checklist.length} />
          <ul>
            {checklist.map(({ id, title, isNew }) => (
              <li key={id}>
                {/* oxlint-disable-next-line jsx-a11y/click-events-have-key-events, jsx-a11y/no-static-element-interactions -- its box does the same */}
                <div
                  onClick={() => toggle(id)}
                  className="-mx-1.5 flex min-h-8 items-center gap-2.5 rounded-sm px-1.5 py-1 transition hover:bg-hover"
                >
                  <Checkbox checked={isIn(id)} ariaLabel={title} onChange={() => toggle(id)} />
                  <span className={`min-w-0 flex-1 wrap-anywhere ${isIn(id) ? '' : 'text-faint line-through'}`}>
                    {title}
                  </span>
                  {isNew && <Badge variant="accent">{t('cardModal.structureNewBadge')}</Badge>}
                </div>
              </li>
            ))}
          </ul>
        </section>
      )}
      {replaced.length > 0 && (
        <section>
          <SectionHeading level={3} title={t('cardModal.structureReplaced')} count={replaced.length} />
          <p className="mb-1 text-xs text-muted">{t('cardModal.structureReplacedHint')}</p>
          <ul>
            {replaced.map(({ id, title }) => {
              // Here a tick means the opposite of leaving out: these steps are already on the card
              // and are replaced unless ticked. Without a tick the title is struck through.
              const isKept = leftOut.keptSteps.includes(id)
              // The list as it will be after a click on this row, worked out ahead for the handler
              // below. With a kept, the row of b holds a and b, and the row of a holds an empty
              // list.
              const keptSteps = isKept ? leftOut.keptSteps.filter((other) => other !== id) : [...leftOut.keptSteps, id]
              return (
                <li key={id} className="flex min-h-8 items-center gap-2.5 py-1">
                  <Checkbox checked={isKept} ariaLabel={title} onChange={() => onLeaveOut({ ...leftOut, keptSteps })} />
                  <span className={`min-w-0 flex-1 wrap-anywhere ${isKept ? '' : 'text-faint line-through'}`}>
                    {title}
                  </span>
                </li>
              )
            })}
          </ul>
        </section>
      )}
      {subtasks.length > 0 && (
        <section>
          <SectionHeading level={3} title={t('cardModal.structureSubtasks')} count={subtasks.length} />
          <ul className="divide-y divide-line rounded-lg border border-line">
            {subtasks.map(({ id, title, description: text }) => (
              <li key={id} className={`flex items-center gap-2.5 pl-3 ${isIn(id) ? '' : 'opacity-45'}`}>
                <Checkbox checked={isIn(id)} ariaLabel={title} onChange={() => toggle(id)} />
                <button
                  type="button"
                  onClick={() => onEdit(id)}
                  className="flex min-h-10 min-w-0 flex-1 items-center gap-2 py-2 pr-3 text-left -outline-offset-2"
                >
                  <span className="min-w-0 flex-1">
                    <span className="block truncate">{title}</span>
                    {text && <span className="block truncate text-xs text-muted">{text.split('\n', 1)[0]}</span>}
                  </span>
                  <ChevronRight size={14} aria-hidden className="shrink-0 text-faint" />
                </button>
              </li>
            ))}
          </ul>
        </section>
      )}
    </>
  )
}

/**
 * What the editor needs from its owner, who keeps the subtask and decides when the editor closes.
 */
interface EditorProps {
  subtask: CardStructureProposal['subtasks'][number]
  /**
   * Carries only the field that changed. The caller has to merge it into the subtask, or the other
   * field would be lost.
   */
  onChange(changes: { title?: string; description?: string }): void
  onClose(): void
}

/**
 * Works without a draft of its own: each keystroke goes to `onChange`, and the field shows what
 * comes back as `subtask`. Back and Done therefore do the same. Both only close the editor, and
 * neither undoes an edit.
 */
export function SubtaskEditor({ subtask, onChange, onClose }: EditorProps) {
  const t = useText()
  const descriptionId = useId()
  return (
    <div className="grid animate-fade-up gap-4">
      <div className="flex items-center gap-2">
        <IconButton size="sm" icon={<ArrowLeft />} label={t('common.back')} onClick={onClose} />
        <h3 className="min-w-0 flex-1 font-semibold">{t('cardModal.structureSubtasks')}</h3>
        <Button size="sm" onClick={onClose}>
          {t('common.done')}
        </Button>
      </div>
      <Input
        label={t('cardModal.title')}
        value={subtask.title}
        onChange={({ target }) => onChange({ title: target.value })}
      />
      <Textarea
        id={descriptionId}
        label={t('cardModal.description')}
        rows={10}
        placeholder={t('cardModal.addDescription')}
        value={subtask.description ?? ''}
        onChange={({ target }) => onChange({ description: target.value })}
        className="min-h-40"
      />
    </div>
  )
}
