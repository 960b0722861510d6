/*
 * Draws the top of the onboarding dialog: the greeting, the choice of language, the button to put
 * the set-up off and the progress through the slides. It keeps no state and reads everything from
 * the tunnel's result and the signed-in user. In the `done` phase only the workspace name remains.
 * The heading's id is built from the `id` prop, because the dialog takes its label from there.
 */
import { useAuth } from '../../contexts/auth.tsx'
import { SUPPORTED_LANGUAGES, useText } from '../../core/i18n.ts'
import { Button } from '../../ui/Button.tsx'
import { ChoiceButtons } from '../../ui/ChoiceButtons.tsx'
import { Spinner } from '../../ui/Spinner.tsx'
import { OnboardingProgress } from './frame/OnboardingProgress.tsx'
import type { useTunnel } from './useTunnel.ts'

/**
 * Extends the hook's result so that the dialog can spread it in whole and add just the two props
 * of its own.
 */
interface Props extends ReturnType<typeof useTunnel> {
  id: string
  workspaceName: string
}

export function TunnelHeader({ id, workspaceName, tunnel, state, view }: Props) {
  const t = useText()
  const { user } = useAuth()
  // `isFinishing` locks the button for later and adds a spinner, so that putting off cannot be
  // started again while it runs.
  const { index, isFinishing } = state
  // With `||` an empty name falls back to the default as well, not only a missing one.
  const workspace = workspaceName || t('onboarding.setup.defaultWorkspace')
  const { slides, slide, canSwitchLanguage } = view
  // `index` starts at zero while people count from one: index 2 of 6 slides reads as 3 of 6. The
  // progress bar and its label share these values and so cannot disagree.
  const values = { current: index + 1, total: slides.length }
  // Nothing is left to do or to put off.
  if (state.phase === 'done')
    return (
      <div className="border-b border-line px-5 py-4">
        <h1 id={`${id}-title`} className="truncate text-lg leading-6 font-semibold">
          {workspace}
        </h1>
      </div>
    )
  // The greeting uses the part of the user's name before the first space, or an empty string
  // without a user or name. The language choice is locked whenever `view` forbids a switch. The
  // hint about advanced additions needs both `workflowAdvanced` and the `autonomy_scope` slide.
  return (
    <div className="border-b border-line px-5 pt-4 pb-3.5">
      <div className="flex flex-wrap items-start gap-x-4 gap-y-2">
        <div className="min-w-50 flex-1">
          <h1 id={`${id}-title`} className="line-clamp-2 text-lg leading-6 font-semibold wrap-anywhere">
            {t('onboarding.setup.title', { name: user?.name?.split(' ')[0] ?? '', workspace })}
          </h1>
          <p id={`${id}-subtitle`} className="line-clamp-2 wrap-anywhere text-muted">
            {t('onboarding.tunnel.subtitle', { workspace })}
          </p>
        </div>
        <ChoiceButtons
          label={t('onboarding.setup.language')}
          value={state.language}
          disabled={!canSwitchLanguage}
          options={SUPPORTED_LANGUAGES.map((language) => ({ value: language, label: language }))}
          onChange={(language) => void tunnel.switchSetupLanguage(language)}
        />
        <Button variant="ghost" size="sm" disabled={isFinishing} onClick={tunnel.deferOnboarding}>
          {isFinishing && <Spinner />}
          {t('onboarding.setup.skipForNow')}
        </Button>
      </div>
      <div className="mt-3">
        <OnboardingProgress
          current={values.current}
          total={values.total}
          label={t('onboarding.tunnel.progressLabel', {
            ...values,
            label: t(`onboarding.tunnel.stepLabels.${slide.label}`),
          })}
          advancedLabel={
            state.workflowAdvanced && slide.step === 'autonomy_scope' ? t('onboarding.tunnel.advancedAdds') : undefined
          }
        />
      </div>
    </div>
  )
}
