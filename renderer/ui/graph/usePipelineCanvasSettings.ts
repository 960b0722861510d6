import { PanOnScrollMode, type ReactFlowProps } from '@xyflow/react'
import { useMediaQuery } from '../behaviour/useMediaQuery.ts'

interface PointerEnvironment {
  platform: string
  userAgent: string
  maxTouchPoints: number
  /** What people mainly point with, and anything they could point with. */
  primaryPointerCoarse: boolean
  anyPointerCoarse: boolean
}

interface Wishes {
  /** Whether dragging moves the view, or the mouse buttons that do. */
  panOnDrag?: ReactFlowProps['panOnDrag']
  /** Dragging draws a box that selects. */
  selectionOnDrag?: boolean
}

const isTablet = ({ platform, maxTouchPoints }: PointerEnvironment) => platform === 'MacIntel' && maxTouchPoints > 1
const isApplePlatform = (environment: PointerEnvironment) =>
  /Mac|iPhone|iPad|iPod/i.test(environment.platform) ||
  /Macintosh|iPhone|iPad|iPod/.test(environment.userAgent) ||
  isTablet(environment)
const isMobileUserAgent = ({ userAgent }: PointerEnvironment) =>
  /Android|webOS|iPhone|iPad|iPod|BlackBerry|IEMobile|Opera Mini|Mobile|Tablet/i.test(userAgent)

/** Two fingers on a trackpad or a screen move the view; the wheel of a mouse zooms. */
export function computeCanvasInputSettings(
  { panOnDrag = true, selectionOnDrag = false }: Wishes,
  environment: PointerEnvironment,
) {
  const { primaryPointerCoarse, anyPointerCoarse, maxTouchPoints } = environment
  const isMobile = isMobileUserAgent(environment)
  const prefersScrollPan = isApplePlatform(environment) || primaryPointerCoarse || (anyPointerCoarse && isMobile)
  const isTouchDevice = primaryPointerCoarse || isTablet(environment) || (maxTouchPoints > 0 && isMobile)
  const isTouch = prefersScrollPan && isTouchDevice
  return {
    panOnDrag: isTouch || panOnDrag,
    selectionOnDrag: !isTouch && selectionOnDrag,
    panOnScroll: prefersScrollPan,
    panOnScrollMode: PanOnScrollMode.Free,
    panOnScrollSpeed: prefersScrollPan ? 0.9 : 0.5,
    zoomOnScroll: !prefersScrollPan,
    zoomOnPinch: true,
    preventScrolling: true,
  }
}

/** How a node canvas follows the pointer of this computer. */
export function usePipelineCanvasSettings(wishes: Wishes = {}) {
  const primaryPointerCoarse = useMediaQuery('(pointer: coarse)')
  const anyPointerCoarse = useMediaQuery('(any-pointer: coarse)')
  const { platform, userAgent, maxTouchPoints } = navigator
  return computeCanvasInputSettings(wishes, {
    platform,
    userAgent,
    maxTouchPoints,
    primaryPointerCoarse,
    anyPointerCoarse,
  })
}
