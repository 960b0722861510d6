import { Minus, Square, X } from 'lucide-react'
import { usePlatform } from '../../contexts/platform.tsx'
import { useText } from '../../core/i18n.ts'
import { warnOnFailure } from '../../core/warnings.ts'
import { IconButton } from '../../ui/IconButton.tsx'

/** The window has no frame of the operating system: these are its buttons. */
export default function WindowControls() {
  const t = useText()
  const desktop = usePlatform()?.desktop
  if (!desktop) return null
  const { minimize, toggleMaximize, close } = desktop.windowControls
  const buttons = [
    { label: t('desktop.window.minimize'), icon: <Minus />, press: minimize },
    {
      label: t('desktop.window.maximize'),
      icon: <Square className="p-0.5" strokeWidth={2.5} />,
      press: toggleMaximize,
    },
    { label: t('desktop.window.close'), icon: <X />, press: close },
  ]
  return (
    <div
      role="group"
      aria-label={t('desktop.window.label')}
      data-no-window-drag
      // The line keeps them apart from the tools of a top bar; alone they need none.
      className="flex items-center gap-0.5 border-line not-first:border-l not-first:pl-2 max-sm:not-first:pl-1"
    >
      {buttons.map(({ label, icon, press }) => (
        <IconButton
          key={label}
          icon={icon}
          label={label}
          tooltipPosition="bottom"
          className={
            press === close ? 'hover:bg-error/15 hover:text-error focus-visible:text-error' : 'max-[448px]:hidden'
          }
          onClick={() => void press().catch(warnOnFailure('a window button'))}
        />
      ))}
    </div>
  )
}
