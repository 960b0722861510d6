/*
 * Lets Google's script draw its button into an empty div and trades the credential it returns for
 * a sign-in reply. The setup runs once on mount; from then on each answer goes through take, which
 * clears the old error, marks the submission as pending, verifies and reports.
 */
import { useEffect, useEffectEvent, useRef } from 'react'
import { verifyGoogleCredential, type CloudSignInReply } from '../../../api/auth.ts'
import { safeErrorMessage } from '../../../core/errors.ts'
import { currentLanguage, text } from '../../../core/i18n.ts'
import type { ProviderProps } from './GitHubSignInButton.tsx'

/**
 * Only the part of Google's global object that is used here.
 */
interface GoogleIdentity {
  initialize(options: { client_id: string; callback(answer: { credential?: string }): void }): void
  renderButton(parent: HTMLElement, look: object): void
}

interface Props extends ProviderProps {
  onResolved(reply: CloudSignInReply): Promise<void>
  onError(message: string): void
  onPendingChange(isPending: boolean): void
}

/** A deployment that offers Google names its client and loads Google's own script in the page's document. */
function googleIdentity() {
  const client = document.querySelector<HTMLMetaElement>('meta[name="quillon-google-client"]')?.content
  const identity = (window as { google?: { accounts?: { id?: GoogleIdentity } } }).google?.accounts?.id
  return client && identity ? { client, identity } : undefined
}

/** Holds Google's button; empty where the deployment has none. */
export function GoogleSignInSlot({ source, redirectTo, disabled, siteAttribution, ...props }: Props) {
  const { onResolved, onError, onPendingChange } = props
  const slot = useRef<HTMLDivElement>(null)

  // An effect event sees the latest props, although the callback is registered with Google only
  // once.
  const take = useEffectEvent(async ({ credential }: { credential?: string }) => {
    // An answer without a credential ends here, before anything is marked as pending.
    if (!credential) return onError(text('auth.google.errorDefault'))
    onError('')
    onPendingChange(true)
    // The catch stands after the then, so a failure inside onResolved is reported as well as one
    // of the verification.
    await verifyGoogleCredential(credential, source, redirectTo, currentLanguage(), siteAttribution)
      .then(onResolved)
      .catch((error: unknown) => onError(safeErrorMessage(error, text('auth.google.errorDefault'))))
    // Runs after success and failure alike, as the catch has already handled a rejection.
    onPendingChange(false)
  })
  useEffect(() => {
    // Without a client or Google's script the div stays empty, and the empty:hidden class takes it
    // out of the layout.
    const google = googleIdentity()
    if (!google || !slot.current) return
    google.identity.initialize({ client_id: google.client, callback: (answer) => void take(answer) })
    google.identity.renderButton(slot.current, { theme: 'filled_black', size: 'large', width: 420 })
  }, [])
  return <div ref={slot} inert={disabled} className="empty:hidden" />
}
