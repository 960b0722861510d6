/** What people choose for a column or a status. Anything else could have the page load something. */
export const isColour = (color: unknown): color is string => typeof color === 'string' && /^#[0-9a-f]{6}$/i.test(color)
