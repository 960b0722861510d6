/*
 * Draws a link to another step as a button with its icon, number and title. A click pushes that
 * step's panel onto the panel stack and highlights its node through the host. An index without a
 * step is drawn as the not-linked text, which the flow tab also uses for open branches.
 */
import { ArrowRight } from 'lucide-react'
import { usePanelStack } from '../../../contexts/panel-stack.tsx'
import { useText } from '../../../core/i18n.ts'
import { stepKindStyle } from '../catalogue/kinds.ts'
import { stepPanelTitle, stepTitle } from '../catalogue/step-texts.ts'
import type { PanelHost } from './host.ts'

type Props = Pick<PanelHost, 'steps' | 'stepDisplayOrder' | 'onHighlightNode'> & { index: number }

export function NotLinked() {
  const t = useText()
  return <span className="text-faint italic">{t('pipelines.editor.notConnected')}</span>
}

/** A linked step: opens its panel over this one. */
export function StepLinkChip({ index, steps, stepDisplayOrder, onHighlightNode }: Props) {
  const t = useText()
  const { pushPanel } = usePanelStack()
  const step = steps[index]
  if (!step) return <NotLinked />
  const { icon: Icon, color } = stepKindStyle(step.type)
  // The number shown comes from the display order and can differ from the index. A step missing
  // from that map is drawn without a number.
  const number = stepDisplayOrder.get(index)
  return (
    <button
      type="button"
      className="inline-flex h-8 max-w-full items-center gap-2 rounded-md border border-line bg-elevated px-2.5 transition hover:border-line-strong hover:bg-hover"
      onClick={() => {
        // The index travels as text in id, and PipelinePanel turns it back into a number to find
        // the step.
        pushPanel({
          type: 'pipeline_step',
          id: String(index),
          title: stepPanelTitle(step, number, t),
          accent: color,
        })
        onHighlightNode(index)
      }}
    >
      <Icon size={14} aria-hidden className="shrink-0" style={{ color }} />
      {number !== undefined && (
        <span className="shrink-0 text-xs text-faint tabular-nums">
          {t('pipelines.editor.stepNumberShort', { number })}
        </span>
      )}
      <span className="max-w-56 truncate">{stepTitle(step, t)}</span>
      <ArrowRight size={12} aria-hidden className="shrink-0 text-faint" />
    </button>
  )
}
