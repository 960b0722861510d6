import { useEffect, useState } from 'react'
import { PaletteDialog } from './PaletteDialog.tsx'

/** Goes anywhere from the keyboard. It opens and closes with Ctrl+K or ⌘K, wherever the focus is. */
export function CommandPalette() {
  const [isOpen, setOpen] = useState(false)
  useEffect(() => {
    const listener = (event: KeyboardEvent) => {
      if (!(event.metaKey || event.ctrlKey) || event.key.toLowerCase() !== 'k') return
      event.preventDefault()
      setOpen((open) => !open)
    }
    document.addEventListener('keydown', listener)
    return () => document.removeEventListener('keydown', listener)
  }, [])
  return isOpen && <PaletteDialog onClose={() => setOpen(false)} />
}
