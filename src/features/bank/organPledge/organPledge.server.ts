import { Happening } from '#base/happening'
import { sessionSignal } from '#base/scope'
import { Shared } from '#base/shared'
import { yes } from '#server/read'
import { microService, orNone } from '#server/servers'

/** Whether the user has pledged an organ; absent until that is known, and again once the login has ended. */
export const donor = new Shared<{ isEmpDonatedOrgan?: boolean }>({})

/** The user has pledged, or added to the pledge. */
export const pledgeSaved = new Happening()

const forget = () => donor.set({ isEmpDonatedOrgan: undefined })

export async function getOrganDonationStatus() {
  sessionSignal().addEventListener('abort', forget, { once: true })
  const isEmpDonatedOrgan = await microService.get('isEmployeeDonor', undefined, yes, orNone)
  donor.set({ isEmpDonatedOrgan })
}
