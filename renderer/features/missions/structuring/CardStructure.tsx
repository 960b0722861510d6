import { useEffect, useRef } from 'react'
import type { Slots } from '../../../core/features.ts'
import { PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { useCardStructure } from '../../cards/public.ts'
import { CardRefinementStep } from './CardRefinementStep.tsx'
import { CardStructureContextStep } from './CardStructureContextStep.tsx'
import { CardStructurePanel } from './CardStructurePanel.tsx'

const FOCUS_GONE_MS = 60

/** AI structures the open card in up to three steps. Those before the shown one keep what was typed. */
export default function CardStructure({ screen, onShow }: Slots['cardStructure']) {
  const flow = useCardStructure({ screen, onShow })
  const hasRounds = Boolean(flow.structure.refinementRounds?.length)
  const look = (step: typeof screen) => (step === screen ? 'h-full' : 'hidden')
  const frame = useRef<HTMLDivElement>(null)
  useEffect(() => {
    // The button that led to this step is gone a moment later, and with it the focus.
    const timer = setTimeout(() => {
      if (document.activeElement === document.body) frame.current?.focus({ preventScroll: true })
    }, FOCUS_GONE_MS)
    return () => clearTimeout(timer)
  }, [screen])
  if (!flow.isReady) return <PaneLoading />
  return (
    <div ref={frame} tabIndex={-1} className="h-full outline-none">
      <div className={look('context')}>
        <CardStructureContextStep flow={flow} />
      </div>
      {(screen === 'refinement' || (screen === 'result' && hasRounds)) && (
        <div className={look('refinement')}>
          <CardRefinementStep flow={flow} isShown={screen === 'refinement'} />
        </div>
      )}
      {screen === 'result' && <CardStructurePanel flow={flow} />}
    </div>
  )
}
