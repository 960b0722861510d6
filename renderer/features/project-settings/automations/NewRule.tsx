/*
 * Shows the form for a new automation rule: a name, a trigger, an action and the one field that
 * the action needs. The name is a session draft kept here, while the other choices belong to the
 * parent and change through onChange. On each render those choices are fitted to the columns and
 * members that exist, and ruleOf turns them into a rule or null. That result decides both whether
 * the button can be used and what create receives.
 */
import { AUTOMATION_TRIGGER_EVENTS } from '../../../api/project-settings.ts'
import { useText } from '../../../core/i18n.ts'
import { getPriorityLabel } from '../../../ui/cards/priority.ts'
import { FormFoot } from '../../../ui/forms/FormFoot.tsx'
import { useSessionDraft } from '../../../ui/forms/useSessionDraft.ts'
import { useSubmission } from '../../../ui/forms/useSubmission.ts'
import { Input } from '../../../ui/Input.tsx'
import { displayName } from '../../../ui/people/assignees.ts'
import { SelectField } from '../../../ui/select/SelectField.tsx'
import { useProjectData, useScopeData } from '../../projects/public.ts'
import { AUTOMATION_ACTION_TYPES } from './actions.ts'
import { AUTOMATION_PRIORITIES, AUTOMATION_TRIGGER_LABELS, CARD_STATES } from './describe.ts'
import { ruleOf, settled, type RuleDraft } from './draft.ts'

/**
 * The colours hang on aria-checked, so what is seen and what a screen reader is told come from the
 * same attribute. The class names are written out in full because Tailwind finds them by scanning
 * the source text; names put together at run time would get no styles.
 */
const TINTS = {
  low: 'aria-checked:border-blue/50 aria-checked:bg-blue/15 aria-checked:text-blue',
  medium: 'aria-checked:border-amber/50 aria-checked:bg-amber/15 aria-checked:text-amber',
  high: 'aria-checked:border-orange/50 aria-checked:bg-orange/15 aria-checked:text-orange',
}

interface FormProps {
  /**
   * NewRule receives the choices as stored by the parent, whereas ActionField is given the settled
   * ones.
   */
  draft: RuleDraft
  /**
   * Takes only the fields that changed; the parent lays them over the rest, so switching the
   * action does not lose the column or person chosen before.
   */
  onChange(changes: Partial<RuleDraft>): void
}

/** What belongs to the chosen action. */
function ActionField({ draft, onChange }: FormProps) {
  const t = useText()
  const { members } = useProjectData()
  const { columns } = useScopeData()
  // The case decides which single field of the draft is edited; the values for other actions stay
  // in the draft untouched.
  switch (draft.action) {
    // A settled draft already names the first column if none was chosen, so the field is empty
    // only when there are no columns.
    case 'move_card':
      return (
        <SelectField
          label={t('automation.destinationStatus')}
          value={draft.columnId}
          options={columns.map(({ id, name }) => ({ value: id, label: name }))}
          onChange={(columnId) => onChange({ columnId })}
        />
      )
    // These options are a fixed list, so unlike columns and members they need no settling.
    case 'set_status':
      return (
        <SelectField
          label={t('automation.statusLabel')}
          value={draft.status}
          options={CARD_STATES.map(({ value, label }) => ({ value, label: t(label) }))}
          onChange={(status) => onChange({ status })}
        />
      )
    // Plain buttons act as radios here. Their type of "button" matters: a button inside a form
    // submits it by default, and picking a priority would then create the rule.
    case 'set_priority':
      return (
        <div className="grid gap-1.5">
          <span className="text-xs font-semibold text-muted">{t('automation.priorityLabel')}</span>
          <div role="radiogroup" aria-label={t('automation.priorityLabel')} className="flex gap-1.5">
            {AUTOMATION_PRIORITIES.map((priority) => (
              <button
                key={priority}
                type="button"
                role="radio"
                aria-checked={priority === draft.priority}
                className={`h-9 flex-1 rounded-lg border border-line-strong text-muted transition hover:bg-hover ${TINTS[priority]}`}
                onClick={() => onChange({ priority })}
              >
                {getPriorityLabel(t, priority)}
              </button>
            ))}
          </div>
        </div>
      )
    // With no members the field is disabled and shows its placeholder. userId is then empty,
    // ruleOf gives null and the rule cannot be created.
    case 'assign_user':
      return (
        <SelectField
          label={t('automation.assigneeLabel')}
          value={draft.userId}
          placeholder={t('automation.noMembers')}
          disabled={members.length === 0}
          options={members.map((member) => ({
            value: member.userId,
            label: displayName(member),
            description: member.email,
          }))}
          onChange={(userId) => onChange({ userId })}
        />
      )
    // Archiving needs no further choice, so the second half of the row stays empty.
    case 'archive_card':
      return null
  }
}

interface Props extends FormProps {
  projectId: string
  /**
   * The type is taken from ruleOf without its null, so only a complete rule can be passed on.
   */
  create(rule: NonNullable<ReturnType<typeof ruleOf>>): Promise<void>
  onClose(): void
}

export function NewRule({ projectId, create, onClose, ...form }: Props) {
  const t = useText()
  const { members } = useProjectData()
  const { columns } = useScopeData()
  const [name, setName, nameTaken] = useSessionDraft(`new-rule.${projectId}`)
  const { isBusy, error, submit } = useSubmission(true, 'api.automations.createError', t('automation.add'))
  // With columns c1 and c3 and a stored columnId of c2, the form shows and sends c1. The parent's
  // draft still says c2, so that choice returns if the column does.
  const draft = settled(form.draft, { columns, members })
  // Worked out on each render, so the button follows the name and the choices without a separate
  // check.
  const rule = ruleOf(name, draft)
  const { onChange } = form
  const send = () => {
    // Narrows the type for create, and also stops a submit event that arrives while something is
    // missing.
    if (!rule) return
    void submit(async () => {
      await create(rule)
      // Follows create so that a rejection leaves the name in place for another attempt. Closing
      // is handed to submit separately, as the step after the work.
      nameTaken(name)
    }, onClose)
  }
  return (
    <form
      aria-label={t('automation.add')}
      className="grid gap-3 rounded-lg border border-line bg-floor p-4"
      onSubmit={(event) => {
        // Keeps the browser from sending the form itself, which would leave the page.
        event.preventDefault()
        send()
      }}
    >
      <Input
        autoFocus
        label={t('automation.ruleNamePlaceholder')}
        value={name}
        onChange={({ target }) => setName(target.value)}
      />
      <div className="grid gap-3 sm:grid-cols-2">
        <SelectField
          label={t('automation.triggerLabel')}
          value={draft.trigger}
          options={AUTOMATION_TRIGGER_EVENTS.map((value) => ({ value, label: t(AUTOMATION_TRIGGER_LABELS[value]!) }))}
          onChange={(trigger) => onChange({ trigger })}
        />
        {draft.trigger === 'task_moved' && (
          <SelectField
            label={t('automation.conditionTargetStatus')}
            value={draft.toColumnId}
            options={[
              { value: '', label: t('automation.allStatuses') },
              ...columns.map((column) => ({ value: column.id, label: column.name })),
            ]}
            onChange={(toColumnId) => onChange({ toColumnId })}
          />
        )}
      </div>
      <div className="grid gap-3 sm:grid-cols-2">
        <SelectField
          label={t('automation.actionLabel')}
          value={draft.action}
          options={AUTOMATION_ACTION_TYPES.map(({ type, label }) => ({ value: type, label: t(label) }))}
          onChange={(action) => onChange({ action })}
        />
        <ActionField draft={draft} onChange={onChange} />
      </div>
      <FormFoot
        error={error}
        isBusy={isBusy}
        canSubmit={rule !== null}
        submitLabel={t('common.create')}
        onLeave={onClose}
      />
    </form>
  )
}
