/*
 * Shows what a scan found in a repository and lets a person pick what the agent takes on. The list
 * draws one row for each item, and the state of the picks lives in the InstructionImport object
 * handed in as from, so a row reports a toggle and gets its checkbox back through props. Whether a
 * row can be picked is worked out from the skill library and the right to create skills. The
 * button at the end hands over to from.apply, which works on the picks and the preview held there.
 */
import { useId, useState } from 'react'
import type { InstructionImportPreview } from '../../../api/github.ts'
import type { Skill } from '../../../api/skills.ts'
import { useText } from '../../../core/i18n.ts'
import { Badge } from '../../../ui/Badge.tsx'
import { Button } from '../../../ui/Button.tsx'
import { Checkbox } from '../../../ui/Checkbox.tsx'
import { FoldMark } from '../../../ui/FoldMark.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { keyOfItem, mayTake, type InstructionImportItem } from './import-items.ts'
import type { InstructionImport } from './instruction-import.ts'

/**
 * A row holds no state of the import. What it gets is worked out by ImportPreview on each render,
 * so a skill that joins the library during an import gets its mark once the new library is passed
 * in.
 */
interface ItemProps {
  item: InstructionImportItem
  isPicked: boolean
  /**
   * Set for skills whose slug is in the library, never for rules. It drives a badge and does not
   * lock the row.
   */
  isKnown: boolean
  /**
   * True just for a skill that is missing from the library when the person may not create one. The
   * text can still be unfolded then, since this reaches the checkbox alone.
   */
  disabled: boolean
  onToggle(): void
}

/** It unfolds to the whole text that the agent would get. */
function Item({ item, isPicked, isKnown, disabled, onToggle }: ItemProps) {
  const t = useText()
  // Ties the button to the text it opens. It is named in aria-controls only while open, because
  // the pre element does not exist before that.
  const id = useId()
  // Kept by each row for itself, so several can be open at once. The key of kind and path keeps it
  // with the right item when the list is drawn again.
  const [isOpen, setOpen] = useState(false)
  return (
    <li className="rounded-lg border border-line bg-elevated">
      <div className="flex items-center gap-3 px-3 py-2">
        <Checkbox checked={isPicked} disabled={disabled} ariaLabel={item.name} onChange={onToggle} />
        <button
          type="button"
          aria-expanded={isOpen}
          aria-controls={isOpen ? id : undefined}
          onClick={() => setOpen(!isOpen)}
          className="flex min-w-0 flex-1 items-center gap-2 text-left"
        >
          <span className="min-w-0 flex-1">
            <span className="flex flex-wrap items-center gap-x-2 gap-y-1">
              <span className="font-medium wrap-anywhere">{item.name}</span>
              <Badge>{t(item.kind === 'rule' ? 'agent.section.rules' : 'agent.section.skills')}</Badge>
              {isKnown && <Badge variant="success">{t('agent.instructions.import.alreadyAvailable')}</Badge>}
            </span>
            <span className="block truncate font-mono text-xs leading-4.5 text-muted">{item.path}</span>
          </span>
          <FoldMark isOpen={isOpen} />
        </button>
      </div>
      {isOpen && (
        <pre
          id={id}
          className="border-t border-line p-3 font-mono text-xs leading-4.5 wrap-anywhere whitespace-pre-wrap select-text"
        >
          {item.content}
        </pre>
      )}
    </li>
  )
}

interface Props {
  from: InstructionImport
  preview: InstructionImportPreview
  library: readonly Skill[]
  /**
   * Guards the import button alone; who may not edit can still read and pick. The apply method
   * checks the same right again.
   */
  mayEdit: boolean
}

export function ImportPreview({ from, preview, library, mayEdit }: Props) {
  const t = useText()
  // The repository and ref shown come from the answer itself, not from the field above, so the
  // heading names what was really read.
  const { items, warnings, truncated, repository, ref } = preview
  // Locks the button and shows its spinner, so that a second click cannot start the same import
  // while one runs.
  const isApplying = from.running === 'apply'
  return (
    <section className="grid gap-3">
      <div>
        <SectionHeading title={t('agent.instructions.import.detected', { count: items.length })} level={3}>
          {items.length > 0 && (
            <Button variant="ghost" size="sm" onClick={from.toggleAll}>
              {t(from.picked.size ? 'common.deselectAll' : 'common.selectAll')}
            </Button>
          )}
        </SectionHeading>
        <p className="text-xs leading-4 wrap-anywhere text-muted">
          {repository} · {ref}
        </p>
      </div>
      {items.length === 0 && <p className="text-muted">{t('agent.instructions.import.empty')}</p>}
      <ul className="grid gap-2">
        {items.map((item) => (
          <Item
            key={keyOfItem(item)}
            item={item}
            isPicked={from.picked.has(keyOfItem(item))}
            isKnown={item.kind === 'skill' && library.some(({ slug }) => slug === item.slug)}
            disabled={!mayTake(item, library, from.mayCreate)}
            onToggle={() => from.toggle(item)}
          />
        ))}
      </ul>
      {(warnings.length > 0 || truncated) && (
        <Callout tone="warning">{t('agent.instructions.import.partial', { count: warnings.length })}</Callout>
      )}
      <div className="flex items-center justify-end gap-3">
        <span className="text-muted">{t('agent.instructions.import.selected', { count: from.picked.size })}</span>
        <Button
          disabled={!mayEdit || from.picked.size === 0 || isApplying}
          aria-busy={isApplying}
          onClick={() => void from.apply()}
        >
          {isApplying && <Spinner />}
          {t(isApplying ? 'common.importing' : 'agent.instructions.import.apply')}
        </Button>
      </div>
    </section>
  )
}
