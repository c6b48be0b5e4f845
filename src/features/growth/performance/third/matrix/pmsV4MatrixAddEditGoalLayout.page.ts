import { SettingPage } from '../goals/settingPage'

declare global {
  interface Pages {
    pmsV4MatrixAddEditGoalLayout: PmsV4MatrixAddEditGoalLayout
  }
}

export default class PmsV4MatrixAddEditGoalLayout extends SettingPage {}
