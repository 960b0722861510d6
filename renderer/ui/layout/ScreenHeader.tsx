import type { ReactNode } from 'react'

interface Props {
  title: ReactNode
  /** A second line below the title. */
  detail?: ReactNode
  /** 16 px, on a ground of its own. */
  icon?: ReactNode
  /** The views of the screen: `Segments`. */
  tabs?: ReactNode
  /** Icon buttons first, the filled button last. */
  children?: ReactNode
}

/** Title, tabs and tools of a screen on one line; where that has no room the tabs get one of their own. */
export const ScreenHeader = ({ title, detail, icon, tabs, children }: Props) => (
  <header className="@container shrink-0 border-b border-line">
    <div className="flex min-h-14 items-center gap-x-4 px-4 @max-2xl:flex-wrap">
      {icon && (
        <span className="grid size-8 shrink-0 place-items-center rounded-md bg-press text-muted [&_svg]:size-4">
          {icon}
        </span>
      )}
      <div className="min-w-16 shrink @max-2xl:flex-1 @max-2xl:py-3">
        <h1 className="truncate text-base leading-5 font-semibold">{title}</h1>
        {detail && <p className="truncate text-xs leading-4 text-muted">{detail}</p>}
      </div>
      {tabs && <div className="flex min-w-0 @max-2xl:order-last @max-2xl:w-full @max-2xl:pb-3">{tabs}</div>}
      {children && <div className="ml-auto flex shrink-0 items-center gap-1">{children}</div>}
    </div>
  </header>
)
