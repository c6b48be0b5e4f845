import { t } from '#base/translate'
import { hardware, type ScanOptions } from './hardware'

/** Reads a code with the camera; nothing where the user left. */
export const scanCode = (title = t('Scan a code'), options: ScanOptions = {}) => hardware.scan(title, options)
