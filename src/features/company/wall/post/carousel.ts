/*
 * Builds the markup for a post's pictures and videos: a single player, and the group that holds
 * the finished slides.
 */
import '../wall.css'
import { html, nothing, type TemplateResult, t } from '#frame/view'

/** A player that stands at the video's first frame. */
export const videoPlayer = (address: string, hasControls = true) =>
  html`<video
    src="${address}#t=0.1"
    aria-label=${t('Video')}
    ?controls=${hasControls}
    controlslist="nodownload"
    playsinline
    preload="metadata"
  ></video>`

/**
 * The style gets the number of slides as a quoted string, '3' for three; an empty list leaves no
 * group behind.
 */
export const carousel = (slides: TemplateResult[]) =>
  slides.length
    ? html`<div
        class="wall-media"
        role="group"
        aria-label=${t('Pictures and video')}
        tabindex="0"
        style="--slides: '${slides.length}'"
      >${slides}</div>`
    : nothing
