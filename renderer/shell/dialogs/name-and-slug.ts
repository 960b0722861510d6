import { useState } from 'react'
import { useText } from '../../core/i18n.ts'
import { SLUG_ERROR_KEYS, slugify, slugifyCapped, slugifyInput, validateSlug, type SlugError } from '../../core/slug.ts'
import { useFormDraft } from '../../ui/forms/useFormDraft.ts'

const EMPTY = { name: '', slug: '', isOwnSlug: false }

/** The name of a new place and its address, which follows the name until somebody writes their own. Both outlive a reload. */
export function useNameAndSlug(draftName: string) {
  const t = useText()
  const { form, change, forget } = useFormDraft(draftName, EMPTY)
  const [error, setError] = useState<SlugError | null>(null)
  const { name, slug, isOwnSlug } = form
  const address = slugify(slug)
  return {
    name,
    slug,
    slugError: error ? t(SLUG_ERROR_KEYS[error]) : undefined,
    isComplete: name.trim() !== '' && address !== '',
    setName(typed: string) {
      if (isOwnSlug) return change({ name: typed })
      change({ name: typed, slug: slugifyCapped(typed) })
      setError(null)
    },
    setSlug(typed: string) {
      change({ slug: slugifyInput(typed), isOwnSlug: true })
      setError(null)
    },
    tidySlug: () => slug !== address && change({ slug: address }),
    /** The finished pair, or nothing when the address can't be one; then the form says why. */
    finish() {
      const problem = validateSlug(address)
      if (slug !== address) change({ slug: address })
      setError(problem)
      return problem ? null : { name: name.trim(), slug: address }
    },
    reset() {
      forget()
      setError(null)
    },
  }
}
