/*
 * Draws the brand's side of the sign-in frame: moving lights at the back, a shade over them, and
 * the texts on top. The lights belong to the panel, so a frame that leaves it out doesn't start
 * them.
 */
import { Link } from 'react-router'
import { Logo } from '../../../shell/Logo.tsx'
import { AuthBackground } from './AuthBackground.tsx'

export interface Brand {
  brandLine1: string
  brandLine2: string
  brandSubtitle: string
}

/**
 * Stands apart from the panel, because the frame shows it alone in narrow windows.
 */
export const BrandLink = () => (
  <Link to="/" className="flex w-fit items-center gap-2.5 rounded-md">
    <Logo size={32} />
    <span className="font-figure text-lg font-semibold tracking-tight">Quillon</span>
  </Link>
)

/**
 * Read once when the module loads, not at each render.
 */
const YEAR = new Date().getFullYear()

/** What the program is for, beside the form of a wide window. */
export const BrandPanel = ({ brandLine1, brandLine2, brandSubtitle }: Brand) => (
  <aside className="auth-still relative flex w-[52%] shrink-0 flex-col justify-between overflow-hidden p-10 xl:w-[56%] xl:p-14">
    <AuthBackground />
    <div className="auth-shade" />
    <div className="relative">
      <BrandLink />
    </div>
    <div className="relative grid gap-8">
      <div data-pell-bulle>
        <h2 className="font-figure text-2xl font-semibold tracking-tight text-balance">
          {brandLine1}
          <br />
          <span className="auth-brand-glow">{brandLine2}</span>
        </h2>
        <p className="mt-4 max-w-96 text-md text-muted text-pretty">{brandSubtitle}</p>
      </div>
      <p className="text-xs text-faint">© {YEAR} Quillon</p>
    </div>
  </aside>
)
