import { useEffect, useEffectEvent } from 'react'
import { useLocation } from 'react-router'
import { useOptionalAppChat } from '../../contexts/app-chat.ts'

/** An address that names a conversation opens the chat; going elsewhere shows the screen again. */
export function useChatAddress() {
  const chat = useOptionalAppChat()
  const { pathname, search } = useLocation()
  const asked = new URLSearchParams(search).get('chat')
  const open = useEffectEvent(() => chat?.openChat())
  const leave = useEffectEvent(() => {
    if (chat?.open && chat.fullscreen) chat.exitFullscreen()
  })
  useEffect(() => {
    if (asked !== null) open()
  }, [asked])
  // Cleaned up when the address changes, not when the page starts with the chat as it was.
  useEffect(() => () => leave(), [pathname])
}
