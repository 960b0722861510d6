/*
 * Draws a badge for a person or an agent: a coloured layer fills the square, and a robot glyph or
 * initials lie above it. The size and corner names index two tables, and the colour of a person
 * comes from the first of seed, name and email that is there, so a steady seed keeps its colour
 * when the name changes. The whole is hidden from assistive technology, so the name has to stand
 * beside it.
 */
import { Bot } from 'lucide-react'
import { avatarGradientClass, avatarInitials } from './avatar.ts'

const SIZES = {
  xs: { side: 16, text: 7, glyph: 8 },
  sm: { side: 20, text: 8, glyph: 10 },
  md: { side: 24, text: 9, glyph: 12 },
  lg: { side: 28, text: 10, glyph: 14 },
  xl: { side: 40, text: 12, glyph: 16 },
  hero: { side: 64, text: 20, glyph: 28 },
}
const CORNERS = {
  full: 'rounded-full',
  md: 'rounded-xs',
  lg: 'rounded-sm',
  xl: 'rounded-md',
  '2xl': 'rounded-lg',
}

interface Props {
  name?: string | null
  email?: string | null
  /** Usually the user's id. */
  seed?: string | null
  isAgent?: boolean
  size?: keyof typeof SIZES
  radius?: keyof typeof CORNERS
  glow?: boolean
  className?: string
}

export function UserAvatar({ name, email, seed, isAgent = false, size = 'md', radius = 'full', ...look }: Props) {
  const { side, text, glyph } = SIZES[size]
  // `??` passes over null and undefined only: an empty seed is still used, and the name is not
  // tried. Agents share one class whatever their seed.
  const hue = isAgent ? 'quillon-avatar-agent' : avatarGradientClass(seed ?? name ?? email ?? 'user')
  return (
    <span
      aria-hidden
      className={`relative inline-grid shrink-0 place-items-center leading-none font-bold text-white select-none ${look.className ?? ''}`}
      style={{ width: side, height: side, fontSize: text }}
    >
      {look.glow && <span className={`absolute inset-0 opacity-15 blur-md ${hue} ${CORNERS[radius]}`} />}
      <span className={`absolute inset-0 ${hue} ${CORNERS[radius]}`} />
      {isAgent ? (
        <Bot size={glyph} strokeWidth={2.25} className="relative" />
      ) : (
        // Drawn, not written: a button that says "Ada" must not be called "AL Ada".
        <span className="quillon-avatar-initials" data-initials={avatarInitials(name, email)} />
      )}
    </span>
  )
}
