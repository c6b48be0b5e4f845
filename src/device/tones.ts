export type Sound = 'success' | 'failure'

/** The pitches of each, one after the other, in hertz. */
const pitches: Record<Sound, number[]> = { success: [660, 880], failure: [220, 165] }

const length = 0.18

let context: AudioContext | undefined

/** Two short notes, which rise or fall. */
export function playTone(tone: Sound) {
  context ??= new AudioContext()
  context.resume()
  const volume = new GainNode(context, { gain: 0.2 })
  volume.connect(context.destination)
  for (const [index, frequency] of pitches[tone].entries()) {
    const note = new OscillatorNode(context, { frequency })
    const start = context.currentTime + index * length
    note.connect(volume)
    note.start(start)
    note.stop(start + length)
  }
}
