export const QUILLON_APP_NAME = 'Quillon'

/** The cloud that installed programs talk to, and the web application beside it. */
export const CLOUD_API_URL = 'https://api.quillon.example'
export const WEB_APP_ORIGIN = 'https://app.quillon.example'

/** Where the public reads about Quillon: its terms and its privacy policy stand there. */
export const WEBSITE_ORIGIN = 'https://quillon.example'

/** Cloud and web application on a developer's computer. */
export const LOCAL_DEV_API_URL = 'http://localhost:3002'
export const LOCAL_DEV_WEB_ORIGIN = 'http://localhost:5173'
