import { useText } from '../../../../core/i18n.ts'

/** Beside the number of things that wait for a person, while there may be more: they still load, or could not be read. */
export function PartialNote({ isLoading }: { isLoading: boolean }) {
  const t = useText()
  return (
    <span className={`text-xs ${isLoading ? 'text-muted' : 'text-warning'}`}>
      {t(isLoading ? 'cockpit.widgets.inbox.loadingMore' : 'cockpit.widgets.inbox.incomplete')}
    </span>
  )
}
