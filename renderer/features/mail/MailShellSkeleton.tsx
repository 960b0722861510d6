import { PaneLoading } from '../../ui/layout/PaneState.tsx'
import { Skeleton } from '../../ui/Skeleton.tsx'
import { Spinner } from '../../ui/Spinner.tsx'

/** The outline of the mail, while nobody knows yet which mailboxes there are. */
export const MailShellSkeleton = ({ label }: { label: string }) => (
  <div aria-busy aria-label={label} role="group" className="flex min-h-0 flex-1 flex-col">
    <div className="flex h-12 shrink-0 items-center gap-2 border-b border-line px-4">
      <Skeleton className="h-8 w-56 rounded-md" />
      <Skeleton className="h-8 w-20 rounded-md" />
      <Skeleton className="ml-auto h-8 w-28 rounded-md" />
    </div>
    <div className="flex min-h-0 flex-1">
      <div className="mail-list grid shrink-0 content-start gap-2 border-r border-line pt-3">
        {['h-8', 'h-7', 'h-8'].map((height, at) => (
          // oxlint-disable-next-line react/no-array-index-key -- they never change
          <Skeleton key={at} className={`mx-4 rounded-md ${height}`} />
        ))}
        <PaneLoading label={label} />
      </div>
      <div className="hidden flex-1 items-center justify-center gap-2 text-xs text-muted sm:flex">
        <Spinner />
        {label}
      </div>
    </div>
  </div>
)
