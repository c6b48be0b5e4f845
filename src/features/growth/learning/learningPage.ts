import { HandedPage } from '#frame/handedPage'

/** A page that works on what another learning page chose. Without that it gives way to the dashboard. */
export abstract class LearningPage<Handed> extends HandedPage<Handed> {
  protected readonly list = 'LMSDashBoard'
}
