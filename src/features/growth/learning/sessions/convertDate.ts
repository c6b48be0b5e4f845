import { unbroken } from '#base/days'

const months = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sept', 'Oct', 'Nov', 'Dec']

/** 5 Sept 2026 9:05 AM, by the phone's time zone; empty where the time is missing. */
export function convertDate(time: number | undefined) {
  if (time === undefined) return ''
  const at = new Date(time)
  const clock = `${at.getHours() % 12 || 12}:${String(at.getMinutes()).padStart(2, '0')}`
  const half = at.getHours() < 12 ? 'AM' : 'PM'
  return unbroken(`${at.getDate()} ${months[at.getMonth()]} ${at.getFullYear()} ${clock} ${half}`)
}
