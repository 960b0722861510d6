import { createContext, use, useLayoutEffect, type ReactNode } from 'react'
import type { QuillonBridge } from '../../shared/bridge/contract.ts'
import { getQuillonBridge } from '../core/bridge.ts'
import { CLOUD_API_BASE_URL } from '../core/cloud-address.ts'
import { installDesktopFetchPatch } from '../core/fetch-patch.ts'
import { buildPublicAppUrl, openExternal } from '../core/outside-links.ts'

export type PlatformKind = 'desktop' | 'web' | 'mobile'

export interface PlatformInfo {
  kind: PlatformKind
  isDesktop: boolean
  isMobile: boolean
  apiBaseUrl: string
  /** The way to this computer, on the desktop only. */
  desktop: QuillonBridge | null
  openExternal(url: string): void
  toPublicAppUrl(path: string): string
}

const PlatformContext = createContext<PlatformInfo | null>(null)

export function PlatformProvider({ kind, children }: { kind: PlatformKind; children: ReactNode }) {
  const isDesktop = kind === 'desktop'
  if (isDesktop) installDesktopFetchPatch(CLOUD_API_BASE_URL)
  useLayoutEffect(() => {
    const { dataset } = document.documentElement
    dataset['quillonPlatform'] = kind
    return () => {
      delete dataset['quillonPlatform']
    }
  }, [kind])

  const platform: PlatformInfo = {
    kind,
    isDesktop,
    isMobile: kind === 'mobile',
    apiBaseUrl: CLOUD_API_BASE_URL,
    desktop: isDesktop ? getQuillonBridge() : null,
    openExternal,
    toPublicAppUrl: buildPublicAppUrl,
  }
  return <PlatformContext value={platform}>{children}</PlatformContext>
}

/** On what the page runs; null outside the provider. */
export const usePlatform = () => use(PlatformContext)
