import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { syncMail } from '../../../api/mail.ts'
import { useText } from '../../../core/i18n.ts'
import { registerSignOutReset } from '../../../core/sign-out.ts'
import { sendAgainIfLost } from '../../../ui/forms/change-once.ts'
import { useRefresh } from '../data/threads.ts'
import { useMailPlace } from '../place.ts'
import { useMailbox } from './mailbox.tsx'
import { useThreadData } from './threads.tsx'
import { useWords } from './words.tsx'

/** The mailboxes whose drafts were spoken of: who comes back, or turns over the folders, has read it. */
const warned = new Set<string>()
registerSignOutReset(() => warned.clear())

/** Has the cloud look for new mail: once for each folder that somebody opens, and when they ask. */
export function useSync() {
  const t = useText()
  const words = useWords()
  const place = useMailPlace()
  const { account, folder, isWhole } = useMailbox()
  const { isListed } = useThreadData().threads
  const refresh = useRefresh(place)
  const [syncing, setSyncing] = useState('')
  const where = `${account?.id} ${folder?.id ?? isWhole}`
  const shown = useRef(where)
  useEffect(() => {
    shown.current = where
  }, [where])
  const sync = async ({ isAsked }: { isAsked: boolean }) => {
    if (!account || !(folder || isWhole)) return
    if (isAsked) words.clear()
    setSyncing(where)
    try {
      const { warnings } = await sendAgainIfLost(() => syncMail(place.orgSlug, place.wsSlug, account.id, folder?.id))
      refresh()
      // What became of it is news to whoever still looks there.
      const isShown = shown.current === where
      const hasWarning = isShown && place.mayWrite && warnings.some(({ code }) => code === 'draft_sync_failed')
      if (hasWarning && (isAsked || !warned.has(account.id))) {
        warned.add(account.id)
        words.warn(t('mail.syncDraftWarning'))
      } else if (isAsked && isShown) words.setNotice(t('mail.syncComplete'))
    } catch (failure) {
      if (shown.current === where) words.failLook(failure, 'mail.syncError')
    }
    setSyncing((last) => (last === where ? '' : last))
  }
  // People read what is known already while the cloud looks for more.
  const synced = useRef('')
  const syncOnce = useEffectEvent(() => {
    if (!isListed || synced.current === where) return
    synced.current = where
    void sync({ isAsked: false })
  })
  useEffect(() => syncOnce(), [isListed, where])
  return { isSyncing: syncing === where, sync }
}
