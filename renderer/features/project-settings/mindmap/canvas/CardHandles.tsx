import { Handle, Position } from '@xyflow/react'
import { use, type CSSProperties, type MouseEvent, type PointerEvent } from 'react'
import { useText } from '../../../../core/i18n.ts'
import { DEFAULT_PARENT_SOURCE_HANDLE } from '../model/edges.ts'
import { CHILD_HANDLE, type MindmapNodeData } from './elements.ts'
import { HangingContext } from './hanging.ts'

/** The canvas has an anchor for leading an edge's end elsewhere, but below the cards, where nobody can take it. */
function startEdgeHandleDrag(edgeId: string, event: MouseEvent) {
  if (event.button !== 0) return
  event.preventDefault()
  event.stopPropagation()
  const edge = event.currentTarget.closest('.react-flow')?.querySelector(`[data-id="${CSS.escape(edgeId)}"]`)
  const anchor = edge?.querySelector('.react-flow__edgeupdater-source')
  const { clientX, clientY } = event
  anchor?.dispatchEvent(new window.MouseEvent('mousedown', { bubbles: true, view: window, clientX, clientY }))
}

/** Where edges begin at the right of a card, one for each child, and where its own edge ends at the left. */
export function CardHandles({ data, color }: { data: MindmapNodeData; color: string }) {
  const t = useText()
  const { card, handles, parentEdgeId, canEdit } = data
  const startHanging = use(HangingContext)
  const tint = { '--handle': color } as CSSProperties
  const hint = canEdit ? t('mindmap.structureEditHint') : undefined
  const [first, second] = handles
  /** Ends that lay over one another would lead another card away than the one that was meant. */
  const room = first && second && { '--room': `${second.offset - first.offset}%` }
  const start = (event: PointerEvent) => startHanging?.(parentEdgeId, card.id, event)
  return (
    <>
      {handles.length ? (
        handles.map(({ id, edgeId, offset }) => (
          <Handle
            key={id}
            id={id}
            type="source"
            position={Position.Right}
            isConnectable={canEdit}
            title={hint}
            style={{ ...tint, ...room, top: `${offset}%` }}
            className={room ? 'mindmap-one-of-many' : ''}
            onMouseDownCapture={(event) => canEdit && startEdgeHandleDrag(edgeId, event)}
          />
        ))
      ) : (
        <Handle
          id={DEFAULT_PARENT_SOURCE_HANDLE}
          type="source"
          position={Position.Right}
          isConnectable={canEdit}
          title={hint}
          style={tint}
        />
      )}
      <Handle
        id={CHILD_HANDLE}
        type="target"
        position={data.displayMode === 'railRoot' ? Position.Right : Position.Left}
        isConnectable={canEdit}
        isConnectableStart={false}
        title={hint}
        style={tint}
        className={canEdit ? 'nodrag nopan mindmap-child-handle' : ''}
        onPointerDown={canEdit ? start : undefined}
        onMouseDown={(event) => event.stopPropagation()}
      />
    </>
  )
}
