import { useEffect, useRef, type ReactNode } from 'react'
import { isTextField } from '../../../ui/menu/keyboard.ts'

/** Of what has come above the button that asked for it. It takes the keyboard, unless somebody writes meanwhile. */
export function ArrivedHeading({ className = '', children }: { className?: string; children: ReactNode }) {
  const heading = useRef<HTMLHeadingElement>(null)
  useEffect(() => {
    if (!isTextField(document.activeElement)) heading.current?.focus({ preventScroll: true })
  }, [])
  return (
    <h3 ref={heading} tabIndex={-1} className={`font-semibold outline-none ${className}`}>
      {children}
    </h3>
  )
}
