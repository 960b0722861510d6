import { highlightSegments } from './fuzzy.ts'

/** A text with the letters that matched a search. */
export const Highlighted = ({ text, indices }: { text: string; indices: readonly number[] }) =>
  indices.length === 0
    ? text
    : highlightSegments(text, indices).map(({ text: run, highlight }, at) =>
        highlight ? (
          // oxlint-disable-next-line react/no-array-index-key
          <mark key={at} className="bg-transparent font-semibold text-accent-text">
            {run}
          </mark>
        ) : (
          run
        ),
      )
