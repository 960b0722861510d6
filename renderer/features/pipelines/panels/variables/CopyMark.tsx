import { Check, Copy, X } from 'lucide-react'

/** Says on a button that copies how it went. */
export function CopyMark({ outcome }: { outcome: 'copied' | 'failed' | undefined }) {
  if (outcome === 'copied') return <Check aria-hidden className="text-success" />
  return outcome === 'failed' ? <X aria-hidden className="text-error" /> : <Copy aria-hidden />
}
