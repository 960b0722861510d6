import { useEffect, useState } from 'react'
import { useLocation, type Params } from 'react-router'
import { useMediaQuery } from '../../../ui/behaviour/useMediaQuery.ts'

const FADE_MS = 200

export interface Address {
  pathname: string
  search: string
  hash: string
}

/** A page reads where it stands from here: the window's own address may be that of the next page already. */
export interface PageProps {
  address: Address
  params: Params
}

/** The address whose page is to be seen: a page that is left stays for a moment, to fade out. */
export function useShownAddress(): { address: Address; isLeaving: boolean } {
  const { pathname, search, hash } = useLocation()
  const isStill = useMediaQuery('(prefers-reduced-motion: reduce)')
  const [address, setAddress] = useState<Address>({ pathname, search, hash })
  const isLeaving = address.pathname !== pathname && !isStill
  const isCurrent = address.pathname === pathname && address.search === search && address.hash === hash
  if (!isLeaving && !isCurrent) setAddress({ pathname, search, hash })

  useEffect(() => {
    if (!isLeaving) return
    const timer = setTimeout(() => setAddress({ pathname, search, hash }), FADE_MS)
    return () => clearTimeout(timer)
  }, [isLeaving, pathname, search, hash])
  return { address, isLeaving }
}
