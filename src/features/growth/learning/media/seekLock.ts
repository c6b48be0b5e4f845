/** Keeps one video from being wound forward. Positions are in seconds. */
export class SeekLock {
  #previousTime = 0
  #currentTime = 0

  /** The player has come here by playing. */
  played(position: number) {
    this.#previousTime = this.#currentTime
    this.#currentTime = position
  }

  /** Where a seek ends: at its target, or just before the place that the learner has reached. */
  seek(target: number) {
    const landing = Math.min(target, this.#previousTime)
    this.#previousTime = landing
    this.#currentTime = landing
    return landing
  }
}
