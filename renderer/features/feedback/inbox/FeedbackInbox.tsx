/*
 * Lays out the feedback screen: a header, the list and the conversation that is open. The open id
 * comes from the address through `useSelection`, and opening or closing a conversation goes back
 * through its `select`. Refreshing only sends out the event; `useFeedbackChanges` hears it here
 * and invalidates this inbox's queries. On a narrow window the mail preference gives way while a
 * conversation is open.
 */
import { useIsFetching } from '@tanstack/react-query'
import { MessageSquareText, RefreshCw } from 'lucide-react'
import { notifyFeedbackChanged } from '../../../api/feedback.ts'
import { useText } from '../../../core/i18n.ts'
import { useFeedback } from '../../../shell/feedback/feedback.ts'
import { useMediaQuery } from '../../../ui/behaviour/useMediaQuery.ts'
import { Button } from '../../../ui/Button.tsx'
import { IconButton } from '../../../ui/IconButton.tsx'
import { PaneEmpty } from '../../../ui/layout/PaneState.tsx'
import { ScreenHeader } from '../../../ui/layout/ScreenHeader.tsx'
import { SplitView } from '../../../ui/layout/SplitView.tsx'
import { FeedbackConversation } from '../conversation/FeedbackConversation.tsx'
import { feedbackKey, useFeedbackChanges } from '../data.ts'
import { AdminMails } from './AdminMails.tsx'
import { FeedbackList } from './FeedbackList.tsx'
import { useSelection } from './selection.ts'

/** What people said about the program and what came of it: their own, or for administrators everybody's. */
export default function FeedbackInbox({ admin = false }: { admin?: boolean }) {
  const t = useText()
  const openComposer = useFeedback()?.openComposer
  const isNarrow = useMediaQuery('(max-width: 899.98px)')
  // Matches by the start of the key, so a load of the list with whatever page or filter spins the
  // icon and disables the button, the repeated ones in the background too. A conversation has
  // `item` in that place and doesn't count.
  const isLoading = useIsFetching({ queryKey: [...feedbackKey(admin), 'list'] }) > 0
  const { id, select } = useSelection(admin)
  // Without this the refresh button would send its event and nothing in this inbox would load
  // again.
  useFeedbackChanges(admin)
  const title = t(admin ? 'feedback.adminTitle' : 'feedback.mine')
  return (
    <section aria-label={title} className="flex min-h-0 flex-1 flex-col">
      <ScreenHeader
        title={title}
        detail={t(admin ? 'feedback.adminHint' : 'feedback.mineHint')}
        icon={<MessageSquareText aria-hidden />}
        level={admin ? 2 : 1}
      >
        <IconButton
          icon={<RefreshCw className={isLoading ? 'animate-spin' : ''} />}
          label={t('feedback.refresh')}
          disabled={isLoading}
          // The inbox and the counts of the frame both hear it.
          onClick={notifyFeedbackChanged}
        />
        {!admin && openComposer && <Button onClick={openComposer}>{t('feedback.sendTitle')}</Button>}
      </ScreenHeader>
      {admin && !(isNarrow && id) && <AdminMails />}
      <SplitView
        listLabel={t('feedback.all')}
        detailLabel={t('feedback.comment')}
        isDetailOpen={id !== null}
        isNarrow={isNarrow}
        list={<FeedbackList admin={admin} currentId={id} onOpen={select} />}
      >
        {id === null ? (
          <PaneEmpty icon={<MessageSquareText aria-hidden />} title={t('feedback.selectComment')} />
        ) : (
          <FeedbackConversation
            key={`${admin} ${id}`}
            id={id}
            admin={admin}
            isNarrow={isNarrow}
            onBack={() => select(null)}
          />
        )}
      </SplitView>
    </section>
  )
}
