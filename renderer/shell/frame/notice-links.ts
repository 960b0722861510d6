import { useEffect, useEffectEvent } from 'react'
import { useNavigate } from 'react-router'
import { getQuillonBridge } from '../../core/bridge.ts'

/** A delegation inbox, or a workspace with one conversation open. */
const KNOWN = /^\/o\/[^/]+\/w\/[^/]+(?:\/delegation(?:\?|$)|\?chat=[a-f0-9-]+$)/i

export const isNoticePath = (path: string) => KNOWN.test(path)

/** Goes where a notice of the computer leads, when somebody clicks it. */
export function useNoticeLinks() {
  const navigate = useNavigate()
  const follow = useEffectEvent(({ path }: { path: string }) => {
    if (isNoticePath(path)) void navigate(path)
  })
  useEffect(() => getQuillonBridge()?.delegation.onOpen((notice) => follow(notice)), [])
}
