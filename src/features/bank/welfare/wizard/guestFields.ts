/*
 * Draws the guests step: the form for one guest while one is being edited or the stay is official,
 * otherwise the saved guests with a button to add another. GuestsStep holds the state; the
 * functions here read it and hand its methods to fields and buttons. The form grows in stages,
 * from loading rows to the relation and, once that is known, the personal fields.
 */
import { today } from '#base/days'
import { html, nothing, t } from '#frame/view'
import { select } from '#ui/choices'
import { facts } from '#ui/facts'
import { faultText, field } from '#ui/field'
import { failedLine, loadingRows } from '#ui/states'
import { without } from '#ui/typing'
import { guestCard } from '../bookingBody'
import { type Guest, type GuestValues, relations } from './guests'
import type { GuestsStep } from './guestsStep'

const genders = ['Male', 'Female', 'Other']

const noBlanks = without(/\s/)

/** A room takes more guests than its beds may suit. */
function companions({ guest, selectedGuests, editing, placeOf }: GuestsStep) {
  // The guest being edited is also in the list in his saved form and is left out by identity, or
  // he would be named as his own companion.
  const others = selectedGuests.filter(one => one !== editing?.guest && one.roomId === guest.roomId)
  // Without a room there is nobody to name; guests who lack one would otherwise match each other.
  if (!guest.roomId || !others.length) return nothing
  const names = others.map(({ name }) => name).join(', ')
  return html`<small>${[placeOf(guest)?.roomType, t('Also in this room: {names}', { names })].filter(Boolean).join('. ')}</small>`
}

function personFields(step: GuestsStep) {
  const { form, guest, foods } = step
  // Details on record for the chosen relation. A field whose name is a key in here is disabled.
  const known = step.relation?.known ?? {}
  const bind = (name: keyof GuestValues) => ({
    ...form.bind(name),
    value: guest[name],
    isDisabled: name in known,
  })
  const empty = t('Select')
  // An official stay takes a single place, so the first one is the one shown beside the gender.
  const [place] = step.roomsOffered
  return html`
    ${field({ label: t('Name'), autocapitalize: 'words', ...bind('name') })}
    ${field({ label: t('Date of Birth'), type: 'date', max: today(), ...bind('dateOfBirth') })}
    ${
      guest.relationShipId === relations.self && known.gender
        ? nothing
        : select({
            label: t('Gender'),
            empty,
            choices: genders.map(name => ({ value: name.toLowerCase(), label: t(name) })),
            ...bind('gender'),
          })
    }
    ${field({ label: t('Mobile No'), type: 'tel', typing: noBlanks, ...bind('mobileNumber') })}
    ${field({ label: t('Email'), inputMode: 'email', autocapitalize: 'none', typing: noBlanks, ...bind('email') })}
    ${
      step.isOfficial
        ? facts({ Gender: known.gender && t(known.gender), Room: place?.roomNumber, Bed: place?.bedNumber })
        : select({
            label: t('Room'),
            empty,
            choices: step.roomsOffered.map(({ roomId, roomNumber }) => ({
              value: roomId,
              label: roomNumber,
            })),
            ...bind('roomId'),
          })
    }
    ${step.isOfficial ? nothing : companions(step)}
    ${select({
      label: t('Food preference'),
      empty,
      choices: (foods.value ?? []).map(food => ({ value: food.foodPreferenceId, label: food.foodType })),
      ...bind('foodPreferenceId'),
    })}
    ${failedLine(foods, t('The food preferences did not load'))}`
}

/**
 * Negative values are the general relations, Self (-1) and Others (-2), whose labels are
 * translated. A family member such as 81 has a label with a name in it, which is shown as it came.
 * The relation of a saved guest is fixed, and changing it in a form already begun asks before the
 * entries are lost.
 */
const relationField = (step: GuestsStep) => html`
  ${select({
    label: t('Relation'),
    empty: t('Select'),
    choices: step.relations.map(({ value, label }) => ({
      value,
      label: Number(value) < 0 ? t(label) : label,
    })),
    isDisabled: !!step.editing?.guest,
    ...step.form.bind('relationShipId', { changed: step.chooseRelation, loses: () => step.isBegun }),
  })}
  ${
    step.familyReason
      ? html`<small>${t('The reason “{reason}” is for the family on record. To bring others, search with another reason.', { reason: step.familyReason })}</small>`
      : nothing
  }
  ${failedLine(step.family, t('Your family did not load'))}`

function guestForm(step: GuestsStep) {
  // Waits for the user's own details, even when somebody else is to be added.
  if (step.self.isLoading) return loadingRows(1)
  return html`
    <h2 id="guest">${t(step.isOfficial ? 'Your details' : step.editing?.guest ? 'Edit guest' : 'Add guest')}</h2>
    ${failedLine(step.self, t('Your details did not load'))} ${step.isOfficial ? nothing : relationField(step)}
    ${step.relation ? personFields(step) : nothing}`
}

function savedGuest(step: GuestsStep, guest: Guest) {
  // Empty once the guest's room has been given back, for instance after swapping 102 for 103. The
  // card then asks for another room, and Edit is the way to choose it.
  const place = step.placeOf(guest)
  return guestCard(
    step.shown(guest),
    html`${place ? facts({ Room: place.roomNumber }) : faultText(t('This guest needs another room.'))}
      <div class="d-flex flex-wrap">
        <button class="btn btn-link me-4" type="button" @click=${() => step.open(guest)}>${t('Edit')}</button>
        <button class="btn btn-link" type="button" @click=${() => step.remove(guest)}>${t('Remove')}</button>
      </div>`,
  )
}

export function guestFields(step: GuestsStep) {
  if (step.isOfficial || step.editing) return guestForm(step)
  const guests = step.selectedGuests
  // Lacking the user among the guests is worth a notice but no error. With an empty list the
  // notice says that nobody has been added.
  return html`
    ${guests.some(({ relationShipId }) => relationShipId === relations.self) ? nothing : html`<p class="box">${t(guests.length ? 'You are not among the guests.' : 'No guest has been added.')}</p>`}
    ${guests.map(guest => savedGuest(step, guest))}
    <button class="btn btn-light" type="button" @click=${() => step.open()}><i class="bi bi-plus-lg"></i>${t('Add guest')}</button>`
}
