/** Settles after the tap that ended the typing of a date: a cover that came before it would swallow it. */
export const afterTap = () => new Promise<void>(resolve => setTimeout(resolve))
