import type { ReactiveController, ReactiveControllerHost } from 'lit'

/** State that several views show: each view that watches it is drawn again when it changes. */
export class Shared<T extends object> {
  #hosts = new Set<ReactiveControllerHost>()
  readonly value: T

  constructor(value: T) {
    this.value = value
  }

  set(change: Partial<T>) {
    Object.assign(this.value, change)
    for (const host of this.#hosts) host.requestUpdate()
  }

  watch(host: ReactiveControllerHost): T {
    const controller: ReactiveController = {
      hostConnected: () => this.#hosts.add(host),
      hostDisconnected: () => this.#hosts.delete(host),
    }
    host.addController(controller)
    return this.value
  }
}
