/*
 * Turns news about a view into a notification: a conflict gives an info message, other news an
 * error message and two telemetry events. Either one gets a button when the news carries a layout
 * that can be put back.
 */
import { useNotifications } from '../../../contexts/notifications.tsx'
import { safeErrorMessage } from '../../../core/errors.ts'
import { useText } from '../../../core/i18n.ts'
import { trackEvent } from '../../../core/telemetry.ts'
import type { KeptView } from '../state/kept-view.ts'
import type { News } from '../state/surroundings.ts'

/** Says what has become of an arrangement that could not simply be saved, and lets the person put theirs back. */
export function useNewsTeller(viewOf: (viewId: string) => KeptView | undefined) {
  const t = useText()
  const { addNotification } = useNotifications()
  return (news: News) => {
    const lost = news.kind === 'conflict' ? news.mine : news.dropped
    // Without a lost layout this is undefined, and spreading it adds no button.
    const putBack = lost && {
      action: {
        label: t('cockpit.layoutConflictReapply'),
        // Looked up at the click; if the view is gone by then, nothing happens.
        onAction: () => viewOf(news.viewId)?.edit(() => lost),
      },
    }
    if (news.kind === 'conflict')
      return addNotification({ type: 'info', message: t('cockpit.layoutConflict'), ...putBack })
    trackEvent('cockpit_layout_save_error', { viewId: news.viewId })
    trackEvent('cockpit_view_save_error', { kind: 'update' })
    addNotification({
      type: 'error',
      message: safeErrorMessage(news.error, t('api.cockpitViews.updateError')),
      ...putBack,
    })
  }
}
