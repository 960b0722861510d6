import { createContext, use, type ReactNode } from 'react'
import { WindowStrip } from './top-bar/WindowStrip.tsx'

const InFrame = createContext(false)

/** The frame has the page's one main region: what stands inside it is a part of that. */
export const InsideFrame = ({ children }: { children: ReactNode }) => <InFrame value={true}>{children}</InFrame>

/** For what can fill the window as well as a screen of the frame. */
export function MainRegion({ className, children }: { className: string; children: ReactNode }) {
  if (use(InFrame)) return <div className={className}>{children}</div>
  return (
    <>
      <main className={className}>{children}</main>
      <WindowStrip />
    </>
  )
}
