/*
 * Sets up the page of identity proofs, visas, organisation details and passport certificates. Each
 * section is matched to a function that draws it, and most of them go through the shared section
 * form with a kind that carries its rules and its save call. Proofs and visas differ in that visas
 * are rows that can be added and deleted, and also follow the cheque rule.
 */
import { showPopup } from '#frame/popups'
import { view } from '#frame/slot'
import { html, t } from '#frame/view'
import { chequeRule } from '../../form/bankRules'
import type { SectionKind } from '../../form/sectionForm.view'
import { approvedCertificates } from '../../latestChanges'
import { ConfiguredTab } from '../../openTab'
import { ofEmployee } from '../../profile.server'
import { type SectionOptions, SectionPage, type SectionViews } from '../../sectionPage'
import { saveIdentityProofDetails, saveVisa } from './identity.server'
import { identityRule, readableNumbers } from './numbers'

const proof: SectionKind = {
  isProof: true,
  rules: [identityRule],
  countsCharacters: true,
  // Gives the consent text only if the form has an Aadhaar field, and false otherwise.
  declaration: answers =>
    !!answers.field('AadharCardNumber') &&
    'I agree that my employer keeps my Aadhaar number and uses it to verify who I am.',
  save: saveIdentityProofDetails,
}

const visas: SectionKind = {
  isProof: true,
  rows: { mayDelete: true, addPopup: 'skillDetailsPopup' },
  rules: [identityRule, chequeRule],
  countsCharacters: true,
  valuesOf: readableNumbers,
  save: saveVisa,
}

const noteButton = (popup: 'idproofPopup' | 'passportAct', label: string) => html`
  <button class="btn btn-link" @click=${() => showPopup(popup)}><i class="bi bi-info-circle"></i>${label}</button>`

/**
 * Takes the kind first and returns the function that draws a section, so visas and the other
 * proofs share one layout.
 */
const idProofs = (kind: SectionKind) => (options: SectionOptions) =>
  html`${view('sectionForm', { ...options, kind })} ${noteButton('idproofPopup', t('Which proofs count?'))}`

export default class IdProofsPage extends SectionPage {
  protected readonly tab = new ConfiguredTab(this, 'id_proofs', ofEmployee)

  protected readonly views: SectionViews = {
    VisaDetails: idProofs(visas),
    OrgDetails: options => view('attributeSection', options),
    // Approved certificates come from the page's changes and stand below the request form.
    NOCForPassportApply: options => html`
      ${view('passportCert', options)} ${approvedCertificates(this.changes)}
      ${noteButton('passportAct', t('Why is a certificate needed?'))}`,
    other: idProofs(proof),
  }
}
