import type { ReactNode } from 'react'

interface Props {
  title: ReactNode
  /** The tabs say it already: the title is for screen readers. */
  hidesTitle?: boolean
  /** Beside the title, or below it where there is an icon. */
  detail?: ReactNode
  /** 16 px. */
  icon?: ReactNode
  /** The views of the screen: `Segments`. */
  tabs?: ReactNode
  /** 2 for the reader or the pane of a screen that has a header already. */
  level?: 1 | 2 | 3 | 4
  /** Icon buttons first, the filled button last. */
  children?: ReactNode
}

/** Title, tabs and tools of a screen on one line; where that has no room the tabs get one of their own. */
export function ScreenHeader({ title, hidesTitle = false, detail, icon, tabs, level = 1, children }: Props) {
  const Heading = `h${level}` as const
  return (
    <header className="@container shrink-0 border-b border-line">
      <div className="flex min-h-14 items-center gap-x-4 gap-y-2 px-4 @max-2xl:flex-wrap @max-2xl:py-2.5">
        <div className={hidesTitle ? 'sr-only' : 'flex max-w-full min-w-16 items-center gap-4 @max-2xl:flex-auto'}>
          {icon && (
            <span
              className={`grid shrink-0 place-items-center text-muted [&_svg]:size-4 ${detail ? 'size-8 rounded-md bg-press' : '-mr-1.5'}`}
            >
              {icon}
            </span>
          )}
          <div className={`flex min-w-0 ${icon ? 'flex-col' : 'items-baseline gap-4'}`}>
            <Heading className="truncate text-base leading-5 font-semibold">{title}</Heading>
            {detail && <p className="shrink-9999 truncate text-xs leading-4 text-muted">{detail}</p>}
          </div>
        </div>
        {tabs && <div className="flex min-w-0 @max-2xl:order-last @max-2xl:w-full">{tabs}</div>}
        {children && (
          <div className="ml-auto flex max-w-full shrink-0 flex-wrap items-center justify-end gap-1 [&>:is(.btn-app,.btn-secondary-glass):not(:first-child)]:ml-2">
            {children}
          </div>
        )}
      </div>
    </header>
  )
}
