import { lazy, Suspense, useState, type ComponentType } from 'react'

/** A dialog whose code loads when it first opens. From then on it stays: one that closes still moves. */
export function whenOpened<Props extends { isOpen: boolean }>(load: () => Promise<{ default: ComponentType<Props> }>) {
  const Dialog = lazy(load) as unknown as ComponentType<Props>
  return function WhenOpened(props: Props) {
    const { isOpen } = props
    const [wasOpen, setWasOpen] = useState(isOpen)
    if (isOpen && !wasOpen) setWasOpen(true)
    return (
      wasOpen && (
        <Suspense>
          <Dialog {...props} />
        </Suspense>
      )
    )
  }
}
