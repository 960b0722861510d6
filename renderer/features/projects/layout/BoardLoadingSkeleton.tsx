import { useText } from '../../../core/i18n.ts'
import { PaneLoading } from '../../../ui/layout/PaneState.tsx'
import { Skeleton } from '../../../ui/Skeleton.tsx'
import type { ProjectModule } from '../page-context.ts'

const CARDS = [2, 3, 2]
/** Those that have a list at their left, and what is open of it beside. */
const SPLIT: readonly ProjectModule[] = ['documents', 'messages']

/** Stands where another part of the project will be than its boards. */
export function ModuleLoadingSkeleton({ module, isPage = false }: { module: ProjectModule; isPage?: boolean }) {
  const t = useText()
  if (module === 'tasks') return <BoardLoadingSkeleton isPage={isPage} />
  return (
    <div className="flex min-h-0 flex-1">
      {isPage && <h1 className="sr-only">{t('common.loading')}</h1>}
      <div className={SPLIT.includes(module) ? 'w-80 max-w-full border-r border-line pt-14' : 'flex-1'}>
        <PaneLoading rows={5} />
      </div>
    </div>
  )
}

/** Stands where the columns of a board will be, or for the whole page until the project is known. */
export function BoardLoadingSkeleton({ isPage = false }: { isPage?: boolean }) {
  const t = useText()
  return (
    <div
      role="status"
      aria-label={t('project.loadingBoard')}
      className="relative flex min-h-0 flex-1 gap-3 overflow-hidden p-4"
    >
      {isPage && <h1 className="sr-only">{t('project.loadingBoard')}</h1>}
      {CARDS.map((count, column) => (
        <div
          // oxlint-disable-next-line react/no-array-index-key -- they never change
          key={column}
          className="flex w-70 shrink-0 animate-fade-up flex-col gap-2"
          style={{ animationDelay: `${column * 100}ms` }}
        >
          <div className="flex h-8 items-center gap-2 px-1">
            <Skeleton className="size-2 rounded-full" />
            <Skeleton className="h-3 w-24" />
            <Skeleton className="h-3 w-5" />
          </div>
          {Array.from({ length: count }, (_, card) => (
            <div
              // oxlint-disable-next-line react/no-array-index-key -- they never change
              key={card}
              className="grid animate-fade-up gap-2.5 rounded-lg border border-line bg-surface p-3"
              style={{ animationDelay: `${column * 100 + card * 60}ms` }}
            >
              <Skeleton className="h-3 w-4/5" />
              <Skeleton className="h-2 w-1/2" />
            </div>
          ))}
        </div>
      ))}
    </div>
  )
}
