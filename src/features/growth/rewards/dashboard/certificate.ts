/*
 * Shows a gem's certificate and saves it as a PDF. The picture comes with the gem itself, while
 * the address of the PDF is asked for on a tap, by the gem's id.
 */
import './gems.css'
import { askForStoragePermissions, saveAndOpen } from '#device/files'
import { html, type TemplateResult, t } from '#frame/view'
import { noDocument } from '#ui/storedAttachment'
import { picture } from '../badgePicture'
import { givenBadgeName } from '../givenBadge'
import type { GivenBadge } from '../rewards.server'
import { getCertificateAddress } from './dashboard.server'

/**
 * The address is asked for after the step for storage permissions has ended. An empty address
 * leads to `noDocument` instead of a save. For a gem with id 900 the file is named
 * Certificate_900.pdf.
 */
export async function downloadCert({ id }: GivenBadge) {
  await askForStoragePermissions()
  const address = await getCertificateAddress(id)
  await (address ? saveAndOpen({ address, name: `Certificate_${id}.pdf` }) : noDocument())
}

export const downloadLabel = (given: GivenBadge) => `${t('Download Certificate')}: ${givenBadgeName(given)}`

export const certificatePicture = ({ certificateImage }: GivenBadge): TemplateResult =>
  picture(certificateImage, html`<i class="bi bi-patch-check"></i>`, 'rnr-certificate')

export const downloadButton = (given: GivenBadge, className: string): TemplateResult => html`
  <button
    class="btn ${className}"
    type="button"
    aria-label=${downloadLabel(given)}
    @click=${() => downloadCert(given)}
  >
    <i class="bi bi-download"></i>${t('Download Certificate')}
  </button>`
