import { SettingPage } from './settingPage'

declare global {
  interface Pages {
    pmsV3AddEditGoalLayout: PmsV3AddEditGoalLayout
  }
}

export default class PmsV3AddEditGoalLayout extends SettingPage {}
