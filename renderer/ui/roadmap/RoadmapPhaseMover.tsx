import { ArrowDown, ArrowUp } from 'lucide-react'
import { useLayoutEffect, useRef } from 'react'
import { useText } from '../../core/i18n.ts'
import { IconButton } from '../IconButton.tsx'

interface Props {
  name: string
  isFirst: boolean
  isLast: boolean
  disabled: boolean
  onMove(by: -1 | 1): void
}

export function RoadmapPhaseMover({ name, isFirst, isLast, disabled, onMove }: Props) {
  const t = useText()
  const up = useRef<HTMLButtonElement>(null)
  const down = useRef<HTMLButtonElement>(null)
  const pressed = useRef<-1 | 1 | null>(null)
  // A button that can do no more would take the keyboard with it.
  useLayoutEffect(() => {
    if (pressed.current === -1 && isFirst) down.current?.focus()
    if (pressed.current === 1 && isLast) up.current?.focus()
    pressed.current = null
  }, [isFirst, isLast])
  const move = (by: -1 | 1) => {
    pressed.current = by
    onMove(by)
  }
  return (
    <div className="flex shrink-0">
      <IconButton
        ref={up}
        size="sm"
        icon={<ArrowUp />}
        label={t('roadmap.moveUp', { name })}
        tooltip={false}
        disabled={disabled || isFirst}
        onClick={() => move(-1)}
      />
      <IconButton
        ref={down}
        size="sm"
        icon={<ArrowDown />}
        label={t('roadmap.moveDown', { name })}
        tooltip={false}
        disabled={disabled || isLast}
        onClick={() => move(1)}
      />
    </div>
  )
}
