/*
 * Decides whose certificate a form is about: a lone certificate of one's own is taken without
 * asking, otherwise radio buttons offer each one, disabled where it can't be submitted now.
 */
import { html, t } from '#frame/view'
import { radios } from '#ui/choices'
import type { Form } from '#ui/form'
import { canSubmit, isOwn, statusName } from './certificates'
import type { Certificate } from './lifeCertificate.server'

interface Chosen {
  /**
   * Undefined until something is chosen, also where the only certificate is a family pensioner's.
   */
  certificate?: Certificate
}

/** An own pension has nobody to choose. */
export const firstChoice = (certificates: Certificate[]): Chosen => ({
  certificate: certificates.length === 1 && isOwn(certificates[0]!) ? certificates[0] : undefined,
})

/**
 * Gives false once a certificate is chosen, and the message until then.
 */
export const choiceFaults = ({ certificate }: Chosen) => ({
  certificate: !certificate && 'Please choose whose life certificate this is.',
})

/** Asks a family pensioner whose certificate is to be given. */
export const beneficiaryChoice = (certificates: Certificate[], form: Form<Chosen>) =>
  firstChoice(certificates).certificate
    ? html``
    : radios({
        label: t('Whose life certificate is this?'),
        choices: certificates.map(certificate => ({
          value: certificate,
          label: isOwn(certificate) ? t('My own') : certificate.beneficiary,
          detail: t(statusName(certificate)),
          isDisabled: !canSubmit(certificate),
        })),
        ...form.bind('certificate'),
      })
