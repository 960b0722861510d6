import { useText } from '../../core/i18n.ts'
import { LAYERS } from '../../ui/behaviour/layers.ts'

/** The element that holds the screen. */
export const CONTENT_ID = 'content'

/** The first thing that Tab reaches leads past the frame, to the screen. Only then it shows. */
export function SkipLink() {
  const t = useText()
  return (
    <a
      href={`#${CONTENT_ID}`}
      className={`fixed top-2 left-2 rounded-lg border border-line-strong bg-overlay px-4 py-2 font-medium text-ink shadow-float not-focus:sr-only ${LAYERS.popover}`}
      onClick={(event) => {
        // The fragment of the address belongs to the router.
        event.preventDefault()
        document.getElementById(CONTENT_ID)?.focus()
      }}
    >
      {t('sidebar.skipToContent')}
    </a>
  )
}
