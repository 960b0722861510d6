import { useEffect, useRef, useState, type ReactNode } from 'react'
import { useText } from '../../../core/i18n.ts'
import { focusHeirOf } from '../../../ui/behaviour/focus-heir.ts'
import { Button } from '../../../ui/Button.tsx'
import { Callout } from '../../../ui/layout/Callout.tsx'
import { Surface } from '../../../ui/Surface.tsx'
import type { PellFrame } from './frame.ts'

interface Props {
  label: string
  frame: PellFrame
  isNew: boolean
  isGone: boolean
  isComplete: boolean
  store(): Promise<unknown>
  /** Cancelled, its changes go; left while they are on their way, they stay until the cloud has them. */
  onCancel(): void
  onLeave(): void
  children: ReactNode
}

/** The frame of both forms: fields, and below them what becomes of them. */
export function EntryForm({ label, frame, isNew, isGone, isComplete, store, onCancel, onLeave, children }: Props) {
  const t = useText()
  const form = useRef<HTMLFormElement>(null)
  const [isSent, setSent] = useState(false)
  const isSending = isSent && frame.isBusy
  // It stands above its list, whose row may be far below.
  useEffect(() => form.current?.querySelector('input')?.focus(), [])
  /** The focus goes on to what stands around the form. */
  const close = (leave: () => void) => {
    focusHeirOf(document.activeElement).watch()
    leave()
  }
  return (
    <Surface>
      <form
        ref={form}
        aria-label={label}
        className="grid gap-4 p-4"
        onSubmit={(event) => {
          event.preventDefault()
          setSent(true)
          frame.run(store, () => {
            // Another entry may stand there by now.
            if (form.current) close(onLeave)
            return undefined
          })
        }}
      >
        {isGone && <Callout tone="warning">{t('admin.pell.entryGone')}</Callout>}
        {children}
        <div className="flex justify-end gap-2">
          <Button variant="ghost" onClick={() => close(isSending ? onLeave : onCancel)}>
            {isSending ? t('common.close') : t('admin.pell.cancel')}
          </Button>
          <Button type="submit" disabled={frame.isBusy || !isComplete}>
            {t(isNew ? 'admin.pell.create' : 'admin.pell.update')}
          </Button>
        </div>
      </form>
    </Surface>
  )
}
