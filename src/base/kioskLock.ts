/** This phone shows nothing but the punch screen of its kiosk, whoever signs in, until the PIN is typed. */
export const isKioskLocked = () => localStorage.getItem('QPinLock') === 'true'
