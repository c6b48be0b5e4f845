import { getCompanyCode, getEmployeeCode } from '#base/identity'
import { settings } from '#base/settings'
import { getDeviceInformation } from '#device/information'

declare global {
  interface Settings {
    /** Who reads the users' mails about the app. */
    feedbackEmail: string
  }
}

/** The address that opens the phone's mail app with a mail which says who writes, and from what device. */
export async function feedbackMail() {
  const { deviceuuid, platform, version, model } = await getDeviceInformation()
  const [company, employee] = [getCompanyCode(), getEmployeeCode()]
  const lines = [
    `App Version : ${settings.application_version}`,
    `App Code Version : ${settings.applicationVersion}`,
    `Device ID : ${deviceuuid}`,
    `Company Code : ${company}`,
    `Employee Code : ${employee}`,
    `Device dimensions : ${screen.height} X ${screen.width}`,
    `OS details : ${platform} - ${version}`,
    `Player ID : ${localStorage.getItem('Player_ID')}`,
    `Device Manufacturer : ${model}`,
    '',
    '*Please do not edit the details above as it will help us serve you better in your query* ',
    '',
    ' ',
  ]
  const subject = `Feedback from ${company}-${employee}`
  return `mailto:${settings.feedbackEmail}?subject=${encodeURIComponent(subject)}&body=${encodeURIComponent(lines.join('\r\n'))}`
}
