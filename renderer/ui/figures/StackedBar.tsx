import { hueStyle, type Hue } from '../format/hues.ts'

export interface Share {
  key: string
  hue: Hue
  value: number
}

/** The parts of one thing side by side; the smallest can still be seen. */
export const StackedBar = ({ shares, className = '' }: { shares: readonly Share[]; className?: string }) => (
  <span aria-hidden className={`flex h-1.5 overflow-hidden rounded-full bg-press ${className}`}>
    {shares.map(
      ({ key, hue, value }) =>
        value > 0 && (
          <i key={key} style={{ ...hueStyle(hue), flexGrow: value }} className="min-w-[3px] basis-0 bg-(--hue)" />
        ),
    )}
  </span>
)
