/*
 * Puts one widget into its frame and translates the frame's buttons and keys into changes of the
 * whole layout. Steps by key or button go through `onEdit` as functions of the layout, while
 * duplicating, configuring and removing pass the item's id upwards. The frame gets these handlers
 * only while editing.
 */
import type { CockpitLayout, CockpitLayoutItem } from '../../../api/cockpit-views.ts'
import { useText } from '../../../core/i18n.ts'
import { MOBILE_MAX_HEIGHT, type GridLayoutItem } from '../logic/layout.ts'
import { moveStep, resizeStep } from '../logic/steps.ts'
import { arranged, layoutFor, type Columns } from '../logic/width-class.ts'
import type { CockpitWidgetActions, CockpitWidgetData } from '../widget-data.ts'
import { widgetFrameTitle } from './titles.ts'
import { WidgetBody } from './WidgetBody.tsx'
import { CockpitWidgetFrame } from './CockpitWidgetFrame.tsx'

export interface CellActions {
  /** `over` is the layout that a gesture began on: a colleague's may have come since. */
  onEdit(change: (layout: CockpitLayout) => CockpitLayout, over?: CockpitLayout): void
  onDuplicate(id: string): void
  onConfigure(id: string): void
  onRemove(id: string): void
}

interface Props extends CellActions {
  item: CockpitLayoutItem
  columns: Columns
  editing: boolean
  /** Its place in the column while there is only one. */
  isFirst: boolean
  isLast: boolean
  height: number
  minHeight: number
  /**
   * Only handed to the frame for display; no handler here checks it.
   */
  lockedBy: string | undefined
  /** By its keys, whose effect not everybody sees. */
  onKeyboardMove(id: string): void
  data: CockpitWidgetData
  actions: CockpitWidgetActions
}

/** Has nothing to do with the other widgets: at each typed letter of a title only its own is drawn again. */
export function CockpitCell(props: Props) {
  const { item, editing, columns, isFirst, isLast, height, minHeight, lockedBy, data, actions } = props
  const { onEdit, onDuplicate, onConfigure, onRemove, onKeyboardMove } = props
  const t = useText()
  // The step is worked out inside the callback, on the layout that `onEdit` supplies. Quick
  // presses therefore build on each other instead of on the layout last drawn.
  const step = (take: typeof moveStep) => (dx: number, dy: number) =>
    onEdit((newest) => {
      const next: GridLayoutItem[] | undefined = take(layoutFor(newest, columns, true), item.i, dx, dy, columns)
      // A step that yields nothing returns the same layout object, unchanged.
      return next ? arranged(newest, columns, next) : newest
    })
  const isColumn = columns === 1
  const move = step(moveStep)
  const resize = step(resizeStep)
  // A missing handler means that the step isn't possible: a lone widget is both first and last and
  // gets neither move, and one at `minHeight` can't shrink.
  const column = {
    onMoveUp: isFirst ? undefined : () => move(0, -1),
    onMoveDown: isLast ? undefined : () => move(0, 1),
    onShrink: height > minHeight ? () => resize(0, -1) : undefined,
    onGrow: height < MOBILE_MAX_HEIGHT ? () => resize(0, 1) : undefined,
  }
  return (
    <CockpitWidgetFrame
      title={widgetFrameTitle(item, t)}
      showHeader={typeof item.config?.title === 'string' && item.config.title.trim() !== ''}
      editing={editing}
      lockedBy={lockedBy}
      isHiddenOnMobile={editing && isColumn && item.config?.hideOnMobile === true}
      resetKey={item.config}
      {...(editing && {
        // Spreading `false` adds nothing, so outside editing the frame receives none of these.
        onDuplicate: () => onDuplicate(item.i),
        onConfigure: () => onConfigure(item.i),
        onRemove: () => onRemove(item.i),
        column: isColumn ? column : undefined,
        onKeyboardMove: isColumn
          ? undefined
          : (dx, dy) => {
              // Moves first, then reports the id, from which `CockpitCells` announces the widget's
              // place.
              move(dx, dy)
              onKeyboardMove(item.i)
            },
      })}
    >
      <WidgetBody widgetType={item.widgetType} data={data} actions={actions} config={item.config} />
    </CockpitWidgetFrame>
  )
}
