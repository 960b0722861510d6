const MAX_KEPT = 262_144
const OUTPUT_TAIL_BYTES = 4_096
const MAX_DROPPED = 1_000
const TRUNCATED = '…(output truncated)…\n'

/**
 * The last of what a command printed. It is kept in the pieces in which it came: joining them at each piece would copy
 * the whole text thousands of times a second.
 */
export class KeptOutput {
  private pieces: string[] = []
  /** Where the kept pieces begin; those before are dropped together. */
  private first = 0
  private length = 0
  private isTruncated = false

  append(text: string) {
    this.pieces.push(text)
    this.length += text.length
    while (this.length - this.pieces[this.first]!.length >= MAX_KEPT) {
      this.length -= this.pieces[this.first]!.length
      this.pieces[this.first++] = ''
      this.isTruncated = true
    }
    if (this.first < MAX_DROPPED) return
    this.pieces = this.pieces.slice(this.first)
    this.first = 0
  }

  /** All that is kept, after a mark when there was more. */
  text(): string {
    const text = this.pieces.slice(this.first).join('')
    const isWhole = !this.isTruncated && text.length <= MAX_KEPT
    return isWhole ? text : TRUNCATED + text.slice(-MAX_KEPT)
  }

  tail(): string {
    let tail = ''
    for (let at = this.pieces.length - 1; at >= this.first && tail.length < OUTPUT_TAIL_BYTES; at--)
      tail = this.pieces[at]! + tail
    return tail.slice(-OUTPUT_TAIL_BYTES)
  }
}
