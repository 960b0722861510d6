import { useState } from 'react'
import { useText } from '../../core/i18n.ts'
import { SLUG_ERROR_KEYS, slugify, slugifyCapped, slugifyInput, validateSlug, type SlugError } from '../../core/slug.ts'

const EMPTY = { name: '', slug: '', isOwnSlug: false, error: null as SlugError | null }

/** The name of a new place and its address, which follows the name until somebody writes their own. */
export function useNameAndSlug() {
  const t = useText()
  const [state, setState] = useState(EMPTY)
  const { name, slug, isOwnSlug, error } = state
  const address = slugify(slug)
  return {
    name,
    slug,
    slugError: error ? t(SLUG_ERROR_KEYS[error]) : undefined,
    isComplete: name.trim() !== '' && address !== '',
    setName: (typed: string) =>
      setState(
        isOwnSlug ? { ...state, name: typed } : { ...state, name: typed, slug: slugifyCapped(typed), error: null },
      ),
    setSlug: (typed: string) => setState({ ...state, slug: slugifyInput(typed), isOwnSlug: true, error: null }),
    tidySlug: () => setState({ ...state, slug: address }),
    /** The finished pair, or nothing when the address can't be one; then the form says why. */
    finish() {
      const problem = validateSlug(address)
      setState({ ...state, slug: address, error: problem })
      return problem ? null : { name: name.trim(), slug: address }
    },
    reset: () => setState(EMPTY),
  }
}
