import { SettingPage } from './settingPage'

export default class PmsV3AddEditGoalLayout extends SettingPage {}
