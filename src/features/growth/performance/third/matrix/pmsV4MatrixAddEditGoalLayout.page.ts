/*
 * Provides the matrix variant of SettingPage, with no behaviour added.
 */
import { SettingPage } from '../goals/settingPage'

export default class PmsV4MatrixAddEditGoalLayout extends SettingPage {}
