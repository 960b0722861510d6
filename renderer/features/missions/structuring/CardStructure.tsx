import type { Slots } from '../../../core/features.ts'
import { PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { useCardStructure } from '../../cards/public.ts'
import { CardRefinementStep } from './CardRefinementStep.tsx'
import { CardStructureContextStep } from './CardStructureContextStep.tsx'
import { CardStructurePanel } from './CardStructurePanel.tsx'

/** AI structures the open card in up to three steps. Those before the shown one keep what was typed. */
export default function CardStructure({ screen, onShow }: Slots['cardStructure']) {
  const flow = useCardStructure({ screen, onShow })
  const hasRounds = flow.structure.refinementRounds.length > 0
  const look = (step: typeof screen) => (step === screen ? 'h-full' : 'hidden')
  if (!flow.isReady) return <PaneLoading />
  return (
    <>
      <div className={look('context')}>
        <CardStructureContextStep flow={flow} />
      </div>
      {(screen === 'refinement' || (screen === 'result' && hasRounds)) && (
        <div className={look('refinement')}>
          <CardRefinementStep flow={flow} isShown={screen === 'refinement'} />
        </div>
      )}
      {screen === 'result' && <CardStructurePanel flow={flow} />}
    </>
  )
}
