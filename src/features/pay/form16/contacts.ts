/*
 * Holds the rules for a mobile number and an e-mail address that the popups for tax returns share.
 */
import { t } from '#base/translate'
import type { Field } from '#ui/field'
import { digits, without } from '#ui/typing'
import type { Filer, Form16Contact } from './form16.server'

export const isVerified = ({ isMobileVerified, isEmailVerified }: Filer) =>
  isMobileVerified && isEmailVerified

/**
 * Gives false for a well-formed value and otherwise the message to show. The patterns span the
 * whole value, so 9000011111 passes, while a country code or a space in it fails.
 */
export const contactFault = ({ channel, value }: Form16Contact) =>
  channel === 'mobile'
    ? !/^\d{10}$/.test(value) && 'Please enter a mobile number of 10 digits.'
    : !/^[^@]+@[^@]+\.[^@]+$/.test(value) && 'Please enter a valid email address.'

/** The field for a mobile number or an e-mail address, without its value. */
export const contactField = (channel: Form16Contact['channel']): Omit<Field, 'id' | 'value'> =>
  channel === 'mobile'
    ? { label: t('Mobile Number'), type: 'tel', typing: digits }
    : { label: t('Email Address'), inputMode: 'email', autocapitalize: 'none', typing: without(/\s/) }
