import { BarcodeDetector, prepareZXingModule } from 'barcode-detector/ponyfill'
import wasm from 'zxing-wasm/reader/zxing_reader.wasm?url'

prepareZXingModule({ overrides: { locateFile: () => wasm } })

const detector = new BarcodeDetector({ formats: ['qr_code', 'code_128', 'code_39'] })

/** The text of the first code in a picture. */
export const findCode = async (picture: ImageBitmapSource) => (await detector.detect(picture))[0]?.rawValue
