export type DesktopApiFormEntry =
  | { kind: 'field'; name: string; value: string }
  | { kind: 'file'; name: string; filename: string; contentType?: string; base64: string }
  /** A file that was sent ahead, by the id under which it was kept. */
  | { kind: 'kept'; name: string; filename: string; contentType?: string; id: string }

export type DesktopApiBody =
  | { kind: 'empty' }
  | { kind: 'text'; text: string }
  | { kind: 'base64'; base64: string; contentType?: string }
  | { kind: 'formData'; entries: DesktopApiFormEntry[] }

/** One cloud call as the page sends it; the main process adds the session's token. */
export interface DesktopApiRequest {
  path: string
  method?: string
  headers?: Record<string, string>
  body?: DesktopApiBody
}

export interface DesktopApiHead {
  status: number
  statusText: string
  headers: Record<string, string>
}

export interface DesktopApiResponse extends DesktopApiHead {
  bodyBase64?: string
}

export type ApiStreamMessage =
  | { type: 'head'; requestId: string; head: DesktopApiHead }
  | { type: 'chunk'; requestId: string; chunk: Uint8Array }
  | { type: 'end'; requestId: string; error?: string }

export interface ApiStreamHandlers {
  onHead(head: DesktopApiHead): void
  onChunk(chunk: Uint8Array): void
  onEnd(error?: string): void
}

export interface ApiBridge {
  fetch(request: DesktopApiRequest): Promise<DesktopApiResponse>
  stream(request: DesktopApiRequest, handlers: ApiStreamHandlers): { abort(): void }
  /** Takes one file of a large call before the call itself: all at once, the page could draw nothing meanwhile. */
  keepFile(id: string, base64: string): Promise<void>
  getBaseUrl(): Promise<string>
}
