/*
 * Puts a button together from a base, a look and a size, joined into one class string.
 * `buttonClassName` and `ButtonContent` stand apart from `Button` so that other elements can dress
 * the same way; with the marketing look they need both.
 */
import type { ButtonHTMLAttributes, ReactNode } from 'react'

/**
 * The keys make up `ButtonVariant`, so a new look is a new variant at once. Some names share their
 * classes, such as `primary` and `primary-app`.
 */
const LOOKS = {
  primary: 'btn-app text-white',
  'primary-app': 'btn-app text-white',
  'primary-marketing': 'btn-premium text-white',
  secondary: 'btn-secondary-glass text-ink',
  'secondary-dark': 'btn-secondary-glass text-ink',
  ghost: 'text-muted hover:bg-hover hover:text-ink active:bg-press',
  danger: 'btn-danger text-white',
}

/** 28, 32 and 40 px high, as the icon buttons of the same names. */
const SIZES = {
  sm: 'gap-1.5 px-3 py-1.5 text-xs leading-4',
  md: 'gap-2 px-4 py-2 text-sm leading-4',
  lg: 'gap-2 px-5 py-2.5 text-md leading-5',
}

export type ButtonVariant = keyof typeof LOOKS
export type ButtonSize = keyof typeof SIZES

/**
 * The `!` lets the busy opacity win: a button both busy and disabled stands at 80 %, not at 40 %.
 */
const BASE =
  'inline-flex max-w-full shrink-0 items-center justify-center rounded-lg font-medium transition ' +
  '[&_svg]:shrink-0 disabled:pointer-events-none disabled:cursor-not-allowed disabled:opacity-40 aria-busy:opacity-80!'

/** For a link or another element that looks like a button. */
export const buttonClassName = (variant: ButtonVariant = 'primary', size: ButtonSize = 'md', extra = '') =>
  `${BASE} ${LOOKS[variant]} ${SIZES[size]} ${extra}`.trimEnd()

/** The decoration of the marketing look lies under its words. */
export function ButtonContent({ variant, children }: { variant: ButtonVariant; children: ReactNode }) {
  if (variant !== 'primary-marketing') return children
  // The span is now the only flex item of the button, so it takes over the button's gap for the
  // icon and words inside.
  return <span className="relative z-1 inline-flex items-center gap-[inherit]">{children}</span>
}

export interface ButtonProps extends ButtonHTMLAttributes<HTMLButtonElement> {
  variant?: ButtonVariant
  size?: ButtonSize
}

/**
 * `type` stands before `rest`, so a caller can still ask for `submit`, while a plain button in a
 * form submits nothing. `className` stands after it, as it is joined to the look and must not
 * replace it.
 */
export function Button({ variant = 'primary', size = 'md', className, children, ...rest }: ButtonProps) {
  return (
    <button type="button" {...rest} className={buttonClassName(variant, size, className)}>
      <ButtonContent variant={variant}>{children}</ButtonContent>
    </button>
  )
}
