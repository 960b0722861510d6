import type { ReactNode } from 'react'

interface Props {
  /** The control's name in the code, with the file it comes from. */
  name: string
  from: string
  /** What the keyboard does. */
  keys?: string
  children: ReactNode
}

/** One control with all its states. */
export function Specimen({ name, from, keys, children }: Props) {
  return (
    <article data-control={name} className="flex min-w-0 flex-col gap-4 rounded-xl border border-line bg-surface p-5">
      <header>
        <h3 className="text-sm leading-5 font-semibold">{name}</h3>
        <p className="font-mono text-2xs wrap-anywhere text-faint select-text">{`ui/${from}`.replace('ui/../', '')}</p>
      </header>
      <div className="flex min-w-0 flex-1 flex-col gap-4">{children}</div>
      {keys && <footer className="border-t border-line pt-3 text-2xs text-muted">{keys}</footer>}
    </article>
  )
}

/** States side by side; they wrap where the page is narrow. */
export const Row = ({ children }: { children: ReactNode }) => (
  <div className="flex flex-wrap items-center gap-2">{children}</div>
)
