import type { ReactNode } from 'react'
import { ScrollX } from './ScrollX.tsx'

interface Props {
  title: string
  /** The first is the row's name. Those from `figuresFrom` on are figures, at the end of their column. */
  columns: readonly string[]
  figuresFrom?: number
  rows: readonly { id: string; cells: readonly ReactNode[] }[]
}

/** A short table of figures. */
export const FigureTable = ({ title, columns, figuresFrom, rows }: Props) => {
  const first = figuresFrom ?? columns.length - 1
  const side = (at: number) => (at < first ? 'text-left' : 'text-right tabular-nums whitespace-nowrap')
  return (
    <ScrollX label={title}>
      <table className="w-full border-collapse">
        <caption className="px-4 pt-3 pb-2 text-left font-semibold">{title}</caption>
        <thead>
          <tr className="border-b border-line text-xs text-muted">
            {columns.map((column, at) => (
              <th key={column} scope="col" className={`px-4 py-2 font-medium ${side(at)}`}>
                {column}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {rows.map(({ id, cells }) => (
            <tr key={id} className="border-b border-line last:border-0">
              {cells.map((cell, at) => (
                // oxlint-disable-next-line react/no-array-index-key -- cells are known by their column
                <td key={at} className={`px-4 py-2 leading-4.5 ${side(at)}`}>
                  {cell}
                </td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
    </ScrollX>
  )
}
