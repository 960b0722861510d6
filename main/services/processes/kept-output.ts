const MAX_KEPT = 262_144
const TAIL = 4_096
const TRUNCATED = '…(output truncated)…\n'

/**
 * The last of what a command printed. It is kept in the pieces in which it came: joining them at each piece would copy
 * the whole text thousands of times a second.
 */
export class KeptOutput {
  private pieces: string[] = []
  private length = 0
  private isTruncated = false

  append(text: string) {
    if (!text) return
    this.pieces.push(text)
    this.length += text.length
    // Cut rarely, so that a piece costs no more than itself.
    if (this.length > 2 * MAX_KEPT) this.cut()
  }

  /** All that is kept, after a mark when there was more. */
  text(): string {
    if (this.length > MAX_KEPT) this.cut()
    return (this.isTruncated ? TRUNCATED : '') + this.pieces.join('')
  }

  tail(): string {
    let tail = ''
    for (let at = this.pieces.length - 1; at >= 0 && tail.length < TAIL; at--) tail = this.pieces[at]! + tail
    return tail.slice(-TAIL)
  }

  private cut() {
    const kept = this.pieces.join('').slice(-MAX_KEPT)
    this.pieces = [kept]
    this.length = kept.length
    this.isTruncated = true
  }
}
