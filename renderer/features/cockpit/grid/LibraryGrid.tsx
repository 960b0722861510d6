/*
 * Adapts react-grid-layout to the grid's own props. A gesture reports the widget's id at its
 * start, then its cell and pixel box as it moves, and at its end the finished layout with the
 * intent.
 */
import GridLayout, { type EventCallback } from 'react-grid-layout'
import 'react-grid-layout/css/styles.css'
import { GRID_MARGIN, GRID_ROW_HEIGHT, type GridLayoutItem } from '../logic/layout.ts'
import type { Gesture, GridProps } from './grid-props.ts'

/** The grid of react-grid-layout. Which columns there are is decided outside: it only draws what it is given. */
export function LibraryGrid({ width, columns, layout, editing, onStart, onGesture, onStop, children }: GridProps) {
  // Made once for each intent, since the library's callback doesn't carry it. An event without
  // item or element is dropped.
  const follow =
    (intent: Gesture['intent']): EventCallback =>
    (others, _before, item, _placeholder, _event, element) => {
      const layout = others as GridLayoutItem[]
      if (item && element) onGesture({ intent, item: item as GridLayoutItem, layout, ...boxOf(element) })
    }
  const start: EventCallback = (_layout, _before, item) => item && onStart(item.i)
  const stop =
    (intent: Gesture['intent']): EventCallback =>
    (finished) =>
      onStop(finished as GridLayoutItem[], intent)
  return (
    <GridLayout
      width={width}
      layout={layout}
      gridConfig={{
        cols: columns,
        rowHeight: GRID_ROW_HEIGHT,
        margin: [GRID_MARGIN, GRID_MARGIN],
        containerPadding: [0, editing ? 10 : 0],
      }}
      dragConfig={{
        enabled: editing,
        handle: '.cockpit-widget-drag',
        cancel: '.cockpit-no-drag',
        enableUserSelectHack: false,
      }}
      resizeConfig={{ enabled: editing, handles: ['se'] }}
      onDragStart={start}
      onResizeStart={start}
      onDrag={follow('move')}
      onResize={follow('resize')}
      onDragStop={stop('move')}
      onResizeStop={stop('resize')}
    >
      {children}
    </GridLayout>
  )
}

const boxOf = ({ offsetWidth: width, offsetHeight: height, style }: HTMLElement) => {
  // The position is read from the inline transform: "translate(120px, 48px)" gives left 120 and
  // top 48. Without a transform the match is null and both fall back to 0.
  const [left = 0, top = 0] = (style.transform.match(/-?[\d.]+/g) ?? []).map(Number)
  return { left, top, width, height }
}
