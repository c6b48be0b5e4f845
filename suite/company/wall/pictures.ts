import { sampleClip } from '#suite/bank/sampleClip'
import { addressOf, samples } from '#suite/files'
import { svg } from '#suite/growth/rewards/pictures'
import type { Answers } from '#suite/suite'

/** The sky, the sun, and the far and the near hills. */
const colours = [
  ['#bfe3f2', '#ffd166', '#7fb69a', '#3f7d68'],
  ['#ffd9b3', '#f2704b', '#b5768a', '#5b4668'],
  ['#27375f', '#f4f1de', '#40588a', '#182443'],
  ['#e4f2d5', '#f6ae2d', '#a4c96b', '#5a8f3c'],
]

export const sceneOf = (number: number) => `/suite/images/wall/${number}.svg`

export const images: Answers['images'] = {
  'wall/*'({ key }) {
    const number = Number(key.match(/\d+/)?.[0] ?? 0)
    const [sky, sun, far, near] = colours[number % colours.length]!
    return svg(
      '400 300',
      `<path d="M0 0h400v300H0z" fill="${sky}"/><circle cx="${70 + ((number * 83) % 220)}" cy="90" r="38" fill="${sun}"/>` +
        `<path d="M0 210l90-80 80 60 90-70 140 100v80H0z" fill="${far}"/>` +
        `<path d="M0 250q100-70 210-10t190-20v80H0z" fill="${near}"/>`,
    )
  },
}

export const clip = addressOf('wall-greeting.webm')

export const rules = { name: 'Safety rules.v2.pdf', fileName: addressOf('Safety rules.v2.pdf') }

export const files: Answers['files'] = { ...samples(rules.name), 'stored/wall-greeting.webm': sampleClip }
