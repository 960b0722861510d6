import { open } from 'node:fs/promises'

const PIECE_BYTES = 1024 ** 2

/**
 * Reads a file of hundreds of megabytes piece by piece, each beginning with the end of the one before. All of them use one
 * buffer, since new ones would cost more than the reading.
 */
export async function readPieces(file: string, overlap: number, onPiece: (piece: Buffer, isLast: boolean) => void) {
  const buffer = Buffer.alloc(overlap + PIECE_BYTES)
  const handle = await open(file)
  try {
    for (let kept = 0, isLast = false; !isLast;) {
      const { bytesRead } = await handle.read(buffer, kept, PIECE_BYTES)
      isLast = bytesRead === 0
      const piece = buffer.subarray(0, kept + bytesRead)
      onPiece(piece, isLast)
      kept = Math.min(overlap, piece.length)
      buffer.copyWithin(0, piece.length - kept, piece.length)
    }
  } finally {
    await handle.close()
  }
}
