import { CircleAlert } from 'lucide-react'
import type { ReactNode } from 'react'

/** Why a form did not go through, and perhaps the way out. */
export const FormError = ({ error, children }: { error: string; children?: ReactNode }) =>
  error && (
    <div
      role="alert"
      data-fairy-stop=""
      className="flex animate-fade-up gap-2.5 rounded-lg bg-error/10 px-3.5 py-2.5 text-error"
    >
      <CircleAlert size={16} className="mt-0.5 shrink-0" aria-hidden />
      <div className="grid min-w-0 gap-1.5 wrap-anywhere">
        <p>{error}</p>
        {children}
      </div>
    </div>
  )
