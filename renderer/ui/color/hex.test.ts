/*
 * Pins the colour conversions at their edges and checks that a round trip keeps each sample.
 */
import { expect, it } from 'vitest'
import { COLOR_PRESETS, hexToHsv, hsvToHex, normalizeHexColor } from './hex.ts'

// Half of 255 is 127.5, which rounds up to 128, hence the 80.
it.each([
  [240, 1, 0.5, '#000080'],
  [0, 0, 1, '#FFFFFF'],
  [0, 1, 1, '#FF0000'],
  [120, 1, 1, '#00FF00'],
  [360, 1, 1, '#FF0000'],
  [200, 1, 0, '#000000'],
])('hue %i, saturation %f, value %f is %s', (h, s, v, hex) => expect(hsvToHex({ h, s, v })).toBe(hex))

it('goes to the sliders and back without changing a colour', () => {
  for (const preset of [...COLOR_PRESETS, '#808080', '#010203', '#FE00FF'])
    expect(hsvToHex(hexToHsv(preset))).toBe(preset.toUpperCase())
  // Grey has no hue, so it is given 0.
  expect(hexToHsv('#808080')).toMatchObject({ h: 0, s: 0 })
  expect([normalizeHexColor('#abc'), normalizeHexColor(null)]).toEqual(['#64748b', '#64748b'])
})
