import { useState } from 'react'
import { useText } from '../../../../core/i18n.ts'
import { Input } from '../../../../ui/Input.tsx'
import { readTime, writeTime } from '../logic/time-of-day.ts'

interface Props {
  label: string
  /** `14:30`, or what was typed and is no time. */
  value: string
  onChange(value: string): void
}

/** A time in the program's language; the browser's own field would follow the computer's. */
export function TimeField({ label, value, onChange }: Props) {
  const t = useText()
  const [isTyping, setTyping] = useState(false)
  const time = readTime(value)
  const isWrong = !isTyping && value.trim() !== '' && !time
  return (
    <Input
      label={label}
      autoComplete="off"
      className="tabular-nums"
      value={isTyping || !time ? value : writeTime(time)}
      {...(isWrong && { error: t('admin.communications.composer.timeWrong', { example: writeTime('14:30') }) })}
      onChange={({ currentTarget }) => {
        setTyping(true)
        onChange(currentTarget.value)
      }}
      onBlur={() => {
        setTyping(false)
        if (time && time !== value) onChange(time)
      }}
    />
  )
}
