/** A day in the form of the greetings' requests, 2024-3-5; `more` counts days from it. */
export function dayText(time: number, more = 0) {
  const day = new Date(time)
  day.setDate(day.getDate() + more)
  return [day.getFullYear(), day.getMonth() + 1, day.getDate()].join('-')
}
