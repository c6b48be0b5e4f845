/*
 * Holds the kinds of reaction that can be given and finds the icon for each. The buttons under a
 * post are made from the list, so a kind added there gets its button at once. The icons are looked
 * up by plain text instead, because the kind in a server's reply may be any string.
 */
import { html } from 'lit'
import { icon } from '#ui/icon'

/**
 * The order here is the order of the buttons. The words are also compared as they stand with the
 * `ReactDescription` of a reply, so changing one would leave reactions already given unmarked.
 */
export const reactionKinds = ['Like', 'Clap', 'Insightful'] as const
/**
 * Derived from the list, so the two can't drift apart; without `as const` it would be any string.
 */
export type AgileReactionKind = (typeof reactionKinds)[number]

/** From Phosphor Icons (MIT License, copyright 2023 Phosphor Icons): the app's own icons have no clapping hands. */
const clappingHands = html`<svg class="bi" aria-hidden="true" width="1em" height="1em" fill="currentColor" viewBox="0 0 256 256"><path d="M160.22,24V8a8,8,0,0,1,16,0V24a8,8,0,0,1-16,0ZM196.1,41a7.91,7.91,0,0,0,4.17,1.17,8,8,0,0,0,6.84-3.83l8-13.11a8,8,0,0,0-13.68-8.33l-8,13.1A8,8,0,0,0,196.1,41Zm47.51,12.59a8,8,0,0,0-10.08-5.16l-15.06,4.85a8,8,0,0,0,2.46,15.62,8.15,8.15,0,0,0,2.46-.39l15.05-4.85A8,8,0,0,0,243.61,53.55ZM217,97.58a80.22,80.22,0,0,1-10.22,94c-.34,1.73-.72,3.46-1.19,5.18A80.17,80.17,0,0,1,58.77,216L23.5,155a26,26,0,0,1,19.24-38.79l-3-5.2a26,26,0,0,1,19.2-38.78L58.24,71A26,26,0,0,1,95.47,36.53,26.06,26.06,0,0,1,140.3,37l12.26,21.2A26.07,26.07,0,0,1,195.81,61ZM109.07,55l0,0h0l25,43.17a26,26,0,0,1,17.33-10L126.42,45a10,10,0,1,0-17.35,10ZM72.12,63l6.46,11.17a26.05,26.05,0,0,1,17.32-10L89.45,53A10,10,0,1,0,72.12,63Zm111.54,81-20.22-35a10,10,0,0,0-17.74,9.25L158.3,140a8,8,0,0,1-13.87,8l-36.5-63A10,10,0,1,0,90.58,95l26.05,45a8,8,0,0,1-13.87,8L71,93h0l0,0a10,10,0,0,0-17.33,10l35.22,61A8,8,0,0,1,75,172L54.72,137a10,10,0,0,0-17.34,10l35.27,61a64.12,64.12,0,0,0,117.42-15.44A63.52,63.52,0,0,0,183.66,144Zm19.41-38.42L181.93,69A10,10,0,0,0,164.55,79l33,57.05A80.2,80.2,0,0,1,207,161.51,64.23,64.23,0,0,0,203.07,105.58Z"/></svg>`

/** A kind that the app doesn't know looks like "Like". */
export function agileReactionIcon(kind: string) {
  // The match is exact: "clap" in small letters gets the thumb, as does an empty text. A new kind
  // needs a case here, or it will look like "Like".
  if (kind === 'Clap') return clappingHands
  return kind === 'Insightful' ? icon('lightbulb') : icon('hand-thumbs-up')
}
