/*
 * Shows the tooltips of the charts in one HTML element on the page body. Chart.js calls the
 * handler that externalChartTooltip returns with its tooltip model; the handler fills the box with
 * a row for each data point, measures it and only then places it. The module remembers which chart
 * filled the box last, because only that chart may hide it again.
 */
import type { Chart, TooltipModel } from 'chart.js'
import type { ChartPoint } from '../../../api/cockpit-figures.ts'
import { LAYERS } from '../../../ui/behaviour/layers.ts'
import { tokenColour } from '../../../ui/figures/colours.ts'
import { formatChartValue, formatCompactNumber } from '../logic/chart-spec.ts'
import type { OwnFields } from './engine-data.ts'

const ID = 'cockpit-chart-tooltip'
const EDGE = 6

function box(): HTMLElement {
  const known = document.getElementById(ID)
  if (known) return known
  const made = document.createElement('div')
  made.id = ID
  made.ariaHidden = 'true'
  made.className = `pointer-events-none fixed top-0 left-0 min-w-28 rounded-lg border border-line-strong bg-overlay px-3 py-2 text-xs opacity-0 shadow-float transition-opacity duration-100 ${LAYERS.tooltip}`
  document.body.append(made)
  return made
}

/** The chart of which it speaks. */
let speaker: Chart | undefined

/** For a chart that goes away under the pointer: it says no more that the pointer has left it. */
export function hideChartTooltip(chart: Chart | null) {
  // Looks the element up without making it, so hiding before the first tooltip does nothing. A
  // late call of another chart leaves the box alone, since the speaker has changed by then.
  const element = document.getElementById(ID)
  if (element && chart === speaker) element.style.opacity = '0'
}

const part = (className: string, text = '') =>
  Object.assign(document.createElement('span'), { className, textContent: text })

/** One box serves every chart of the page. What the cloud sends gets into it as text only. */
export const externalChartTooltip =
  (isPoint: boolean, isPercent: boolean) =>
  ({ chart, tooltip }: { chart: Chart; tooltip: TooltipModel<never> }) => {
    if (!tooltip.opacity) return hideChartTooltip(chart)
    const element = box()
    speaker = chart
    const rows = tooltip.dataPoints.map(({ dataset, dataIndex, raw, parsed }) => {
      const { shown, swatch, swatches, label = '' } = dataset as OwnFields & { label?: string }
      const dot = part('size-2 shrink-0 rounded-xs')
      // As a colour only: a background could load something.
      dot.style.backgroundColor = swatches?.[dataIndex] ?? swatch ?? tokenColour('blue')
      // Where parsed is a plain number, destructuring it finds no such fields: x and y become 0, r
      // stays undefined, and the number itself is used below.
      const { x = 0, y = 0, r } = parsed as { x?: number; y?: number; r?: number }
      const point = raw as ChartPoint
      const value = isPoint
        ? `${formatCompactNumber(point.x)} · ${formatCompactNumber(point.y)}`
        : formatChartValue(
            shown?.[dataIndex] ??
              (typeof parsed === 'number' ? parsed : (r ?? (chart.options.indexAxis === 'y' ? x : y))),
            isPercent,
          )
      const row = part('flex items-center gap-2 leading-5')
      row.append(
        dot,
        part('flex-1 text-muted', tooltip.dataPoints.length > 1 ? label : ''),
        part('font-semibold tabular-nums', value),
      )
      return row
    })
    const [title] = tooltip.title
    element.replaceChildren(
      ...(title ? [part('mb-1 block border-b border-line pb-1 font-semibold', title)] : []),
      ...rows,
    )
    const { left, top } = chart.canvas.getBoundingClientRect()
    // Measured after the new rows are in, as the size depends on them. The box can be measured
    // while it is transparent because opacity leaves its layout alone.
    const { offsetWidth: width, offsetHeight: height } = element
    // Centred on the caret, but kept off both edges: in a window 1000 wide, a box of 120 with the
    // caret at 990 would start at 930 and is held at 874.
    const x = Math.min(window.innerWidth - width - EDGE, Math.max(EDGE, left + tooltip.caretX - width / 2))
    // With the caret 40 from the top of the window and a box 50 high this gives -20, less than
    // EDGE, so the box goes below the caret, to 54.
    const above = top + tooltip.caretY - height - 10
    element.style.transform = `translate(${Math.round(x)}px, ${Math.round(above < EDGE ? top + tooltip.caretY + 14 : above)}px)`
    element.style.opacity = '1'
  }
