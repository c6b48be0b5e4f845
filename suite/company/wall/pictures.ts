/*
 * Draws the wall's sample pictures from a number and supplies its sample clip and document.
 * sceneOf builds the address, and the images handler reads the number back from the key, so the
 * same number gives the same picture each time.
 */
import { sampleClip } from '#suite/bank/sampleClip'
import { addressOf, samples } from '#suite/files'
import { png } from '#suite/png'
import type { Answers } from '#suite/suite'

/** The sky, the sun, and the far and the near hills. */
const colours = [
  ['bfe3f2', 'ffd166', '7fb69a', '3f7d68'],
  ['ffd9b3', 'f2704b', 'b5768a', '5b4668'],
  ['27375f', 'f4f1de', '40588a', '182443'],
  ['e4f2d5', 'f6ae2d', 'a4c96b', '5a8f3c'],
]

export const sceneOf = (number: number) => `/suite/images/wall/${number}.png`

export const images: Answers['images'] = {
  'wall/*'({ key }) {
    const number = Number(key.match(/\d+/)?.[0] ?? 0)
    // Moves the sun with the number but keeps it between 70 and 289: number 2 gives 70 + 166 =
    // 236. With a radius of 38 it stays whole within the 400 pixels.
    const sun = 70 + ((number * 83) % 220)
    // The function returns an index into the four colours. It tests from front to back, so the
    // near hills cover the far ones and both cover the sun; y grows downwards.
    return png(400, 300, colours[number % colours.length]!, (x, y) => {
      if (y > 248 + 14 * Math.sin(x / 55)) return 3
      if (y > 175 + 35 * Math.sin(x / 47 + number) + 12 * Math.sin(x / 19)) return 2
      return Math.hypot(x - sun, y - 90) < 38 ? 1 : 0
    })
  },
}

export const clip = addressOf('wall-greeting.webm')

export const rules = { name: 'Safety rules.v2.pdf', fileName: addressOf('Safety rules.v2.pdf') }

export const files: Answers['files'] = { ...samples(rules.name), 'stored/wall-greeting.webm': sampleClip }
