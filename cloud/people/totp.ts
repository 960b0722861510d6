import { createHmac, randomBytes } from 'node:crypto'

const ALPHABET = 'ABCDEFGHIJKLMNOPQRSTUVWXYZ234567'
const STEP_MS = 30_000

/** A secret as authenticator apps take it: 20 random bytes in base32. */
export const newSecret = () => [...randomBytes(32)].map((byte) => ALPHABET[byte & 31]).join('')

function bytesOf(secret: string) {
  const bits = Array.from(secret, (letter) => ALPHABET.indexOf(letter).toString(2).padStart(5, '0')).join('')
  return Buffer.from(bits.match(/.{8}/g)!.map((byte) => parseInt(byte, 2)))
}

/** The six digits that an authenticator app shows. */
export function totp(secret: string, at = Date.now()) {
  const counter = Buffer.alloc(8)
  counter.writeBigUInt64BE(BigInt(Math.floor(at / STEP_MS)))
  const mac = createHmac('sha1', bytesOf(secret)).update(counter).digest()
  const number = mac.readUInt32BE(mac.at(-1)! & 15) & 0x7fffffff
  return String(number % 1_000_000).padStart(6, '0')
}

/** Clocks differ a little, so the neighbouring codes count too. */
export const isTotp = (secret: string, code: string) =>
  [-STEP_MS, 0, STEP_MS].some((shift) => totp(secret, Date.now() + shift) === code)
