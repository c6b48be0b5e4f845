import { textMessages } from '#base/texts'
import { t } from '#base/translate'
import { toastAlert } from '#frame/toast'
import { containerTypes } from './container'
import { pmsController } from './gates'

const gates = {
  setting: pmsController.checkGoalSettingAllowedOrNot,
  approval: pmsController.checkGoalApprovalProcessAllowedOrNot,
  evaluation: pmsController.checkGoalEvaluationAllowedOrNot,
  agile: pmsController.checkAGILEProcessAllowedOrNot,
  feedback: pmsController.checkFeedbackProcessAllowedOrNot,
  task: pmsController.checkTaskCreateUpdateAllowedOrNot,
}

type Step = keyof typeof gates

/** The step that a container of this `Type` stands for. */
export const stepOf = (type: number): Step =>
  type === containerTypes.setting ? 'setting' : type === containerTypes.approval ? 'approval' : 'evaluation'

const noMoreTasks = 'Goal evaluation for this cycle has started so you are not allowed to create Task.'

/** Whether the open sheet isn't moderated and the step's window, if it has one, is open. Where not, the user is told why. */
export function mayChange(step?: Step) {
  const { result, message } = step ? gates[step]() : { result: true, message: null }
  if (pmsController.checkMRGCU()) toastAlert(t(textMessages.messages.pelkModerationRating), 5000)
  else if (result) return true
  else if (step === 'task') toastAlert(t(noMoreTasks), 5000)
  else toastAlert(t(message ?? ''), 3000)
  return false
}
