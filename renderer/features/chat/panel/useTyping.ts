/*
 * Turns keystrokes into few messages: a start at most about every 2.5 seconds of steady typing,
 * and a stop after 1.8 seconds of silence or when told so. `told` holds the time of the last
 * start, and 0 means that no stop is owed.
 */
import { useEffect, useRef } from 'react'
import type { useChatRealtime } from '../../../contexts/chat-link.ts'

const IDLE_MS = 1800
/** The others forget somebody who types after 4 seconds. */
const AGAIN_MS = 2500

/** Tells the others that somebody writes here. */
export function useTyping({ send }: Pick<ReturnType<typeof useChatRealtime>, 'send'>, conversationId: string) {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const told = useRef(0)
  useEffect(
    () => () => {
      // A timer left running would send a stop for the conversation that was left.
      clearTimeout(timer.current)
      told.current = 0
    },
    [conversationId],
  )
  const stop = () => {
    clearTimeout(timer.current)
    if (told.current) send('typing:stop', { conversationId })
    told.current = 0
  }
  return (isTyping: boolean) => {
    if (!isTyping) return stop()
    const now = Date.now()
    if (now - told.current > AGAIN_MS) {
      told.current = now
      send('typing:start', { conversationId })
    }
    clearTimeout(timer.current)
    timer.current = setTimeout(stop, IDLE_MS)
  }
}
