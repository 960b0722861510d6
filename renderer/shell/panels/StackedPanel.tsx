import { ArrowLeft, X } from 'lucide-react'
import { useId, useState, type CSSProperties, type ReactNode, type TouchEventHandler } from 'react'
import { useText } from '../../core/i18n.ts'
import { oneStop } from '../../ui/behaviour/roving.ts'
import { IconButton } from '../../ui/IconButton.tsx'
import { EditableTitle } from '../../ui/SlidePanel.tsx'
import { PanelHeaderHosts } from './PanelHeader.tsx'

interface Props {
  title: string
  accent: string | undefined
  width: number
  /** Beside the others instead of over them. */
  isInFlow: boolean
  isTop: boolean
  /** Has the keyboard. A panel that is leaving does not. */
  isActive: boolean
  /** There is a panel below to go back to. */
  canGoBack: boolean
  isMobile: boolean
  className: string
  style: CSSProperties
  bodyClassName: string
  isScrollable: boolean
  headerMeta: ReactNode
  headerActions: ReactNode
  onTitleChange: ((title: string) => void) | undefined
  onBack(): void
  onClose(): void
  /** Back to this panel, from one above it; none while something moves. */
  onReturn: (() => void) | undefined
  onTouchStart: TouchEventHandler | undefined
  children: ReactNode
}

/** One panel of a stack: a header and a body. Below the top it is one big button that leads back to it. */
export function StackedPanel({ title, accent, width, isInFlow, isTop, isActive, isMobile, ...panel }: Props) {
  const t = useText()
  const titleId = useId()
  const [titleHost, setTitleHost] = useState<HTMLElement | null>(null)
  const [toolsHost, setToolsHost] = useState<HTMLElement | null>(null)
  const isModal = isActive && !isInFlow
  const isCovered = !isActive && !isInFlow
  const place = isInFlow
    ? 'relative h-full shrink-0 overflow-clip'
    : `pointer-events-auto absolute inset-y-0 w-full max-w-(--width) ${isMobile ? 'right-0' : '-right-5 pr-5'}`
  return (
    <section
      data-testid="stacked-panel"
      {...(isModal && { role: 'dialog', 'aria-modal': true, 'aria-labelledby': titleId, tabIndex: -1 })}
      className={`flex flex-col border-l border-line-strong bg-surface shadow-float outline-none ${place} ${panel.className}`}
      style={{ '--width': `${width + 20}px`, ...(isInFlow && { width }), ...panel.style } as CSSProperties}
    >
      <div
        aria-hidden
        className="absolute inset-x-0 top-0 h-px"
        style={{ background: `linear-gradient(90deg, ${accent ?? 'var(--quillon-indigo)'}, transparent 60%)` }}
      />
      {/* Beside the page's own banner it must not be a second one. */}
      <header
        role="presentation"
        inert={isCovered}
        className="flex min-h-14 shrink-0 items-center gap-2 border-b border-line px-5 py-2"
        onTouchStart={panel.onTouchStart}
      >
        {isTop && panel.canGoBack && (
          <IconButton icon={<ArrowLeft />} label={t('common.back')} className="-ml-1.5" onClick={panel.onBack} />
        )}
        {panel.onTitleChange ? (
          <EditableTitle id={titleId} title={title} onChange={panel.onTitleChange} />
        ) : (
          <h2 id={titleId} className="line-clamp-2 min-w-0 flex-1 text-lg leading-5 font-semibold wrap-anywhere">
            {/* The opener's title stands until the panel knows a better one. */}
            <span className="has-[+span:not(:empty)]:hidden">{title}</span>
            <span ref={setTitleHost} />
          </h2>
        )}
        {panel.headerMeta}
        {panel.headerActions && (
          <>
            <span {...oneStop} role="toolbar" className="contents">
              {panel.headerActions}
            </span>
            <span className="h-4 w-px shrink-0 bg-line-strong" />
          </>
        )}
        <span ref={setToolsHost} className="flex shrink-0 items-center gap-1 empty:hidden" />
        <IconButton
          icon={<X />}
          label={t('common.close')}
          data-testid="stacked-panel-close"
          className="-mr-1.5"
          onClick={panel.onClose}
        />
      </header>
      <div
        inert={isCovered}
        className={`min-h-0 flex-1 ${panel.isScrollable ? 'overflow-y-auto overscroll-contain' : 'overflow-hidden'} ${panel.bodyClassName}`}
      >
        <PanelHeaderHosts value={{ title: titleHost, tools: toolsHost }}>{panel.children}</PanelHeaderHosts>
      </div>
      {panel.onReturn && (
        <button
          type="button"
          aria-label={t('common.back')}
          {...(isCovered && { tabIndex: -1, 'aria-hidden': true })}
          className="absolute inset-0 cursor-pointer bg-black/20"
          onClick={panel.onReturn}
        />
      )}
    </section>
  )
}
