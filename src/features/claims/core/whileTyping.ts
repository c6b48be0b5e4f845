/** For what follows from a typed date: the user types on meanwhile, and a cover would swallow it. */
export const whileTyping = (signal?: AbortSignal) => ({ loader: false, signal })
