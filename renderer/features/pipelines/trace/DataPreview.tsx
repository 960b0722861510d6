/*
 * Gives short previews of arbitrary values without expanding what is nested in them. DataPreview
 * picks the form by the kind of value: nothing for null or undefined, chips for a list, a grid of
 * fields for a record and one line of code for the rest. ArgumentChips does the same for the
 * arguments of a tool. Both shorten nested values through shorten, and what exceeds the limits is
 * summed up as a count.
 */
import { ArrowRight } from 'lucide-react'
import { useText } from '../../../core/i18n.ts'
import { isRecord, type Fields } from '../test-run/events.ts'
import { textOf } from '../test-run/payload.ts'
import { Chip, Chips } from './TraceBlock.tsx'

/**
 * With 8 items, 5 are previewed and the remaining 3 are given as a number.
 */
const MOST_ITEMS = 5
const MOST_FIELDS = 6
const LONGEST_ARGUMENT = 40

/** A value in a word or two. */
function shorten(value: unknown): string {
  if (Array.isArray(value)) return `[${value.length}]`
  return isRecord(value) ? '{...}' : textOf(value)
}

/**
 * Falls through to title and then id only on null or undefined. An empty name stays empty, and
 * ListPreview then leaves out the chip for that item, though the item still counts in the total.
 */
const nameOf = (item: unknown) => (isRecord(item) ? textOf(item['name'] ?? item['title'] ?? item['id']) : textOf(item))

function ListPreview({ items }: { items: readonly unknown[] }) {
  const t = useText()
  if (!items.length) return <i className="text-muted">{t('pipelines.testRun.emptyList')}</i>
  return (
    <Chips>
      <span className="mr-1 text-muted">{t('pipelines.testRun.itemCount', { count: items.length })}</span>
      {items.slice(0, MOST_ITEMS).map((item, at) => {
        const name = nameOf(item)
        return (
          name && (
            // oxlint-disable-next-line react/no-array-index-key -- two can be called the same
            <Chip key={at}>
              <span className="max-w-45 truncate">{name}</span>
            </Chip>
          )
        )
      })}
      {items.length > MOST_ITEMS && (
        <span className="text-muted">{t('pipelines.testRun.moreItems', { count: items.length - MOST_ITEMS })}</span>
      )}
    </Chips>
  )
}

/** What a value is, at a glance. */
export function DataPreview({ data }: { data: unknown }) {
  const t = useText()
  if (data === null || data === undefined) return null
  if (Array.isArray(data)) return <ListPreview items={data} />
  if (!isRecord(data)) return <code className="block truncate font-mono text-2xs">{textOf(data)}</code>
  const fields = Object.entries(data)
  if (!fields.length) return <i className="text-muted">{t('pipelines.testRun.emptyObject')}</i>
  // Cuts first and filters afterwards, so empty fields use up places. Of 8 fields with 2 nulls
  // among the first six, 4 are shown and the line below says 2 more.
  const shown = fields.slice(0, MOST_FIELDS).filter(([, value]) => value !== null && value !== undefined)
  return (
    <div className="grid min-w-0 gap-1">
      <dl className="grid grid-cols-[auto_minmax(0,1fr)] gap-x-3 gap-y-0.5">
        {shown.map(([name, value]) => (
          <div key={name} className="contents">
            <dt className="max-w-40 truncate font-mono text-2xs leading-4.5 text-muted">{name}</dt>
            <dd className="truncate">{shorten(value)}</dd>
          </div>
        ))}
      </dl>
      {fields.length > MOST_FIELDS && (
        <span className="text-muted">{t('pipelines.testRun.moreFields', { count: fields.length - MOST_FIELDS })}</span>
      )}
    </div>
  )
}

/** What a tool was given, at a glance. */
export function ArgumentChips({ args }: { args: Fields }) {
  // Filters before the cut, the other way round from DataPreview. Of 8 arguments with 2 nulls all
  // 6 others are shown, and the plus chip counts only arguments that have a value.
  const given = Object.entries(args).filter(([, value]) => value !== null && value !== undefined)
  if (!given.length) return null
  return (
    <Chips>
      {given.slice(0, MOST_FIELDS).map(([name, value]) => {
        // A text of exactly 40 characters stays whole. One of 41 is cut to its first 40 plus three
        // dots.
        const said = shorten(value)
        return (
          <Chip key={name}>
            <code className="font-mono text-muted">{name}</code>
            <ArrowRight aria-hidden />
            <span className="max-w-30 truncate">
              {said.length > LONGEST_ARGUMENT ? `${said.slice(0, LONGEST_ARGUMENT)}...` : said}
            </span>
          </Chip>
        )
      })}
      {given.length > MOST_FIELDS && <Chip>+{given.length - MOST_FIELDS}</Chip>}
    </Chips>
  )
}
