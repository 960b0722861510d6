import type { ReactNode } from 'react'

interface Props {
  /** The control's name in the code, with the file it comes from. */
  name: string
  from: string
  /** What the keyboard does. */
  keys?: string
  /** Takes the whole width, as what fills a screen needs it. */
  isWide?: boolean
  children: ReactNode
}

/** One control with all its states. */
export function Specimen({ name, from, keys, isWide = false, children }: Props) {
  return (
    <article
      data-control={name}
      className={`flex min-w-0 flex-col gap-4 rounded-xl border border-line bg-surface p-5 ${isWide ? 'col-span-full' : ''}`}
    >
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

/** A part of the window, as high as a screen would make it. */
export const Pane = ({ className = 'h-64', children }: { className?: string; children: ReactNode }) => (
  <div className={`flex min-w-0 flex-col overflow-hidden rounded-lg border border-line bg-floor ${className}`}>
    {children}
  </div>
)
