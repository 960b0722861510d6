import { ArrowRight, Sparkles } from 'lucide-react'
import { useEffect, useEffectEvent, useId, useRef } from 'react'
import type { AiWorkflowDraftResult } from '../../../api/pipelines.ts'
import { useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { SlidePanel } from '../../../ui/SlidePanel.tsx'
import { Spinner } from '../../../ui/Spinner.tsx'
import { Textarea } from '../../../ui/Textarea.tsx'
import type { AvailabilitySelection, Directory } from '../availability/summary.ts'
import { WizardChoice } from './WizardChoice.tsx'
import { AI_WIZARD_COMPLEXITY_OPTIONS, AI_WIZARD_PROGRESS_KEYS, AI_WIZARD_RECIPES } from './recipes.ts'
import { useWizard, type WizardSubject } from './useWizard.ts'
import { WizardPlaces } from './WizardPlaces.tsx'
import { WizardPreview } from './WizardPreview.tsx'
import { WizardQuestions } from './WizardQuestions.tsx'

interface Props extends WizardSubject {
  orgSlug: string
  wsSlug: string
  isOpen: boolean
  places: AvailabilitySelection
  directory: Directory
  onClose(): void
  onApply(result: AiWorkflowDraftResult): void
}

const chosenPlaces = ({ mode, projectIds, scopeIds }: AvailabilitySelection) => ({
  availabilityMode: mode,
  projectIds: mode === 'projects' ? [...projectIds] : [],
  scopeIds: mode === 'scopes' ? [...scopeIds] : [],
})

/** Designs a workflow from a goal in somebody's own words. It saves nothing: what it proposes is looked at first. */
export function AiWorkflowWizard({ orgSlug, wsSlug, isOpen, places, directory, onClose, onApply, ...subject }: Props) {
  const t = useText()
  const id = useId()
  const wizard = useWizard(orgSlug, wsSlug, subject, places, directory)
  const { inputs, run, isBusy, canGenerate, wish, start, again } = wizard
  const { phase, result, error, progress } = run

  // By what it says: the caller makes its lists anew each time it is drawn.
  const from = JSON.stringify(places)
  const follow = useEffectEvent(() => wizard.follow(places))
  useEffect(() => {
    if (isOpen) follow()
  }, [isOpen, from])

  // What came of it stands below the wishes, which may fill the panel; also for who closed it and comes back.
  const outcome = useRef<HTMLSpanElement>(null)
  useEffect(() => {
    if (isOpen && phase !== 'idle') outcome.current?.scrollIntoView({ block: 'start' })
  }, [isOpen, phase])

  return (
    <SlidePanel
      open={isOpen}
      onClose={onClose}
      title={t(subject.mode === 'improve' ? 'pipelines.aiWizard.improveTitle' : 'pipelines.aiWizard.createTitle')}
      width={520}
      headerActions={<Sparkles size={16} aria-hidden className="text-ai" />}
      footer={
        phase === 'preview' && result ? (
          // Another button than the one that asked for it: a second Enter must not ask anew.
          <div key="result" className="flex justify-between gap-2">
            <Button variant="secondary" onClick={again}>
              {t('pipelines.aiWizard.regenerate')}
            </Button>
            <Button
              onClick={() => {
                // A new one belongs where the person said, also when the answer doesn't name the place.
                const isPlaced = subject.mode === 'improve' || result.availabilityMode
                onApply(isPlaced ? result : { ...result, ...chosenPlaces(inputs) })
                if (subject.mode === 'create') wizard.forgetGoal()
                onClose()
              }}
            >
              {t('pipelines.aiWizard.apply')}
              <ArrowRight size={14} aria-hidden />
            </Button>
          </div>
        ) : (
          <div className="flex justify-end">
            <Button disabled={!canGenerate && phase !== 'questions'} aria-busy={isBusy} onClick={start}>
              {isBusy ? <Spinner /> : <Sparkles size={14} aria-hidden />}
              {t('pipelines.aiWizard.generate')}
            </Button>
          </div>
        )
      }
    >
      <div className="grid gap-5">
        <div className="grid gap-1">
          <p>{t('pipelines.aiWizard.subtitle')}</p>
          <p className="text-xs text-muted">{t('pipelines.aiWizard.safety')}</p>
        </div>
        <WizardPlaces inputs={inputs} directory={directory} isBusy={isBusy} onMode={wizard.chooseMode} onWish={wish} />
        <WizardChoice
          label={t('pipelines.aiWizard.recipeLabel')}
          hint={t('pipelines.aiWizard.recipeHint')}
          columns={2}
          disabled={isBusy}
          value={inputs.recipeId}
          options={AI_WIZARD_RECIPES.map(({ id: value, key }) => ({
            value,
            title: t(`pipelines.aiWizard.recipes.${key}.title`),
            detail: t(`pipelines.aiWizard.recipes.${key}.description`),
            foot: t(`pipelines.aiWizard.recipes.${key}.nodes`),
            icon: <Sparkles size={12} aria-hidden className="text-ai" />,
          }))}
          onChange={(recipeId) => wish({ recipeId })}
        />
        <WizardChoice
          label={t('pipelines.aiWizard.complexityLabel')}
          columns={3}
          disabled={isBusy}
          value={inputs.complexity}
          options={AI_WIZARD_COMPLEXITY_OPTIONS.map((value) => ({
            value,
            title: t(`pipelines.aiWizard.complexity.${value}`),
            detail: t(`pipelines.aiWizard.complexity.${value}Desc`),
          }))}
          onChange={(complexity) => wish({ complexity })}
        />
        <div className="grid gap-1.5">
          <label htmlFor={id} className="text-xs font-medium text-muted">
            {t('pipelines.aiWizard.promptLabel')}
          </label>
          <Textarea
            id={id}
            rows={7}
            placeholder={t('pipelines.aiWizard.promptPlaceholder')}
            value={inputs.goal}
            onChange={(event) => wish({ goal: event.target.value })}
          />
        </div>
        <span ref={outcome} />
        {phase === 'questions' && <WizardQuestions run={run} directory={directory} onAnswer={wizard.answer} />}
        {isBusy && (
          <div role="status" className="grid justify-items-center gap-1 py-3 text-center">
            <Spinner size={20} />
            <p>
              {phase === 'generating'
                ? t(AI_WIZARD_PROGRESS_KEYS[progress]!)
                : t('pipelines.aiWizard.questionsLoading')}
            </p>
            <p className="text-xs text-muted">
              {t(
                phase === 'generating' ? 'pipelines.aiWizard.progressHint' : 'pipelines.aiWizard.questionsLoadingHint',
              )}
            </p>
          </div>
        )}
        {phase === 'preview' && result && (
          <>
            {wizard.hasOtherGoal && <Callout role="status">{t('pipelines.aiWizard.otherGoal')}</Callout>}
            <WizardPreview result={result} recipeId={inputs.recipeId} complexity={inputs.complexity} />
          </>
        )}
        {phase === 'error' && (
          <Callout tone="error" role="alert">
            <strong>{t('pipelines.aiWizard.errors.title')}</strong> {error}
          </Callout>
        )}
      </div>
    </SlidePanel>
  )
}
