/*
 * Places a page's form in a scrolling column and, from 1024 pixels up, sets the brand panel beside
 * it; narrower windows get just the brand link above the form. The brand's texts are passed on
 * untouched.
 */
import { useEffect, type ReactNode } from 'react'
import { usePlatform } from '../../../contexts/platform.tsx'
import { registerPellSurface, tellPellOfTyping } from '../../../core/persona.ts'
import { WindowStrip } from '../../../shell/top-bar/WindowStrip.tsx'
import { useMediaQuery } from '../../../ui/behaviour/useMediaQuery.ts'
import { BrandLink, BrandPanel, type Brand } from './BrandPanel.tsx'
import './frame.css'
import { LanguageSwitch } from './LanguageSwitch.tsx'

const PERSONA_LAYER = 20

/** The frame of every page that people see before they are in. */
export function AuthLayout({ children, ...brand }: Brand & { children: ReactNode }) {
  const isDesktop = usePlatform()?.isDesktop
  const isWide = useMediaQuery('(min-width: 1024px)')
  // The arrow returns what registerPellSurface returns, so React takes it as the cleanup for when
  // the frame goes.
  useEffect(() => registerPellSurface('auth', PERSONA_LAYER), [])

  // main comes first in the document, so keyboards and screen readers reach it first, while
  // flex-row-reverse puts it on the right. Input events bubble, so one onInput here hears the
  // fields of the page inside.
  return (
    <div
      className="relative flex h-full flex-row-reverse overflow-hidden"
      data-pell-persona="reassure"
      onInput={tellPellOfTyping}
    >
      <main
        tabIndex={-1}
        className={`flex min-w-0 flex-1 flex-col outline-none ${isDesktop ? 'pt-13' : ''} ${isWide ? '' : 'auth-wash'}`}
      >
        <div className="flex min-h-0 flex-1 flex-col overflow-y-auto px-5 pb-4">
          {!isWide && (
            <div className="py-5 sm:px-5">
              <BrandLink />
            </div>
          )}
          <div className="m-auto w-full max-w-105 py-4">{children}</div>
          <div className="mt-4 flex justify-center">
            <LanguageSwitch />
          </div>
        </div>
      </main>
      {isWide && <BrandPanel {...brand} />}
      <WindowStrip />
    </div>
  )
}
