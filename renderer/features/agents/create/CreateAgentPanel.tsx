/*
 * Leads through the making of an agent: choose a template, fill in the form, see the result.
 * `useCreation` holds the step, the draft and the result, and this component picks the view from
 * them. The buttons are drawn outside it, so it hands them up through `onFooterChange` whenever
 * something they show changes, and ties the submit button to the form by a shared id. A guard on
 * closing asks first when there is a changed draft to lose.
 */
import { Plus } from 'lucide-react'
import { useEffect, useEffectEvent, useId, useState, type ReactNode } from 'react'
import type { Agent } from '../../../api/agents.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { ButtonLink } from '../../../ui/ButtonLink.tsx'
import { ConfirmDialog } from '../../../ui/ConfirmDialog.tsx'
import { useSlidePanelCloseGuard } from '../../../ui/SlidePanel.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { AgentTemplatePicker } from './AgentTemplatePicker.tsx'
import { CreateAgentForm } from './CreateAgentForm.tsx'
import { CreatedAgent } from './CreatedAgent.tsx'
import { useCreation } from './creation.ts'

export interface CreateAgentPanelProps {
  orgSlug: string
  wsSlug: string
  canManage: boolean
  onCreated(agent: Agent): void
  /** Gets the buttons for the panel around it, and null when there are none. */
  onFooterChange(footer: ReactNode): void
}

interface FooterProps {
  formId: string
  /** The address of the agent that was made. */
  agentPath: string | null
  isSubmitting: boolean
  /**
   * Covers the right to create and the name only. The button is also disabled while a request
   * runs, which `isSubmitting` tells it.
   */
  canSubmit: boolean
  onBack(): void
  onAnother(): void
}

function Footer({ formId, agentPath, isSubmitting, canSubmit, onBack, onAnother }: FooterProps) {
  const t = useText()
  return (
    <div className="flex flex-wrap justify-end gap-2">
      {agentPath ? (
        <>
          <Button variant="secondary" onClick={onAnother}>
            <Plus size={14} aria-hidden />
            {t('team.create.createAnother')}
          </Button>
          <ButtonLink to={agentPath}>{t('team.create.openAgent')}</ButtonLink>
        </>
      ) : (
        <>
          <Button variant="ghost" disabled={isSubmitting} onClick={onBack}>
            {t('team.create.backToTemplates')}
          </Button>
          <Button type="submit" form={formId} disabled={!canSubmit || isSubmitting} aria-busy={isSubmitting}>
            {isSubmitting && <Spinner />}
            {t(isSubmitting ? 'common.creating' : 'team.create.submit')}
          </Button>
        </>
      )}
    </div>
  )
}

/** Makes an agent: from a template or from nothing, inside a slide panel 720 wide. */
export default function CreateAgentPanel({ onFooterChange, ...given }: CreateAgentPanelProps) {
  const t = useText()
  const formId = useId()
  const creation = useCreation(given)
  // Templates that are loaded stay in view when a later fetch runs or fails, since an error is
  // passed to the picker only while there is no data. A retry after a first failure shows the
  // skeletons again.
  const { templates, step, draft, created, isSubmitting } = creation
  const [isAsking, setAsking] = useState(false)
  const closeNow = useSlidePanelCloseGuard(() => {
    // What was sent goes on, and a message says how it ended.
    if (isSubmitting) return true
    // Answering false keeps the panel open while the dialog asks; confirming there throws the
    // draft away and then closes the panel.
    if (creation.isDirty) setAsking(true)
    return !creation.isDirty
  })

  const agentPath = created ? `/o/${given.orgSlug}/w/${given.wsSlug}/settings/agents/${created.agent.id}` : null
  // The template step has no footer, as its buttons are in the picker. Once an agent exists there
  // is one, whatever the step says.
  const hasFooter = step === 'form' || created !== null
  // A name made of blanks counts as none: three spaces trim to nothing and keep the button
  // disabled.
  const canSubmit = given.canManage && draft.name.trim() !== ''
  const goBack = useEffectEvent(creation.backToTemplates)
  const startAgain = useEffectEvent(creation.createAnother)
  // As effect events, these three reach the latest functions without being dependencies. Were
  // `onFooterChange` a dependency, an owner that passes a new function on each render would get a
  // new footer each time, render again, and so go round without end.
  const hand = useEffectEvent(onFooterChange)
  useEffect(() => {
    const footer = { formId, agentPath, isSubmitting, canSubmit }
    hand(hasFooter ? <Footer {...footer} onBack={() => goBack()} onAnother={() => startAgain()} /> : null)
  }, [hasFooter, formId, agentPath, isSubmitting, canSubmit])
  // Takes the buttons away when the panel goes. It is kept apart from the effect above so that a
  // changed footer replaces the old one directly, without a null in between.
  useEffect(() => () => hand(null), [])

  // The result goes ahead of the step. This return has to stay below the hooks, which must run in
  // the same number and order on each render.
  if (created) return <CreatedAgent {...created} />
  return (
    <>
      {step === 'template' ? (
        <AgentTemplatePicker
          templates={templates.data ?? []}
          loading={templates.isPending || (templates.isFetching && !templates.data)}
          error={
            templates.error && !templates.data
              ? safeErrorMessage(templates.error, t('api.agents.fetchTemplatesError'))
              : ''
          }
          onRetry={templates.refetch}
          onFromScratch={() => creation.begin(null)}
          onApply={creation.begin}
        />
      ) : (
        <CreateAgentForm id={formId} creation={creation} {...given} />
      )}
      <ConfirmDialog
        isOpen={isAsking}
        danger
        title={t('team.create.discardTitle')}
        message={t('team.create.discardMessage')}
        confirmLabel={t('team.create.discardConfirm')}
        cancelLabel={t('team.create.discardKeep')}
        onConfirm={() => {
          setAsking(false)
          creation.throwAway()
          closeNow()
        }}
        onCancel={() => setAsking(false)}
      />
    </>
  )
}
