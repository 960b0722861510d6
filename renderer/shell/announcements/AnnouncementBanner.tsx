/** The newest announcement of the platform that the person has not put away. */
export const AnnouncementBanner = () => null
