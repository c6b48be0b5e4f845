import { t } from '#base/translate'
import { confirm } from '#frame/popups'
import type { FingerReader } from './hardware'

/** The finger as a template; nothing where the user left. */
async function typeFinger() {
  const answer = await confirm({
    title: t('No reader is attached'),
    message: t('Where the data is invented, a name such as “E1001 thumb” stands for a finger.'),
    remark: 'required',
    remarkLabel: t('Finger'),
    btnText: t('Place'),
  })
  return answer && btoa(encodeURIComponent(answer.remark.trim().toLowerCase()))
}

/** A reader of typed names, to try a kiosk in a browser. */
export const typedFingers: FingerReader = {
  async autocapture(_, answer) {
    const isotemplate = await typeFinger()
    if (isotemplate) answer({ errormsg: 'Capture Success', isotemplate })
    else answer(null, { message: '' })
  },
  async matchiso({ isotemplate: stored }, answer) {
    const isotemplate = await typeFinger()
    if (isotemplate)
      answer({ errormsg: isotemplate === stored ? 'Matched Success' : 'Not Matched', isotemplate })
    else answer(null, { message: '' })
  },
  findiso: async ({ isotemplate, stored }) => ({ index: stored.indexOf(isotemplate) }),
}
