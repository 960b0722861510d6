/** The colours of the administration's charts, by the place of the series. */
const ADMIN_CHART_PALETTE = ['#6366f1', '#10b981', '#f59e0b', '#ef4444', '#8b5cf6', '#06b6d4'] as const

export const chartColour = (at: number) => ADMIN_CHART_PALETTE[at % ADMIN_CHART_PALETTE.length]!
