/*
 * Stacks the GitHub button and the Google slot and gives both the same provider props. GitHub
 * leaves the page, so it needs no callbacks; Google answers in place and reports through
 * onResolved and the submission.
 */
import type { CloudSignInReply, SignInSource } from '../../../api/auth.ts'
import type { Submission } from '../logic/submission.ts'
import { readSiteAttribution } from '../logic/site-attribution.ts'
import { GitHubSignInButton } from './GitHubSignInButton.tsx'
import { GoogleSignInSlot } from './GoogleSignInSlot.tsx'

interface Props {
  source: SignInSource
  redirectTo: string
  query: URLSearchParams
  submission: Submission
  onResolved(reply: CloudSignInReply): Promise<void>
}

/** The ways in that need no password of ours. Browsers have them; the desktop signs in through a browser. */
export function AuthProviderSection({ source, redirectTo, query, submission, onResolved }: Props) {
  // Google sets the same submitting flag that disables both, so GitHub cannot be started while a
  // Google credential is being verified.
  const provider = { source, redirectTo, disabled: submission.submitting, siteAttribution: readSiteAttribution(query) }
  return (
    <div className="grid gap-2">
      <GitHubSignInButton {...provider} />
      <GoogleSignInSlot
        {...provider}
        onResolved={onResolved}
        onError={submission.setError}
        onPendingChange={submission.setSubmitting}
      />
    </div>
  )
}
