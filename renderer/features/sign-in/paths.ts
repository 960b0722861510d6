/**
 * Lists the sign-in feature's route patterns; `as const` keeps them literal types.
 */
export const AUTH_PATHS = [
  '/auth/github/complete',
  '/desktop-auth',
  '/desktop-connected',
  '/forgot-password',
  '/invite/:token',
  '/login',
  '/register',
  '/reset-password',
  '/unsubscribe',
  '/verify-email',
] as const
