import { Spinner } from '../../../ui/Spinner.tsx'

/** While the cloud works and nothing can be done. */
export const OnboardingStatusScreen = ({ heading, supporting }: { heading?: string; supporting?: string }) => (
  <div role="status" className="flex min-h-93 flex-col items-center justify-center self-center px-6 text-center">
    <span
      data-pell-poste="travail"
      className="relative grid size-14 place-items-center rounded-lg border border-accent/24 text-accent"
    >
      <span aria-hidden className="onboarding-glow absolute inset-0 rounded-lg bg-accent/15" />
      <Spinner size={24} />
    </span>
    {heading && (
      <h2 data-fairy-stop="" className="mt-4 text-lg leading-6 font-semibold">
        {heading}
      </h2>
    )}
    {supporting && <p className="mt-1.5 max-w-100 text-md text-pretty text-muted">{supporting}</p>}
  </div>
)
