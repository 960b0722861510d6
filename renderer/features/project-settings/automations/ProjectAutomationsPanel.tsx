/*
 * Puts a project's two kinds of automation on one pane: the section for mail senders, then the
 * rules that act on cards. Rules and actions come from useAutomations, and a row only reports
 * clicks upwards. Choices for a new rule are held here and not in the form, so they outlive it
 * when it closes. Deleting takes two steps: a row's bin stores the rule, which opens the shared
 * dialog, and confirming there calls remove.
 */
import { Plus, Trash2, Zap } from 'lucide-react'
import { useState } from 'react'
import type { ProjectAutomation } from '../../../api/project-settings.ts'
import { useText } from '../../../core/i18n.ts'
import { phrase } from '../../../core/names.ts'
import { Button } from '../../../ui/Button.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { PaneEmpty, PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { RetryCallout } from '../../../ui/layout/RetryCallout.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Toggle } from '../../../ui/Toggle.tsx'
import { useProjectData, useScopeData } from '../../projects/public.ts'
import { AUTOMATION_ACTION_TYPES } from './actions.ts'
import { useAutomations } from './automations.ts'
import { describeAutomationRule } from './describe.ts'
import { FIRST_DRAFT } from './draft.ts'
import { MailSenderAutoLinkRulesSection } from './MailSenderAutoLinkRulesSection.tsx'
import { NewRule } from './NewRule.tsx'

/** From one rule to the next, as they come in. */
const STEP_MS = 35

interface RowProps {
  rule: ProjectAutomation
  /**
   * Place in the list from 0, used only for the delay of the fade: the first three rows start
   * after 0, 35 and 70 ms.
   */
  index: number
  /**
   * Locks the toggle while a switch of this rule is under way, so a second click cannot start from
   * the old state.
   */
  isBusy: boolean
  /**
   * Undefined without the right to edit; the toggle then stays visible but disabled.
   */
  onToggle: (() => void) | undefined
  /**
   * Undefined leaves the bin out altogether. Calling it deletes nothing yet, it only brings up the
   * dialog.
   */
  onDelete: (() => void) | undefined
}

/**
 * Columns and members are read here because a rule stores ids, and its line of text needs the
 * names that belong to them now.
 */
function RuleRow({ rule, index, isBusy, onToggle, onDelete }: RowProps) {
  const t = useText()
  const { members } = useProjectData()
  const { columns } = useScopeData()
  const { name, enabled, action } = rule
  // A stored rule may carry an action that is not in the list; it then gets the general icon and
  // the row still renders.
  const Icon = AUTOMATION_ACTION_TYPES.find(({ type }) => type === action.type)?.Icon ?? Zap
  return (
    <li
      className="group flex min-h-13 animate-fade-in items-center gap-3 px-3 py-2.5"
      style={{ animationDelay: `${index * STEP_MS}ms` }}
    >
      <Icon size={16} aria-hidden className={`shrink-0 ${enabled ? 'text-amber' : 'text-faint'}`} />
      <div className={`min-w-0 flex-1 ${enabled ? '' : 'text-muted'}`}>
        <p className="truncate font-medium">{name}</p>
        <p className="line-clamp-2 text-xs leading-4 text-muted">
          {describeAutomationRule(rule, { columns, members }, t)}
        </p>
      </div>
      {onDelete && (
        <IconButton
          size="sm"
          icon={<Trash2 />}
          label={t('common.delete')}
          about={name}
          className="group-focus-within:opacity-100 group-hover:opacity-100 [@media(hover:hover)]:opacity-0"
          onClick={onDelete}
        />
      )}
      <Toggle
        checked={enabled}
        disabled={!onToggle || isBusy}
        ariaLabel={phrase(t(enabled ? 'automation.disable' : 'automation.enable'), ': ', name)}
        onChange={() => onToggle?.()}
      />
    </li>
  )
}

/** What happens by itself: mail that is linked to the project, and rules that act on its cards. */
export function ProjectAutomationsPanel() {
  const t = useText()
  const { projectId } = useProjectData()
  // The hook adds create, toggle and remove together, and only with the right to edit. Their
  // presence is therefore the permission check in the markup below, with no separate flag.
  const { rules, loadError, reload, failure, isBusy, create, toggle, remove } = useAutomations()
  // While the form is open, both the add button and the empty state are hidden.
  const [isAdding, setAdding] = useState(false)
  /** The next rule begins with the choices of the last one. */
  const [draft, setDraft] = useState(FIRST_DRAFT)
  // Holds the whole rule and not just its id, since the dialog names it in the title. null means
  // closed, and the title then gets an empty name.
  const [leaving, setLeaving] = useState<ProjectAutomation | null>(null)
  // The disabled count is the remainder: of 5 rules with 3 enabled, the heading is given 3 and 2.
  // Before the rules are loaded this is 0 and the heading has no count.
  const enabled = rules?.filter((rule) => rule.enabled).length ?? 0
  return (
    <div className="grid gap-6">
      <MailSenderAutoLinkRulesSection />
      <section className="grid gap-3">
        <SectionHeading
          level={3}
          icon={<Zap aria-hidden />}
          title={t('automation.title')}
          count={rules?.length ? t('automation.count', { enabled, disabled: rules.length - enabled }) : undefined}
        >
          {create && rules && !isAdding && (
            <Button variant="secondary" size="sm" onClick={() => setAdding(true)}>
              <Plus size={14} aria-hidden />
              {t('automation.add')}
            </Button>
          )}
        </SectionHeading>
        {loadError && <RetryCallout onRetry={reload}>{loadError}</RetryCallout>}
        {failure && (
          <Callout tone="error" role="alert">
            {failure}
          </Callout>
        )}
        {create && isAdding && (
          <NewRule
            projectId={projectId}
            draft={draft}
            onChange={(changes) => setDraft({ ...draft, ...changes })}
            create={create}
            onClose={() => setAdding(false)}
          />
        )}
        {!rules && !loadError && <PaneLoading rows={2} />}
        {rules?.length === 0 && !isAdding && (
          <PaneEmpty icon={<Zap aria-hidden />} title={t('automation.empty')} description={t('automation.emptyHint')} />
        )}
        {rules && rules.length > 0 && (
          <ul className="divide-y divide-line rounded-lg border border-line bg-floor">
            {rules.map((rule, index) => (
              <RuleRow
                key={rule.id}
                rule={rule}
                index={index}
                isBusy={isBusy(rule.id)}
                onToggle={toggle && (() => void toggle(rule))}
                onDelete={remove && (() => setLeaving(rule))}
              />
            ))}
          </ul>
        )}
      </section>
      <ConfirmDialog
        isOpen={leaving !== null}
        danger
        title={t('automation.deleteTitle', { name: leaving?.name ?? '' })}
        message={t('automation.deleteConfirm')}
        confirmLabel={t('common.delete')}
        onConfirm={() => {
          // The right to edit can go while the dialog is open; remove is then undefined and
          // confirming merely closes it. The promise is not awaited because a failed deletion is
          // reported through failure.
          if (leaving) void remove?.(leaving)
          // Closes without waiting for the cloud. The row stays in the list until remove has gone
          // through.
          setLeaving(null)
        }}
        onCancel={() => setLeaving(null)}
      />
    </div>
  )
}
