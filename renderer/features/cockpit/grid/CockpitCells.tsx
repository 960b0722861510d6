import { useRef, useState } from 'react'
import { useText } from '../../../core/i18n.ts'
import { trackEvent } from '../../../core/telemetry.ts'
import type { CockpitLayoutItem } from '../../../api/cockpit-views.ts'
import { dropSecondClick } from '../../../ui/behaviour/double-click.ts'
import { type GridLayoutItem, mobileMinHeight } from '../logic/layout.ts'
import { arranged, layoutFor, type Columns } from '../logic/width-class.ts'
import { CockpitCell } from './CockpitCell.tsx'
import type { CockpitGridProps } from './CockpitGrid.tsx'
import type { Gesture } from './grid-props.ts'
import { LibraryGrid } from './LibraryGrid.tsx'
import { widgetFrameTitle } from './titles.ts'

interface Props extends CockpitGridProps {
  width: number
  columns: Columns
  onGesture(gesture: Gesture | null): void
}

/** Whoever works by keyboard goes on beside the widget that they remove. */
function leaveWidget(id: string) {
  const cells = [...document.querySelectorAll<HTMLElement>('[data-widget-id]')]
  const at = cells.findIndex((cell) => cell.dataset['widgetId'] === id)
  const leaving = cells[at]
  if (!leaving?.contains(document.activeElement)) return
  const beside = (cells[at + 1] ?? cells[at - 1])?.querySelector<HTMLElement>('.cockpit-widget-drag[tabindex], button')
  ;(beside ?? leaving.closest<HTMLElement>('.cockpit-canvas'))?.focus()
}

/** Where a widget has got to by keyboard, for whoever doesn't see it. */
function PlaceNote({ item, place }: { item: CockpitLayoutItem | undefined; place: GridLayoutItem | undefined }) {
  const t = useText()
  return (
    <p role="status" className="sr-only">
      {item &&
        place &&
        `${widgetFrameTitle(item, t)} ${t('cockpit.editor.position')} · X${place.x + 1} Y${place.y + 1}`}
    </p>
  )
}

export function CockpitCells(props: Props) {
  // Each by its name: the compiler remembers nothing in a component that calls functions of a rest object.
  const { view, editing, width, columns, lockedWidgets, data, actions } = props
  const { onEdit, onGesture, onDuplicate, onConfigure, onRemove, onHold, onRelease } = props
  const over = useRef(view.layout)
  /** A drop that counts for nothing, since somebody else has rearranged the view meanwhile: the grid must forget it. */
  const [refused, setRefused] = useState(0)
  const [moved, setMoved] = useState('')
  const layout = layoutFor(view.layout, columns, editing)
  const places = new Map(layout.map((place) => [place.i, place]))
  const tops = layout.map(({ y }) => y)
  const [first, last] = [Math.min(...tops), Math.max(...tops)]
  return (
    <>
      {editing && <PlaceNote item={view.layout.items.find(({ i }) => i === moved)} place={places.get(moved)} />}
      <LibraryGrid
        key={refused}
        width={width}
        columns={columns}
        layout={layout}
        editing={editing}
        onStart={(id) => {
          over.current = view.layout
          onHold(id)
        }}
        onGesture={onGesture}
        onStop={(finished, intent) => {
          onGesture(null)
          trackEvent(intent === 'move' ? 'cockpit_widget_drag_committed' : 'cockpit_widget_resize_committed', {
            viewId: view.id,
          })
          onEdit((begun) => arranged(begun, columns, finished), over.current)
          onRelease()
          if (view.layout !== over.current) setRefused(refused + 1)
        }}
      >
        {view.layout.items.flatMap((item) => {
          const place = places.get(item.i)
          if (!place) return []
          return (
            <div key={item.i} data-testid="cockpit-widget" data-widget-id={item.i} data-widget-type={item.widgetType}>
              <CockpitCell
                item={item}
                columns={columns}
                editing={editing}
                isFirst={place.y === first}
                isLast={place.y === last}
                height={place.h}
                minHeight={mobileMinHeight(item)}
                lockedBy={lockedWidgets.get(item.i)}
                data={data}
                actions={actions}
                onEdit={onEdit}
                onKeyboardMove={setMoved}
                onDuplicate={(id) => {
                  // The copy may lie out of sight, where a second one would go unnoticed.
                  dropSecondClick()
                  onDuplicate(id)
                }}
                onConfigure={onConfigure}
                onRemove={(id) => {
                  // The next widget moves to where this one stood, with the same button.
                  dropSecondClick()
                  leaveWidget(id)
                  onRemove(id)
                }}
              />
            </div>
          )
        })}
      </LibraryGrid>
    </>
  )
}
