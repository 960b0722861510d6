/*
 * Sends a question about one review, reads the answer from a stream of events and hands the
 * conversation back. ask records the question at once, readAnswer shows the text as it grows, and
 * the end result is recorded as one message. Stopping, asking again and unmounting all abort
 * through the controller in running.
 */
import { useEffect, useRef, useState } from 'react'
import { chatAiReview, type AiReviewChatMessage, type ReviewMaterial } from '../../../api/ai-reviews.ts'
import type { StreamEvent } from '../../../core/event-streams.ts'
import { useWorkspaceSlugs } from '../../../contexts/org-workspace.tsx'

interface Options extends ReviewMaterial {
  reviewId: string
  messages: readonly AiReviewChatMessage[]
  /** Takes the whole conversation after each word. */
  onMessages(messages: AiReviewChatMessage[]): void
}

/**
 * The data is unchecked: null or a content that isn't a text gives undefined.
 */
const contentOf = (data: unknown) => {
  const content = (data as { content?: unknown } | null)?.content
  return typeof content === 'string' ? content : undefined
}

/** Reads an answer as it comes. What came before it was stopped or broke off, is the answer. */
async function readAnswer(
  stream: AsyncIterable<StreamEvent>,
  { signal }: AbortController,
  show: (said: string) => void,
) {
  let said = ''
  try {
    for await (const { event, data } of stream) {
      if (signal.aborted) break
      if (event === 'error') return { said, hasFailed: true }
      if (event === 'chunk') said += contentOf(data) ?? ''
      // A text sent with the end replaces the pieces; without one, 'Hel' and 'lo' stay 'Hello'.
      if (event === 'done') said = contentOf(data) ?? said
      show(said)
    }
    return { said, hasFailed: false }
  } catch {
    // A stream that breaks because it was aborted is no failure.
    return { said, hasFailed: !signal.aborted }
  }
}

/** Asks about one review. One answer comes at a time. */
export function useReviewChat({ reviewId, messages, onMessages, context, steps }: Options) {
  const { orgSlug, wsSlug } = useWorkspaceSlugs()
  const [answer, setAnswer] = useState<string | null>(null)
  const [hasFailed, setFailed] = useState(false)
  const running = useRef<AbortController>(null)
  useEffect(() => () => running.current?.abort(), [])

  /** Resolves to whether anything was answered. */
  const ask = async (question: string): Promise<boolean> => {
    const stop = new AbortController()
    running.current?.abort()
    running.current = stop
    setAnswer('')
    setFailed(false)
    const asked = [...messages, { role: 'user', content: question, createdAt: new Date().toISOString() } as const]
    onMessages(asked)
    const stream = chatAiReview(orgSlug, wsSlug, reviewId, { context, steps, question }, stop.signal)
    const { said, hasFailed: broke } = await readAnswer(stream, stop, setAnswer)
    setFailed(broke)
    if (said) onMessages([...asked, { role: 'assistant', content: said, createdAt: new Date().toISOString() }])
    // An older question that ends late must not hide the answer now coming.
    if (running.current === stop) setAnswer(null)
    // A stop counts as answered even if nothing was said, so the chat doesn't put the question
    // back.
    return said !== '' || stop.signal.aborted
  }
  return { answer, hasFailed, ask, stop: () => running.current?.abort(), forgetFailure: () => setFailed(false) }
}
