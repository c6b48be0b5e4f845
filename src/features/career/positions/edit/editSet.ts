import type { AnyView, TemplateResult } from '#frame/view'
import type { Position } from '../positions.server'
import type { Saved } from './edit.server'

export const editSetTitles = {
  PositionAttribute: 'Edit position attributes',
  ApprovalPath: 'Edit approval path',
  EmployeeAttributeDataset: 'Edit employee attributes',
  PositionDataset: 'Edit attendance, leave and calendar groups',
}

export type EditSetName = keyof typeof editSetTitles

/** One of the things about a position that are edited and saved together. */
export type EditSet = (
  host: AnyView,
  position: Position,
) => {
  /** What is stored has come: without it a save would erase it. */
  isReady: () => boolean
  show: () => TemplateResult
  save: () => Promise<Saved>
  savedText: string
}
