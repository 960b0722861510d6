/*
 * Draws the form for one agent, from the template it starts with down to the last error. It keeps
 * no state: everything is read from `creation`, and edits go back through `change` as partial
 * changes, apart from tool access, which has callbacks of its own. The execution mode decides what
 * follows it: `external_mcp` brings a note, `local_desktop` the runner's fields. The form has no
 * submit button inside; one elsewhere on the page can reach it by the form's id, and submitting
 * calls `submitCreateAgent`.
 */
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Input } from '../../../ui/Input.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { SectionHeading } from '../../../ui/layout/SectionHeading.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import { ToolAccessPolicyPicker } from '../../tool-access/public.ts'
import { ChoiceButtons } from '../../../ui/ChoiceButtons.tsx'
import { EXECUTION_MODES } from '../form/form-state.ts'
import { LocalRunnerSection } from '../form/LocalRunnerSection.tsx'
import { EXECUTION_ICONS, EXECUTION_LABELS } from '../form/ModeFields.tsx'
import { AdvancedOptions } from './AdvancedOptions.tsx'
import type { Creation } from './creation.ts'
import { rename, slugOf } from './draft.ts'
import { templateWords } from './templates.ts'
import { TemplateIcon } from './TemplateIcon.tsx'

interface Props {
  /**
   * Becomes the id of the form element, so it must be the one that the submit button outside names
   * in its `form` attribute. The description field derives its own id from it.
   */
  id: string
  orgSlug: string
  wsSlug: string
  canManage: boolean
  creation: Creation
}

/** The button that was pressed stays in sight, the end of the form may not. */
const bringIntoView = (answer: HTMLElement | null) => answer?.scrollIntoView({ block: 'nearest' })

/** What the agent is made from, and the way back to the others. */
function Origin({ creation: { template, backToTemplates } }: Pick<Props, 'creation'>) {
  // Without a template the icon name is undefined, which `TemplateIcon` turns into its default
  // picture, and the texts for a custom profile are used.
  const t = useText()
  return (
    <div className="flex flex-wrap items-center gap-3 rounded-lg border border-line bg-elevated p-3">
      <span className="grid size-10 shrink-0 place-items-center rounded-full bg-ai/15 text-ai">
        <TemplateIcon icon={template?.icon} size={18} />
      </span>
      <div className="min-w-[min(100%,12rem)] flex-1">
        <p className="font-semibold">{template ? templateWords(t, template).name : t('team.create.customProfile')}</p>
        <p className="text-xs leading-4.5 text-muted">
          {template
            ? t('team.create.profileWillConfigure', { count: template.toolRecommendations.length })
            : t('team.create.fromScratchDesc')}
        </p>
      </div>
      <Button variant="secondary" size="sm" onClick={backToTemplates}>
        {t('team.create.changeProfile')}
      </Button>
    </div>
  )
}

/**
 * `place` is what remains of the props, `orgSlug` and `wsSlug`. It is spread into the runner
 * section and the tool picker, so a prop added to `Props` reaches both unless it is taken out
 * here.
 */
export function CreateAgentForm({ id, canManage, creation, ...place }: Props) {
  const t = useText()
  // The error's wrapper has `creation.refusals` as its key. A changed number makes React mount it
  // again, which runs `bringIntoView` again; with the same key a repeated error would not be
  // scrolled to, as the ref runs on mounting only.
  const { draft, template, isAdvanced, change, error } = creation
  // Previewed under the name only while the advanced part is folded, because the open part has a
  // field for the slug. When there is no slug yet, the line is left out.
  const slug = slugOf(draft)
  return (
    <form
      id={id}
      noValidate
      className="grid gap-5"
      onSubmit={(event) => {
        // Keeps the browser from sending the form itself, which would load a page and lose the
        // draft.
        event.preventDefault()
        // Not awaited: what comes of it reaches this form through `creation`, as new values on a
        // later render.
        void creation.submitCreateAgent()
      }}
    >
      <Origin creation={creation} />
      <section className="grid gap-3">
        <SectionHeading title={t('team.create.identity')} level={3} />
        <div className="grid gap-1.5">
          <Input
            label={t('team.create.name')}
            placeholder={t('team.create.namePlaceholder')}
            // The form opens because somebody chose what to make: its name comes first.
            autoFocus
            value={draft.name}
            onChange={({ target }) => change(rename(draft, target.value))}
          />
          {!isAdvanced && slug && <p className="text-xs text-muted">{t('team.create.slugPreview', { slug })}</p>}
        </div>
        <Textarea
          id={`${id}-description`}
          label={`${t('team.create.description')} (${t('common.optional').toLowerCase()})`}
          placeholder={t('team.create.descriptionPlaceholder')}
          rows={2}
          autoResize
          value={draft.description}
          onChange={({ target }) => change({ description: target.value })}
        />
      </section>
      <section className="grid gap-3">
        <SectionHeading title={t('team.create.whereItWorks')} level={3} />
        <div className="grid gap-1.5">
          <ChoiceButtons
            isWide
            label={t('agent.executionMode.label')}
            value={draft.executionMode}
            options={EXECUTION_MODES.map((mode) => {
              // Needs a capital letter, or JSX would take the name for an HTML tag and not for the
              // component it holds.
              const Icon = EXECUTION_ICONS[mode]
              return { value: mode, label: t(EXECUTION_LABELS[mode]), icon: <Icon aria-hidden /> }
            })}
            onChange={(executionMode) => change({ executionMode })}
          />
          <p className="text-xs leading-4.5 text-muted">{t(`agent.executionMode.${draft.executionMode}.hint`)}</p>
        </div>
        {draft.executionMode === 'external_mcp' && <Callout>{t('team.create.mcpAfterCreate')}</Callout>}
        {draft.executionMode === 'local_desktop' && (
          <LocalRunnerSection {...place} fields={draft} onChange={change} autoSelectSingleModel layout="stacked" />
        )}
      </section>
      <ToolAccessPolicyPicker
        {...place}
        canManage={canManage}
        context={creation.context}
        value={creation.access}
        onChange={creation.onAccessChange}
        onReady={creation.onToolsReady}
        onBlockingIssueChange={(issue) => creation.setPartialBlocking(issue !== null)}
        recommendationLabel={template && templateWords(t, template).name}
      />
      <AdvancedOptions creation={creation} />
      {error && (
        <div key={creation.refusals} ref={bringIntoView}>
          <Callout tone="error" role="alert">
            {error}
          </Callout>
        </div>
      )}
    </form>
  )
}
