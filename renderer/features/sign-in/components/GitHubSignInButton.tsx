/*
 * Offers the sign-in through GitHub by sending the whole window to a start address built from the
 * props and the current language. Nothing comes back to this component, so it has neither a
 * callback nor an error of its own.
 */
import { buildGitHubAuthStartUrl, type SignInSource, type SiteAttribution } from '../../../api/auth.ts'
import { currentLanguage, useText } from '../../../core/i18n.ts'
import { Button } from '../../../ui/Button.tsx'

/**
 * Also the base of the Google slot's props, so both providers can be given one object.
 */
export interface ProviderProps {
  source: SignInSource
  redirectTo: string
  disabled: boolean
  siteAttribution: SiteAttribution | undefined
}

/**
 * Takes its colour from the surrounding text and is hidden from screen readers.
 */
const GitHubMark = () => (
  <svg viewBox="0 0 16 16" width={18} height={18} fill="currentColor" aria-hidden>
    <path d="M8 0C3.58 0 0 3.58 0 8c0 3.54 2.29 6.53 5.47 7.59.4.07.55-.17.55-.38 0-.19-.01-.82-.01-1.49-2.01.37-2.53-.49-2.69-.94-.09-.23-.48-.94-.82-1.13-.28-.15-.68-.52-.01-.53.63-.01 1.08.58 1.23.82.72 1.21 1.87.87 2.33.66.07-.52.28-.87.51-1.07-1.78-.2-3.64-.89-3.64-3.95 0-.87.31-1.59.82-2.15-.08-.2-.36-1.02.08-2.12 0 0 .67-.21 2.2.82.64-.18 1.32-.27 2-.27s1.36.09 2 .27c1.53-1.04 2.2-.82 2.2-.82.44 1.1.16 1.92.08 2.12.51.56.82 1.27.82 2.15 0 3.07-1.87 3.75-3.65 3.95.29.25.54.73.54 1.48 0 1.07-.01 1.93-.01 2.2 0 .21.15.46.55.38A8.01 8.01 0 0 0 16 8c0-4.42-3.58-8-8-8Z" />
  </svg>
)

/** Leaves for GitHub, which brings the browser back to a page of its own. */
export function GitHubSignInButton({ source, redirectTo, disabled, siteAttribution }: ProviderProps) {
  // The visible word is only the provider's name, so the aria-label carries the full action. The
  // language is read on the click, not on render.
  const t = useText()
  return (
    <Button
      variant="secondary"
      size="lg"
      className="w-full"
      aria-label={t('auth.github.continue')}
      disabled={disabled}
      onClick={() =>
        window.location.assign(buildGitHubAuthStartUrl(source, redirectTo, currentLanguage(), siteAttribution))
      }
    >
      <GitHubMark />
      GitHub
    </Button>
  )
}
