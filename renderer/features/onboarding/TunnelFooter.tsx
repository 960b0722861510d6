/*
 * Draws the buttons that move through the slides: back, customize, skip and next or apply. Which
 * of them exist or are enabled is decided in `view`; the clicks go to the methods of `tunnel`.
 * Skip and next run through `move`, which guards the way onto and off the last slide against a
 * double click.
 */
import { ArrowLeft, ArrowRight } from 'lucide-react'
import { useRef } from 'react'
import { useText } from '../../core/i18n.ts'
import { Button } from '../../ui/Button.tsx'
import { dropSecondClick } from '../../ui/behaviour/double-click.ts'
import { useToastsAbove } from '../../ui/behaviour/toasts-above.ts'
import { Spinner } from '../../ui/Spinner.tsx'
import type { useTunnel } from './useTunnel.ts'

export function TunnelFooter({ tunnel, state, view }: ReturnType<typeof useTunnel>) {
  const t = useText()
  const bar = useRef<HTMLElement>(null)
  useToastsAbove(bar, true)
  const { canSkip, canGoBack, canGoOn, isApplyStep, slide, slides, next } = view
  /** The last slide's buttons stand where these did: a double click would apply what nobody has read. */
  const move = (go: () => unknown) => () => {
    // With five slides, a move from the fourth has the last one as `next`, and a move from the
    // fifth has none; both drop the second click. Earlier moves do not, so quick clicking through
    // them still works.
    if (!next || next === slides.at(-1)) dropSecondClick()
    // `go` may return a promise, which is deliberately not awaited.
    void go()
  }
  // Customize is offered on the `business_domain` slide until the state says it is customized. The
  // main button carries its data markers only when the slide cannot be skipped, and shows a
  // spinner in place of label and arrow during a switch.
  return (
    <footer ref={bar} className="flex flex-wrap items-center gap-2 border-t border-line px-5 py-3">
      <Button variant="ghost" disabled={!canGoBack} onClick={tunnel.back}>
        <ArrowLeft size={14} aria-hidden />
        {t('onboarding.setup.back')}
      </Button>
      <span className="flex-1" />
      {slide.step === 'business_domain' && !state.isCustomized && (
        <Button variant="secondary" onClick={tunnel.customize}>
          {t('onboarding.tunnel.customize')}
        </Button>
      )}
      {canSkip && (
        <Button variant="ghost" onClick={move(tunnel.skip)}>
          {t('onboarding.setup.skipStep')}
        </Button>
      )}
      <Button
        disabled={!canGoOn}
        onClick={move(tunnel.next)}
        data-fairy-cta={canSkip ? undefined : ''}
        data-pell-porte={!canSkip && isApplyStep && canGoOn ? '' : undefined}
      >
        {state.isSwitching ? <Spinner /> : t(isApplyStep ? 'onboarding.setup.apply' : 'onboarding.setup.next')}
        {!state.isSwitching && !isApplyStep && <ArrowRight size={14} aria-hidden />}
      </Button>
    </footer>
  )
}
