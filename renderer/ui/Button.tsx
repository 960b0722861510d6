import type { ButtonHTMLAttributes } from 'react'

const LOOKS = {
  primary: 'bg-accent-fill text-white',
  secondary: 'border border-line-strong bg-elevated hover:bg-overlay',
}

interface Props extends ButtonHTMLAttributes<HTMLButtonElement> {
  look?: keyof typeof LOOKS
}

export function Button({ look = 'secondary', className = '', ...rest }: Props) {
  return (
    <button
      type="button"
      className={`h-8 rounded-lg px-3 font-medium transition disabled:opacity-50 ${LOOKS[look]} ${className}`}
      {...rest}
    />
  )
}
