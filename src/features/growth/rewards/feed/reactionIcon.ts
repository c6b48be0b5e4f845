/*
 * Draws a reaction's icon through picture, handing it a thumbs-up beside the address, which
 * defaults to empty.
 */
import './feed.css'
import { html, type TemplateResult } from 'lit'
import { picture } from '../badgePicture'

export const badgeReactionIcon = (address = ''): TemplateResult =>
  picture(address, html`<i class="bi bi-hand-thumbs-up"></i>`, 'rnr-reaction')
