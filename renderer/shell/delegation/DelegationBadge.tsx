/** The way to the delegation inbox, with the number of things that wait there. */
export const DelegationBadge = (_: { wsBase: string }) => null
