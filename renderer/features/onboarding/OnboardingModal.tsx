/*
 * Covers the whole window with the set-up of the current workspace. `OnboardingDialog` calls
 * `useTunnel` once and hands the result to header, body and footer, so all three show the same
 * state. The phase decides what `Body` draws, and the footer exists only while the phase is
 * `ready`. Focus, Escape and the skip action offered to Pell are tied to the dialog here, not to
 * the single slides.
 */
import { useEffect, useId, useRef } from 'react'
import { createPortal } from 'react-dom'
import { useOrgWorkspace } from '../../contexts/org-workspace.tsx'
import { registerPellTryAction, tellPellOfTyping } from '../../core/persona.ts'
import { usePlatform } from '../../contexts/platform.tsx'
import { useText } from '../../core/i18n.ts'
import { WindowStrip } from '../../shell/top-bar/WindowStrip.tsx'
import { useDialogFocus } from '../../ui/behaviour/dialog-focus.ts'
import { useEscapeLayer } from '../../ui/behaviour/escape.ts'
import { Callout } from '../../ui/layout/Callout.tsx'
import { LAYERS, PORTAL } from '../../ui/behaviour/layers.ts'
import type { Place } from './data/drafts.ts'
import { OnboardingCard } from './frame/OnboardingCard.tsx'
import { OnboardingSlideTransition } from './frame/OnboardingSlideTransition.tsx'
import { OnboardingStatusScreen } from './frame/OnboardingStatusScreen.tsx'
import { ScrollingBody } from './frame/ScrollingBody.tsx'
import { tunnelMood } from './logic/slides.ts'
import { OnboardingDoneStep } from './steps/OnboardingDoneStep.tsx'
import { OnboardingErrorStep } from './steps/OnboardingErrorStep.tsx'
import { OnboardingStepScreen } from './steps/OnboardingStepScreen.tsx'
import { TunnelFooter } from './TunnelFooter.tsx'
import { TunnelHeader } from './TunnelHeader.tsx'
import { useTunnel } from './useTunnel.ts'
import { TYPED_IN, useTunnelMoves } from './useTunnelMoves.ts'

/**
 * Taken from the hook itself, so the parts that receive the spread result follow any change to
 * what `useTunnel` returns.
 */
type TunnelOnScreen = ReturnType<typeof useTunnel>

/**
 * Maps each phase to one screen. Only `ready` shows a slide with its handlers; the waiting phases
 * show a status without any action.
 */
function Body({ place, tunnel, state, view }: TunnelOnScreen & { place: Place }) {
  const t = useText()
  switch (state.phase) {
    case 'loading':
      return (
        <OnboardingStatusScreen
          heading={t('onboarding.tunnel.scanHeading')}
          supporting={t('onboarding.tunnel.scanSupporting')}
        />
      )
    case 'previewing':
      return <OnboardingStatusScreen heading={t('onboarding.setup.previewing')} />
    case 'applying':
      return (
        <OnboardingStatusScreen heading={t('workspaceSetup.applying')} supporting={t('workspaceSetup.applyingHint')} />
      )
    case 'error':
      return <OnboardingErrorStep error={state.error} onRetry={() => void tunnel.retry()} onBack={tunnel.back} />
    case 'done':
      // The result may still be missing in this phase, and then nothing is drawn in its place.
      return (
        state.result && (
          <OnboardingDoneStep
            result={state.result}
            finishing={state.isFinishing}
            onFinish={() => void tunnel.finishOnboarding()}
          />
        )
      )
    case 'ready':
      return (
        <OnboardingStepScreen
          place={place}
          state={state}
          view={view}
          handlers={tunnel.handlers}
          onRetry={tunnel.onRetry}
        />
      )
  }
}

/** The set-up of a new workspace, in place of everything else. */
function OnboardingDialog({ place, workspaceName }: { place: Place; workspaceName: string }) {
  // Call this only here: a second call in a child would not be sure to share this state, which is
  // why the children get `onScreen` spread into their props.
  const onScreen = useTunnel(place)
  const { tunnel, state, view } = onScreen
  const { phase, slideKey } = state
  const isDesktop = usePlatform()?.isDesktop
  const card = useRef<HTMLDivElement>(null)
  const titleId = useId()
  useDialogFocus(card, 'open')
  useTunnelMoves(card, onScreen)
  // Escape does the same as the header's button for later: it puts the onboarding off and does not
  // step back a slide.
  useEscapeLayer(true, tunnel.deferOnboarding)

  // Each new phase or slide moves the focus to the card, so that keyboard and screen reader do not
  // stay on a control that is gone. Someone typing in a field inside the card keeps the focus
  // there. `preventScroll` stops the browser from scrolling to the card.
  useEffect(() => {
    const { activeElement } = document
    const isTyping = activeElement?.matches(TYPED_IN) && card.current?.contains(activeElement)
    if (phase === 'ready' && !isTyping) card.current?.focus({ preventScroll: true })
  }, [phase, slideKey])

  // The end has no slide of its own, so `done` replaces the slide's step in the ids and data
  // attributes.
  const screen = phase === 'done' ? 'done' : view.slide.step
  const canSkip = phase === 'ready' && view.canSkip
  // Registers skipping as an action under the current screen's id, only while the slide can be
  // skipped. The cleanup closes over the same `id`, so on a change of screen the old entry is
  // addressed before the new one is registered.
  useEffect(() => {
    if (!canSkip) return
    const id = `tunnel:${screen}`
    registerPellTryAction(id, { cle: 'onboarding.setup.skipStep', faire: () => void tunnel.skip() })
    return () => registerPellTryAction(id)
  }, [canSkip, screen, tunnel])
  // The portal puts the dialog directly under `body`, outside the page's own layout. The label
  // refers to `titleId` plus a suffix, which `TunnelHeader` must keep on its heading. An error
  // during `ready` appears above the slide, whereas the `error` phase replaces the slide. Outside
  // `ready` the phase serves as the slide key, so status screens also count as a change.
  return createPortal(
    <div
      {...PORTAL}
      role="dialog"
      aria-modal
      aria-labelledby={`${titleId}-title`}
      aria-describedby={`${titleId}-subtitle`}
      data-onboarding-step={screen}
      data-onboarding-phase={phase}
      data-pell-persona="tunnel"
      onInput={tellPellOfTyping}
      data-pell-ecran={`tunnel:${screen}`}
      className={`fixed inset-0 grid grid-rows-[minmax(0,1fr)] justify-items-center bg-floor p-4 ${isDesktop ? 'pt-13' : ''} ${LAYERS.modal}`}
    >
      <WindowStrip />
      <OnboardingCard cardRef={card}>
        <TunnelHeader id={titleId} workspaceName={workspaceName} {...onScreen} />
        <ScrollingBody place={`${phase}:${slideKey}`} mood={tunnelMood(phase, view.slide.step)}>
          {phase === 'ready' && state.error && (
            <Callout tone="warning" role="alert" className="mx-5 mt-4">
              {state.error}
            </Callout>
          )}
          <OnboardingSlideTransition slideKey={phase === 'ready' ? slideKey : phase} direction={state.direction}>
            <Body place={place} {...onScreen} />
          </OnboardingSlideTransition>
        </ScrollingBody>
        {phase === 'ready' && <TunnelFooter {...onScreen} />}
      </OnboardingCard>
    </div>,
    document.body,
  )
}

export default function OnboardingModal() {
  const { currentOrg, currentWorkspace } = useOrgWorkspace()
  // Both slugs are needed to address the set-up, so nothing is shown until organisation and
  // workspace are known.
  if (!currentOrg || !currentWorkspace) return null
  const place = { orgSlug: currentOrg.slug, wsSlug: currentWorkspace.slug }
  // The key mounts a new dialog for another workspace, so local state and refs of the previous one
  // are not carried over.
  return <OnboardingDialog key={currentWorkspace.id} place={place} workspaceName={currentWorkspace.name} />
}
