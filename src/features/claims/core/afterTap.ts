/** Settles after the tap that ended the typing of a date: a cover that came before it would swallow it. */
export const afterTap = () => new Promise<void>(resolve => setTimeout(resolve))

/** For what follows from a typed date: the user types on meanwhile, and a cover would swallow it. */
export const whileTyping = (signal?: AbortSignal) => ({ loader: false, signal })
