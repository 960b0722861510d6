import { createContext, use, type ReactNode } from 'react'
import { createPortal } from 'react-dom'
import { oneStop } from '../../ui/behaviour/roving.ts'

interface Hosts {
  title: HTMLElement | null
  tools: HTMLElement | null
}

export const PanelHeaderHosts = createContext<Hosts | null>(null)

interface Props {
  title?: ReactNode
  /** Badges and buttons before the one that closes the panel. */
  children?: ReactNode
}

/** What a panel's content says in the header above it, once it knows its record. */
export function PanelHeader({ title, children }: Props) {
  const hosts = use(PanelHeaderHosts)
  return (
    <>
      {title && hosts?.title && createPortal(title, hosts.title)}
      {children &&
        hosts?.tools &&
        createPortal(
          <span {...oneStop} role="toolbar" className="flex items-center gap-1">
            {children}
          </span>,
          hosts.tools,
        )}
    </>
  )
}
