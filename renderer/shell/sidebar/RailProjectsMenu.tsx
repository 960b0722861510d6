import type { RefObject } from 'react'

export const RailProjectsMenu = (_: { anchorRef: RefObject<HTMLElement | null>; onClose(): void }) => null
