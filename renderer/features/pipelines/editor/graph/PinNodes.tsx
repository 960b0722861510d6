/*
 * Draws the two pills that stand for the beginning and the end of the graph. The start reads its
 * badge and dot from GraphContext, not from its node data, and has one source handle for the links
 * that leave it. The end has no way out: it gets the handles of the links that reach it through
 * its data and passes them to the fan, together with the fanned state that its pointer props
 * control.
 */
import { Handle, Position, type NodeProps } from '@xyflow/react'
import { Flag, Play } from 'lucide-react'
import { use } from 'react'
import { useText } from '../../../../core/i18n.ts'
import { IncomingHandleFan, useFanned } from '../../../../ui/graph/IncomingHandleFan.tsx'
import { Tooltip } from '../../../../ui/Tooltip.tsx'
import { branchColour } from './edge-look.ts'
import type { EndElement } from './elements.ts'
import { GraphContext } from './surroundings.ts'

const PIN =
  'flex h-11 items-center gap-2 rounded-full border bg-surface px-4 text-2xs font-semibold tracking-wider whitespace-nowrap uppercase'

export function PipelineStartNode() {
  const t = useText()
  // A missing list of inputs shows no badge, but an empty list is truthy and shows the count 0.
  const { inputs, hasSharedInstructions } = use(GraphContext)
  return (
    <div className={`${PIN} border-success/40`}>
      <Play size={14} className="text-success" aria-hidden="true" />
      {t('pipelines.editor.startNode')}
      {inputs && (
        <span className="rounded-sm border border-line-strong px-1.5 text-3xs leading-4 font-medium tracking-normal text-muted normal-case">
          {t('pipelines.start.inputCount', { count: inputs.length })}
        </span>
      )}
      {hasSharedInstructions && (
        <Tooltip text={t('pipelines.start.sharedInstructions')}>
          <span
            role="img"
            aria-label={t('pipelines.start.sharedInstructions')}
            className="block size-1.5 rounded-full bg-violet"
          />
        </Tooltip>
      )}
      <Handle
        type="source"
        id="start"
        position={Position.Bottom}
        style={{ borderColor: branchColour('start', undefined) }}
      />
    </div>
  )
}

/**
 * The handles come ready sorted from the graph's elements, so this node only places them.
 */
export function PipelineEndNode({ id, data }: NodeProps<EndElement>) {
  const t = useText()
  const { isFanned, pointer } = useFanned()
  return (
    <div className={`${PIN} border-line-strong text-muted`} {...pointer}>
      <Flag size={14} aria-hidden="true" />
      {t('pipelines.editor.endNode')}
      <IncomingHandleFan nodeId={id} handles={data.incomingHandles} isFanned={isFanned} />
    </div>
  )
}
