import { useEffect, useRef, type FocusEvent } from 'react'

/** Keeps the messages while the pointer or the focus is on them. The handlers belong on the element around them. */
export function useToastHold(toasts: readonly unknown[], onHold: (hold: boolean) => void) {
  const stack = useRef<HTMLDivElement>(null)
  const isPointedAt = useRef(false)

  useEffect(() => {
    // The message under the pointer is gone, and no event says that the pointer has left it.
    if (!toasts.length) isPointedAt.current = false
    onHold(isPointedAt.current || Boolean(stack.current?.contains(document.activeElement)))
  }, [toasts, onHold])
  useEffect(() => () => onHold(false), [onHold])

  const point = (inside: boolean) => {
    isPointedAt.current = inside
    onHold(inside || Boolean(stack.current?.contains(document.activeElement)))
  }
  return {
    ref: stack,
    // Not as it enters: a message that comes up under a resting pointer would stay, and cover what lies there.
    onPointerMove: () => {
      if (!isPointedAt.current) point(true)
    },
    onPointerLeave: () => point(false),
    onFocus: () => onHold(true),
    onBlur({ relatedTarget }: FocusEvent) {
      if (!stack.current?.contains(relatedTarget)) onHold(isPointedAt.current)
    },
  }
}
