/*
 * Shows the rules of an agent as a searchable list beside an editor for the selected one. The
 * component keeps only the search text; the rules and the selected index live in the object it is
 * given, and changes go through its update function as steps from the former list to the next.
 * Typing therefore rewrites the draft at the selected index, and list and editor both follow from
 * it. Saving happens elsewhere.
 */
import { Copy, ListChecks, Plus, Trash2 } from 'lucide-react'
import { useEffect, useRef, useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { PaneEmpty } from '../../../ui/layout/PaneState.tsx'
import { SearchField } from '../../../ui/layout/SearchField.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { SplitView } from '../../../ui/layout/SplitView.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import type { Rules } from './agent-instructions.ts'
import { PickButton } from './PickButton.tsx'
import { addRule, deleteRule, duplicateRule, writeRule } from './rules.ts'

/** One rule. A new one waits to be written. */
function RuleEditor({ rules: { rules, selected, update, mayEdit } }: { rules: Rules }) {
  const t = useText()
  const field = useRef<HTMLTextAreaElement>(null)
  const rule = rules[selected]
  // The number of rules when the effect last ran. It starts at the present length, so opening the
  // tab does not take the focus.
  const count = useRef(rules.length)
  // Focuses the field only when the list has grown and the selected rule is empty. Adding to 'a',
  // 'b' gives three rules with '' selected, so the cursor moves there; copying 'a' also grows the
  // list, but leaves the focus alone.
  useEffect(() => {
    if (rules.length > count.current && rules[selected] === '') field.current?.focus()
    // Kept up when the list shrinks too: going from 3 to 2 and back to 3 must count as growth the
    // second time.
    count.current = rules.length
  }, [rules, selected])
  // Compared with undefined because an empty string is a rule being written, whereas undefined
  // means that the index points at nothing, as in an empty list. The hooks have to stay above this
  // return.
  if (rule === undefined)
    return (
      <PaneEmpty
        icon={<ListChecks aria-hidden />}
        title={t('agent.instructions.rules.noSelection')}
        description={t('agent.instructions.rules.noSelectionHint')}
      />
    )
  const title = t('agent.instructions.rules.editorTitle', { number: selected + 1 })
  return (
    <div className="flex min-h-0 flex-1 flex-col gap-2 p-5">
      <div>
        <SectionHeading title={title} level={3}>
          <IconButton
            icon={<Copy />}
            label={t('agent.instructions.rules.duplicate')}
            disabled={!mayEdit}
            onClick={() => update(duplicateRule)}
          />
          <IconButton
            icon={<Trash2 />}
            label={t('common.delete')}
            disabled={!mayEdit}
            onClick={() => update(deleteRule)}
          />
        </SectionHeading>
        <p className="text-xs leading-4 text-muted">{t('agent.instructions.rules.editorHint')}</p>
      </div>
      <div className="grid min-h-40 flex-1">
        <Textarea
          ref={field}
          id="agent-rule"
          aria-label={title}
          spellCheck
          className="h-full resize-none"
          placeholder={t('agent.placeholder.rule')}
          readOnly={!mayEdit}
          value={rule}
          onChange={({ target }) => update((before) => writeRule(before, target.value))}
        />
      </div>
      <p className="flex justify-between gap-3 text-xs leading-4 text-muted">
        <span>{t('agent.instructions.rules.markdownHint')}</span>
        <span className="tabular-nums">{t('agent.instructions.rules.characters', { count: rule.length })}</span>
      </p>
    </div>
  )
}

/** The rules of an agent, and one of them to be written. */
export function RulesTab({ rules }: { rules: Rules }) {
  const t = useText()
  const [search, setSearch] = useState('')
  const words = search.trim().toLowerCase()
  // The index is taken from the full list before filtering, because selection, key and shown
  // number all refer to it. Searching 'b' in 'a', 'b' leaves one entry with index 1, shown as
  // number 2. An empty search matches every rule, while an empty rule matches only an empty
  // search.
  const found = rules.rules.flatMap((rule, at) => (rule.toLowerCase().includes(words) ? [{ rule, at }] : []))
  // The editor gets the unfiltered rules, so a search never closes the rule being written. Picking
  // an entry changes only the index and keeps the rules of the latest state.
  return (
    <SplitView
      width={280}
      isNarrow={false}
      isDetailOpen
      listLabel={t('agent.section.rules')}
      detailLabel={t('agent.instructions.rules.editorTitle', { number: rules.selected + 1 })}
      list={
        <>
          <div className="grid gap-2 p-3">
            <SearchField
              className="w-full"
              label={t('agent.instructions.rules.search')}
              value={search}
              onChange={setSearch}
            />
            {rules.mayEdit && (
              <Button variant="secondary" onClick={() => rules.update(addRule)}>
                <Plus size={14} aria-hidden />
                {t('agent.action.addRule')}
              </Button>
            )}
          </div>
          {found.length === 0 && rules.rules.length > 0 && (
            <p className="px-5 text-muted">{t('agent.instructions.rules.empty')}</p>
          )}
          <ul className="relative min-h-0 flex-1 overflow-y-auto px-2.5 pb-3">
            {found.map(({ rule, at }) => (
              <PickButton
                key={at}
                isCurrent={at === rules.selected}
                title={t('agent.instructions.rules.ruleNumber', { number: at + 1 })}
                detail={rule.trim() || t('agent.instructions.rules.untitled')}
                onPick={() => rules.update((before) => ({ ...before, selected: at }))}
              />
            ))}
          </ul>
        </>
      }
    >
      <RuleEditor rules={rules} />
    </SplitView>
  )
}
