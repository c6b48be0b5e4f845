import type { AnyView } from '#frame/view'

/** Gives the addresses under which a view shows chosen files; they end with the view. */
export function previewsFor(view: AnyView) {
  const addresses = new Map<File, string>()
  return (file: File) => {
    if (!addresses.has(file)) {
      const address = URL.createObjectURL(file)
      addresses.set(file, address)
      view.signal.addEventListener('abort', () => URL.revokeObjectURL(address))
    }
    return addresses.get(file)!
  }
}
