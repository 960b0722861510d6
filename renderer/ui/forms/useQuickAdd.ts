import { useRef, type ChangeEvent, type KeyboardEvent } from 'react'

/**
 * For a line whose Enter adds one thing after the other, without waiting for the cloud. What `add` rejects comes back;
 * it has told the person why.
 */
export function useQuickAdd(
  [text, setText]: readonly [string, (text: string) => void, ...unknown[]],
  add: (text: string) => Promise<unknown>,
) {
  const newest = useRef(text)
  const write = (typed: string) => {
    newest.current = typed
    setText(typed)
  }
  const onEnter = async (event: KeyboardEvent) => {
    const sent = text.trim()
    if (event.key !== 'Enter' || event.nativeEvent.isComposing || !sent) return
    event.preventDefault()
    write('')
    await add(sent).catch(() => write([sent, newest.current].filter(Boolean).join(' ')))
  }
  return {
    value: text,
    onChange: ({ target }: ChangeEvent<HTMLInputElement>) => write(target.value),
    onKeyDown: (event: KeyboardEvent) => void onEnter(event),
  }
}
