/*
 * Shows the logo over two blurred discs while something loads, and announces itself as a status.
 * The chosen size gives a frame in pixels, from which the insets and blurs of both discs are
 * reckoned.
 */
import { useText } from '../core/i18n.ts'
import logo from './logo-loader.svg'

/**
 * The scale is a transform, so the logo is drawn past its frame without taking more room: 32
 * pixels at 1.14 look like about 36.
 */
const SIZES = {
  sm: { frame: 32, scale: 1.14 },
  md: { frame: 48, scale: 1.1 },
  lg: { frame: 72, scale: 1.08 },
  xl: { frame: 96, scale: 1.06 },
}

/**
 * Shares of the frame with lower limits for small ones. A frame of 48 gives outer 4 and 12, inner
 * 10 and 7; at 32 the inner blur would round to 4 and is raised to 6.
 */
export const glows = (frame: number) => ({
  outer: { inset: Math.max(2, Math.round(frame * 0.08)), blur: Math.max(8, Math.round(frame * 0.24)) },
  inner: { inset: Math.max(4, Math.round(frame * 0.2)), blur: Math.max(6, Math.round(frame * 0.14)) },
})

interface Props {
  size?: keyof typeof SIZES
  className?: string
  label?: string
}

export function LogoLoader({ size = 'md', className = '', label }: Props) {
  const t = useText()
  const { frame, scale } = SIZES[size]
  const { outer, inner } = glows(frame)
  return (
    <div
      role="status"
      aria-label={label ?? t('common.loading')}
      className={`flex flex-col items-center justify-center gap-3 ${className}`}
    >
      <div className="relative" style={{ width: frame, height: frame }}>
        <span
          aria-hidden
          className="quillon-glow-outer absolute animate-pulse-soft rounded-full opacity-95"
          style={{ inset: outer.inset, filter: `blur(${outer.blur}px)` }}
        />
        <span
          aria-hidden
          className="quillon-glow-inner absolute rounded-full opacity-75"
          style={{ inset: inner.inset, filter: `blur(${inner.blur}px)` }}
        />
        <img
          src={logo}
          alt=""
          draggable={false}
          className="relative size-full drop-shadow-md select-none"
          style={{ transform: `scale(${scale})` }}
        />
      </div>
      {label && <span className="animate-fade-in text-xs text-muted">{label}</span>}
    </div>
  )
}

/**
 * The narrower size type rules out `xl` here.
 */
export const Loader = (props: Props & { size?: 'sm' | 'md' | 'lg' }) => <LogoLoader {...props} />
