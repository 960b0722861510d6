const NAME = 'quillon_csrf'

export function storeCsrfToken(token: string) {
  try {
    localStorage.setItem(NAME, token)
  } catch {
    // without storage the cookie still has it
  }
}

export function clearCsrfToken() {
  try {
    localStorage.removeItem(NAME)
  } catch {
    // nothing was stored either
  }
}

export function readCsrfToken(): string | null {
  try {
    const stored = localStorage.getItem(NAME)
    if (stored) return stored
  } catch {
    // the cookie may have it
  }
  const [, value] = /(?:^|; *)quillon_csrf=([^;]*)/.exec(document.cookie) ?? []
  return value ? decodeURIComponent(value) : null
}
