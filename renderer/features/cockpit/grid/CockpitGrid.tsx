import { useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { isChatOnlyLayout } from '../logic/layout.ts'
import { columnsAt } from '../logic/width-class.ts'
import { definitionOf } from '../registry.ts'
import { isSame } from '../../../core/is-same.ts'
import type { ShownView } from '../state/surroundings.ts'
import type { CockpitWidgetActions, CockpitWidgetData } from '../widget-data.ts'
import type { CellActions } from './CockpitCell.tsx'
import { CockpitCells } from './CockpitCells.tsx'
import { EmptyView } from './EmptyView.tsx'
import { GestureMarks, marksOf, type Marks } from './GestureMarks.tsx'
import type { Gesture } from './grid-props.ts'
import { widgetFrameTitle } from './titles.ts'
import { useWidth } from '../../../ui/behaviour/useWidth.ts'
import { WidgetBody } from './WidgetBody.tsx'
import { CockpitWidgetFrame } from './CockpitWidgetFrame.tsx'
import './grid.css'

export interface CockpitGridProps extends CellActions {
  view: ShownView
  editing: boolean
  data: CockpitWidgetData
  actions: CockpitWidgetActions
  /** Who edits which widget: it informs, it never refuses a gesture. */
  lockedWidgets: ReadonlyMap<string, string>
  /** A widget is in hand from here on, until it is let go. */
  onHold(id: string): void
  onRelease(): void
  onAddWidget(): void
  onApplyPreset?: ((presetId: string) => void) | undefined
}

/** Where the widget in hand stands. */
function GestureNote({ view, marks: { item, intent } }: { view: ShownView; marks: Marks }) {
  const t = useText()
  const type = definitionOf(view.layout.items.find(({ i }) => i === item.i)?.widgetType ?? '')
  return (
    <p
      role="status"
      className="pointer-events-none sticky top-15 z-4 mx-auto -mb-7 h-7 w-max rounded-full border border-line-strong bg-overlay px-3 text-xs leading-6.5 text-muted shadow-float"
    >
      {`${type ? t(type.titleKey) : item.i} ${t(intent === 'move' ? 'cockpit.editor.position' : 'cockpit.editor.size')} · X${item.x + 1} Y${item.y + 1} · ${item.w}×${item.h}`}
    </p>
  )
}

/** A conversation that is all there is gets the whole height. */
function ChatView({ view, data, actions, lockedWidgets }: CockpitGridProps) {
  const t = useText()
  const item = view.layout.items[0]!
  return (
    <div data-testid="cockpit-chat-first" className="h-full min-h-96 w-full pb-4 xl:w-2/3 xl:pr-2">
      <CockpitWidgetFrame
        title={widgetFrameTitle(item, t)}
        showHeader={Boolean(item.config?.title?.trim())}
        lockedBy={lockedWidgets.get(item.i)}
        resetKey={item.config}
      >
        <WidgetBody widgetType={item.widgetType} data={data} actions={actions} config={item.config} />
      </CockpitWidgetFrame>
    </div>
  )
}

/** Follows the hand, many times a second: whatever is drawn here must be cheap, and the widgets are not. */
function Canvas({ width, ...props }: CockpitGridProps & { width: number }) {
  const { view, editing, onAddWidget, onApplyPreset } = props
  const [marks, setMarks] = useState<Marks | null>(null)
  const columns = columnsAt(width, editing)
  // Most moves change neither the cell nor a line, and then React has nothing to do.
  const follow = (gesture: Gesture | null) => {
    const next = gesture && marksOf(gesture, width, columns)
    setMarks((before) => (isSame(before, next) ? before : next))
  }
  return (
    <>
      {marks && <GestureNote view={view} marks={marks} />}
      <div
        tabIndex={-1}
        data-columns={columns}
        className={`cockpit-canvas relative outline-none ${editing ? 'select-none' : ''}`}
      >
        {marks && <GestureMarks {...marks} />}
        {view.layout.items.length === 0 && <EmptyView {...(editing && { onAddWidget, onApplyPreset })} />}
        <CockpitCells {...props} width={width} columns={columns} onGesture={follow} />
      </div>
    </>
  )
}

/** The room is measured once for all views: the next one has its height at once, and opens where it was left. */
function Room(props: CockpitGridProps) {
  const [room, width] = useWidth<HTMLDivElement>()
  return <div ref={room}>{width > 0 && <Canvas key={props.view.id} {...props} width={width} />}</div>
}

export function CockpitGrid(props: CockpitGridProps) {
  const isTalk = !props.editing && isChatOnlyLayout(props.view.layout.items)
  return isTalk ? <ChatView key={props.view.id} {...props} /> : <Room {...props} />
}
