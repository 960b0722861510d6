import type { ModuleGroup } from './modules.ts'

/** How much of a module is done, under way and blocked. What stands beside it says it in words. */
export const SegmentedBar = ({ total, done, inProgress, blocked }: ModuleGroup) => (
  <span aria-hidden className="flex h-1.5 w-full gap-0.5 overflow-hidden rounded-full bg-press">
    {[
      ['bg-emerald', done],
      ['bg-amber', inProgress],
      ['bg-rose', blocked],
    ].map(
      ([look, count]) =>
        Number(count) > 0 && (
          <i
            key={look}
            className={`h-full transition-[width] duration-700 motion-reduce:transition-none ${look}`}
            style={{ width: `${(Number(count) / total) * 100}%` }}
          />
        ),
    )}
  </span>
)
