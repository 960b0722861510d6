import { createPortal } from 'react-dom'
import { LAYERS } from '../../../../ui/behaviour/layers.ts'
import { dragLinePath, type MindmapDragLine } from './drag-line.ts'
import { ACTIVE_EDGE_COLOR } from './looks.ts'

/** Stands for the edge of a card that is being led to another parent. */
export const DragLine = ({ line }: { line: MindmapDragLine }) =>
  createPortal(
    <svg aria-hidden className={`pointer-events-none fixed inset-0 size-full ${LAYERS.pointerCapture}`}>
      <path
        d={dragLinePath(line)}
        fill="none"
        stroke={ACTIVE_EDGE_COLOR}
        strokeWidth={2.4}
        strokeLinecap="round"
        opacity={0.92}
      />
      <circle cx={line.toX} cy={line.toY} r={4} fill={ACTIVE_EDGE_COLOR} />
    </svg>,
    document.body,
  )
