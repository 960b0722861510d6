import { usePlatform } from '../../contexts/platform.tsx'
import { Slot } from '../Slot.tsx'
import './window-drag.css'

/** Moves and closes the window where no top bar does, at the same height as that one. */
export const WindowStrip = () =>
  usePlatform()?.isDesktop && (
    <header className="window-drag absolute inset-x-0 top-0 flex h-13 items-center justify-end px-4">
      <Slot name="windowControls" />
    </header>
  )
