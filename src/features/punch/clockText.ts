/** 8:56 am */
export const clockText = (time: Date | number) =>
  new Date(time).toLocaleTimeString('en-GB', { hour: 'numeric', minute: '2-digit', hour12: true })
